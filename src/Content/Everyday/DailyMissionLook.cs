using Vantoria.Missions;

namespace Vantoria.Content.UI;

/// <summary>Tab of the missions page with today's missions.</summary>
public static class DailyMissionLook
{
    [Template("View/daily mission")]
    public static readonly Template<DailyMissionViewManager> View = new(() =>
    {
        var view = Kit.PageView();
        var list = MissionsLook.List(UiRect.Fill(0f, 0f, 0f, 184f));
        return Kit.Page("daily missions", view, FinalReward(), list,
            new DailyMissionViewManager { viewAnim = view, rowUiContainer = list.Find("content")!, rowUiTemplate = GoalRowLook.Daily });
    });

    /// <summary>Returns the panel of the day's final reward, with a circle for each required mission.</summary>
    private static SceneObject FinalReward()
    {
        const int Steps = DailyMissionDI.requestFinalMission;
        const float StepWidth = 54f;
        var lights = new SceneObject("steps") { UiRect.At(Align.Left, 182f, -20f, Steps * StepWidth, 52f) };
        var claimed = new List<SceneObject>();
        for (var i = 0; i < Steps; i++)
        {
            var at = UiRect.At(Align.Left, i * StepWidth, 0f, 50f, 52f);
            claimed.Add(Kit.Panel("round_green", UiRect.Fill(), Kit.Picture("icon/check", UiRect.Center(30f, 30f, 0f, 2f))).With(new Bounce()));
            lights.Add(Kit.Panel("round_grey", at, Kit.Text($"{i + 1}", 27f, UiRect.Fill(4f, 8f, 4f, 4f), Color.Hex("#dfe6ff")), claimed[i]));
        }
        var gem = Kit.Picture("item/gem_3", UiRect.Center(132f, 132f, y: 12f));
        var amount = Kit.Text("", 40f, UiRect.Along(Align.Bottom, 46f));
        var collect = Kit.Button("collect", tone: Tone.Amber, at: UiRect.At(Align.Right, -16f, -22f, 172f, 72f), size: 32f)
            .With(new FadesWhileDisabled());
        var check = Kit.Panel("round_green", UiRect.At(Align.Right, -74f, -20f, 60f, 63f),
            Kit.Picture("icon/check", UiRect.Center(34f, 34f, 0f, 2f)));
        return Kit.Panel("card_violet", UiRect.Along(Align.Top, 172f),
            new DailyMissionSpecialRowUI
            {
                listMarkClaimed = claimed, imageRewardIcon = gem.Require<Image>(), textRewardAmount = amount.Require<Label>(),
                imageMarkReceivedReward = check, buttonCollect = collect.Require<Button>(),
            },
            new SceneObject("light")
            {
                UiRect.Fill(10f, 16f, 10f, 10f), new Mask(),
                Kit.Picture("fx/rays", UiRect.At(Align.Left, -120f, 0f, 420f, 420f), Color.Hex("#c9a2ff70")).With(new Turn { degreesPerSecond = 6f }),
            },
            Kit.Group("gems", UiRect.At(Align.Left, 24f, 6f, 148f, 150f), gem, amount),
            Kit.Text(new UiText("claim x missions", Steps), 34f, UiRect.At(Align.TopLeft, 184f, -22f, 460f, 44f), align: Align.Left),
            lights, collect, check);
    }
}
