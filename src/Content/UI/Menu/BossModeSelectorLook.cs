using Nimbrel.UI;
using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content.UI;

/// <summary>The boss mode page. It shows one boss at a time, with three buttons for the difficulties.</summary>
public static class BossModeSelectorLook
{
    private static readonly Vector2 BossSize = new(300f, 240f);

    [Template("View/boss mode selector")]
    public static readonly Template<BossModeSelectorManager> View = new(() =>
    {
        var (easy, medium, hard) = (Difficulty(0, DifficultType.Easy, Tone.Blue), Difficulty(1, DifficultType.Medium, Tone.Violet),
            Difficulty(2, DifficultType.Hard, Tone.Red));
        var next = Kit.RoundButton("icon/arrow_right", at: UiRect.At(Align.Right, -24f, 110f, 84f, 88f));
        var previous = Kit.RoundButton("icon/arrow_left", at: UiRect.At(Align.Left, 24f, 110f, 84f, 88f));
        // The dot shows that an earlier boss can still be fought on a higher difficulty.
        BossModeSelectorManager? hunts = null;
        previous.WithDot(new(() => hunts?.HasEarlierHarderBoss == true));
        var number = Kit.Text("", 30f, UiRect.Fill(10f, 4f, 10f, 4f));
        var name = Kit.Title($" ", 50f, UiRect.At(Align.Top, 0f, -172f, 600f, 64f));
        var require = Kit.Text(new UiText("clear level x", 0), 32f, UiRect.At(Align.Top, 0f, -238f, 600f, 44f), Color.Hex("#ffd0c8"));
        var preview = new SceneObject("preview") { UiRect.Fill() };
        var eyes = new SceneObject("eyes") { UiRect.Fill() };
        var boss = new SceneObject("boss") { UiRect.Center(BossSize.X, BossSize.Y, y: 140f), new Hover(), preview, eyes };
        boss.Transform.LocalScale = new Vector2(1.46f);
        eyes.Add(new AutoRefresh(() =>
        {
            eyes.Transform.DestroyAllChild();
            if (hunts?.LockedBossId is { Length: > 0 } id) eyes.Add(BossShadow.Eyes(id, BossSize));
        }));
        var view = Kit.PageView();
        return new SceneObject("boss hunt")
        {
            UiRect.Fill(), new UiGroup(), new FadeProvider(), view,
            (hunts = new BossModeSelectorManager
            {
                viewAnim = view, buttonEasy = easy, buttonMedium = medium, buttonHard = hard, buttonNext = next.Require<Button>(),
                buttonPrev = previous.Require<Button>(),
                bossPreviewHolder = preview, bossPreviewLockedMaterial = BossShadow.Material(BossShadow.MenuRim, rimWidth: 6f),
                textBossLevel = number.Require<Label>(), textBossName = name.WithDynamicText("boss mode"),
                textRequireLevel = require.Localization(),
            }),
            // No boss is blue, so all of them stand out from this sky.
            Backdrop("blue"), Stage(-28f),
            Kit.Panel("pill", UiRect.At(Align.Top, 0f, -116f, 110f, 46f), number), name,
            // The tallest bosses reach up to the required level, so it is in front of them.
            boss, require, HuntShip(), next, previous, easy.Object, medium.Object, hard.Object,
        };
    });

    /// <summary>Returns a row that shows the ship used for all battles in boss mode.</summary>
    private static SceneObject HuntShip() =>
        Kit.Group("flown ship", UiRect.At(Align.Bottom, 0f, 432f, 600f, 76f), new HorizontalLayout { Align = Align.Center, Spacing = 14f },
            Kit.Picture($"ship/{GlobalVariable.StarterShip}", UiRect.Center(76f, 76f)), Kit.Text("hunts are flown in the swift", 28f));

    /// <summary>Returns a lit landing pad, over which a boss hovers.</summary>
    internal static SceneObject Stage(float y)
    {
        var spotlight = HangarParts.Spotlight(y);
        spotlight.Require<Image>().Color = Color.Hex("#9fd4ff90");
        return Kit.Group("stage", UiRect.Fill(),
            Kit.Picture("fx/rays", UiRect.Center(1000f, 1000f, y: y + 150f), Color.Hex("#8fd8ff24")),
            Kit.Picture("fx/pad", UiRect.Center(460f, 132f, y: y)), spotlight);
    }

    internal static SceneObject Backdrop(string space) => new("sky")
    {
        UiRect.Center(720f, 1440f, y: -60f), new Image { Sprite = Art.Sprite($"background/space_{space}"), IsSky = true },
        new SceneObject("stars") { UiRect.Fill(), new StarFlight(speedFactor: 0.25f, streakCount: 0) },
    };

    private static ButtonDifficultBossMode Difficulty(int index, DifficultType difficult, Tone tone)
    {
        const float Width = 216f, Gap = 12f;
        var (picture, amount) = (Kit.Picture((Sprite?)null, UiRect.At(Align.Top, 0f, 0f, 96f, 96f)),
            Kit.Text("", 34f, UiRect.Along(Align.Bottom, 40f)));
        var reward = new SceneObject("reward") { UiRect.At(Align.Top, 0f, -62f, 150f, 134f), picture, amount };
        var checkmark = Kit.Panel("round_green", UiRect.At(Align.Top, 0f, -84f, 92f, 96f), Kit.Picture("icon/check", UiRect.Center(52f, 52f, 0f, 3f)));
        var gems = Kit.Text("", 27f, UiRect.Fill(34f, 2f, 8f, 2f));
        var chance = Kit.Text($" ", 30f, UiRect.Along(Align.Bottom, 38f, inset: 79f, margin: 14f), Color.Hex("#dfe6ff"));
        var lockOverlay = new SceneObject("locked")
        {
            // The dark overlay of a locked difficulty is behind the labels, so that they stay readable.
            UiRect.Fill(), new Image { Sprite = Art.Sprite("ui/card_grey"), Color = Color.Hex("#20264c88"), BlocksTouches = false },
            Kit.Picture("icon/lock", UiRect.At(Align.TopRight, 12f, 22f, 56f, 56f)),
        };
        var button = new Button { Colors = new() { Disabled = Color.White } };
        var difficultyButton = new ButtonDifficultBossMode
        {
            button = button, difficultType = difficult, rewardContainer = reward, checkmark = checkmark, imageReward = picture.Require<Image>(),
            textRewardAmount = amount.Require<Label>(),
            textDroppedAmount = gems.Require<Label>(), textDropPercent = chance.WithDynamicText("drop rate x"), imageOverlay = lockOverlay,
        };
        Kit.Panel($"card_{tone.ToString().ToLowerInvariant()}", UiRect.At(Align.Bottom, (index - 1) * (Width + Gap), 26f, Width, 380f),
            button, new ButtonClickEffect_Scale(), difficultyButton, lockOverlay, reward, checkmark,
            Kit.Panel("pill", UiRect.At(Align.Bottom, 0f, 118f, 150f, 42f), gems,
                Kit.Picture("item/gem", UiRect.At(Align.Left, -4f, 0f, 44f, 44f))), chance,
            Kit.Text($"<sprite=item/energy> {BossModeSelectorManager.EnergyPerBattle}", 36f,
                UiRect.Along(Align.Bottom, 50f, inset: 26f, margin: 12f)),
            Kit.Text(DifficultTable.GetKeyUILocalization(difficult), 34f, UiRect.Along(Align.Top, 46f, inset: 12f, margin: 12f)));
        return difficultyButton;
    }
}
