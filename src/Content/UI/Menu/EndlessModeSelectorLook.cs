using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content.UI;

/// <summary>The endless flight: the stage, how far the player came in it, and the reward at its end.</summary>
public static class EndlessModeSelectorLook
{
    [Template("View/endless mode selector")]
    public static readonly Template<EndlessModeSelector> View = new(() =>
    {
        var (icon, amount) = (Kit.Picture((Sprite?)null, UiRect.Center(200f, 200f, y: 6f)),
            Kit.Text("", 56f, UiRect.Along(Align.Bottom, 64f, inset: 20f)));
        var received = Kit.Panel("round_green", UiRect.At(Align.TopRight, 14f, 14f, 84f, 88f),
            Kit.Picture("icon/check", UiRect.Fill(18f, 22f, 18f, 14f)));
        var bar = new ProgressBar();
        var fight = Kit.Button($" ", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 70f, 512f, 138f), size: 54f);
        var collect = Kit.Button("collect", tone: Tone.Green, at: UiRect.At(Align.Bottom, 0f, 70f, 512f, 138f), icon: "item/gift", size: 54f);
        var soon = Kit.Text("coming soon...", 44f, UiRect.At(Align.Bottom, 0f, 110f, 560f, 60f), Kit.Soft);
        var view = Kit.PageView();
        return new SceneObject("endless flight")
        {
            UiRect.Fill(), new GroupAlpha(), new FadeProvider(), view,
            new EndlessModeSelector
            {
                viewAnim = view, imageRewardIcon = icon.Need<Image>(), textRewardAmount = amount.Need<Label>(), imageMarkReceivedReward = received,
                stageProgressor = bar, buttonFight = fight.Need<Button>(), textButtonFight = fight.SaysLater("fight stage x"),
                buttonCollect = collect.Need<Button>(), nextStageComingSoon = soon,
            },
            BossModeSelectorLook.Backdrop("teal"),
            Kit.Text("endless mode", 52f, UiRect.At(Align.Top, 0f, -104f, 480f, 66f)),
            Kit.Picture("fx/rays", UiRect.Center(1000f, 1000f, y: 60f), Color.Hex("#4fe6ff22")),
            Kit.Panel("card_violet", UiRect.Center(380f, 380f, y: 60f), icon, amount, received,
                Kit.Text("phan thuong", 34f, UiRect.Along(Align.Top, 46f, inset: 20f, margin: 20f))),
            Kit.Bar(bar, Tone.Green, UiRect.Center(520f, 46f, y: -200f)),
            fight, collect, soon,
        };
    });
}
