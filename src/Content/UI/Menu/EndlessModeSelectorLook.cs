using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content.UI;

/// <summary>The endless mode page, with the current stage, its progress and its reward.</summary>
public static class EndlessModeSelectorLook
{
    [Template("View/endless mode selector")]
    public static readonly Template<EndlessModeSelector> View = new(() =>
    {
        var (icon, amount) = (Kit.Picture((Sprite?)null, UiRect.Center(98f, 98f, y: 16f)),
            Kit.Text("", 38f, UiRect.Along(Align.Bottom, 44f, inset: 9f, margin: 8f)));
        var received = Kit.Panel("round_green", UiRect.At(Align.TopRight, 14f, 14f, 56f, 59f),
            Kit.Picture("icon/check", UiRect.Fill(12f, 15f, 12f, 9f)));
        var bar = new ProgressBar();
        var name = Kit.Title($" ", 50f, UiRect.At(Align.Top, 0f, -172f, 600f, 64f));
        var boss = new SceneObject("boss") { UiRect.Center(300f, 240f, y: 136f), new Hover() };
        boss.Transform.LocalScale = new Vector2(1.52f);
        var fight = Kit.Button($" ", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 70f, 512f, 138f), size: 52f).InTitleStyle();
        var collect = Kit.Button("collect", tone: Tone.Green, at: UiRect.At(Align.Bottom, 0f, 70f, 512f, 138f), icon: "item/gift", size: 54f);
        var soon = Kit.Text("coming soon...", 44f, UiRect.At(Align.Bottom, 0f, 110f, 560f, 60f), Kit.Soft);
        var view = Kit.PageView();
        return new SceneObject("endless flight")
        {
            UiRect.Fill(), new UiGroup(), new FadeProvider(), view,
            new EndlessModeSelector
            {
                viewAnim = view, imageRewardIcon = icon.Require<Image>(), textRewardAmount = amount.Require<Label>(),
                imageMarkReceivedReward = received,
                stageProgressor = bar, buttonFight = fight.Require<Button>(), textButtonFight = fight.WithDynamicText("fight stage x"),
                buttonCollect = collect.Require<Button>(), nextStageComingSoon = soon,
                bossPreviewHolder = boss, textBossName = name.WithDynamicText("boss mode"),
            },
            BossModeSelectorLook.Backdrop("teal"), BossModeSelectorLook.Stage(-34f),
            Kit.Text("endless mode", 32f, UiRect.At(Align.Top, 0f, -124f, 480f, 46f), Kit.Soft), name,
            boss,
            Kit.Panel("panel", UiRect.Center(640f, 176f, y: -186f),
                Kit.Text("waves survived", 32f, UiRect.At(Align.TopLeft, 30f, -26f, 400f, 44f), Kit.Soft, Align.Left),
                Kit.Bar(bar, Tone.Green, UiRect.At(Align.BottomLeft, 28f, 34f, 420f, 58f), size: 36f),
                Kit.Panel("slot_violet", UiRect.At(Align.Right, -16f, 2f, 148f, 148f), icon, amount, received)),
            fight, collect, soon,
        };
    });
}
