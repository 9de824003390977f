using Nimbrel.LocalizationSystem;
using Vantoria.Missions;

namespace Vantoria.Content.UI;

/// <summary>Highlights the row of a mission or achievement while its reward can be collected, and fades it once collected.</summary>
internal sealed class GoalRowLook(SceneObject row, ProgressBar bar, Tone tone) : Component
{
    private const float ReceivedAlpha = 0.5f;

    public static readonly Template<DailyMissionRowUI> Daily = new(() => Build(GameItemIdCommon.coin, Tone.Blue, 118f, new UiText("mission x", 1),
        parts => new DailyMissionRowUI(parts)));

    public static readonly Template<AchievementRowUI> Achievement = new(() =>
    {
        var built = Build(GameItemIdCommon.gem, Tone.Violet, 132f, new UiText("achie_win", TextGroup.Name), parts => new AchievementRowUI(parts));
        // The ids are misleading: "small" is the achievement's name, in large type, and "title" is its description.
        var look = built.Require<GoalRowLook>();
        SetLine(look.GetLabel("small"), 31f, Color.White, top: 9f, height: 38f);
        SetLine(look.GetLabel("title"), 27f, Color.Hex("#cfdaff"), top: 46f, height: 34f);
        return built;
    });

    private static void SetLine(Label label, float size, Color color, float top, float height)
    {
        (label.Size, label.Color) = (size, color);
        var rect = label.Object.Rect!;
        (rect.OffsetMin, rect.OffsetMax) = (rect.OffsetMin with { Y = -top - height }, rect.OffsetMax with { Y = -top });
    }

    private Label GetLabel(string name) => row.Find(name)!.Require<Label>();

    private void Show(ReceiveStatus status)
    {
        var isLit = status == ReceiveStatus.CanReceive;
        row.Require<Image>().Sprite = Art.Sprite(isLit ? "ui/panel_light" : "ui/panel");
        row.Require<UiGroup>().Alpha = status == ReceiveStatus.Received ? ReceivedAlpha : 1f;
        row.Find("reward")!.Require<Image>().Sprite = Art.Sprite($"ui/slot_{(isLit ? Tone.Amber : tone).ToString().ToLowerInvariant()}");
        bar.Fill!.Sprite = Art.Sprite(status == ReceiveStatus.CannotReceive ? "ui/bar_fill_blue" : "ui/bar_fill_green");
    }

    private static SceneObject Build(string rewardId, Tone tone, float height, UiText name, Func<GoalRowParts, GoalRowUI> makeRow)
    {
        var (bar, collect) = (new ProgressBar(), Kit.Button("collect", tone: Tone.Green, size: 30f));
        var button = collect.Require<Button>();
        (button.AcceptsSecondClick, button.Interactable) = (true, false);
        collect.Add(new FadesWhileDisabled());
        var reward = Kit.Panel($"slot_{tone.ToString().ToLowerInvariant()}", new UiRect(),
            Kit.Picture(GameItemTable.GetIcon(rewardId), UiRect.Fill(16f, 30f, 16f, 6f)),
            Kit.Text("", 27f, UiRect.Along(Align.Bottom, 34f, inset: 5f, margin: 5f)));
        var row = Kit.GoalRow(reward, name, new UiText("daily_win", TextGroup.Description, 1), bar, collect, UiRect.Fill());
        // The row writes these numbers itself, because the bar would cut the progress off at the target.
        var numbers = bar.Text!;
        bar.Text = null;
        var goal = makeRow(new GoalRowParts
        {
            textName = row.Find("small")!.Localization(), textDescription = row.Find("title")!.Localization(),
            progressBar = bar, textProgress = numbers,
            imageRewardIcon = reward.Icon(), textRewardAmount = reward.Label(), imageMarkReceivedReward = row.Find("check")!,
            buttonCollect = button,
        });
        var look = new GoalRowLook(row, bar, tone);
        // Not in OnWake, because a row that is added to a hidden list is drawn before it wakes.
        goal.Drawn.Add(look.Show);
        return new SceneObject("goal") { UiRect.Center(height: height), goal, look, row };
    }
}

/// <summary>Fades a button while it is disabled, so that enabled buttons stand out.</summary>
internal sealed class FadesWhileDisabled : Component
{
    private const float DisabledAlpha = 0.3f;

    private readonly UiGroup group = new();

    protected override void OnWake() => Object.Add(group);

    protected override void OnUpdate() => group.Alpha = Object.Require<Button>().Interactable ? 1f : DisabledAlpha;
}
