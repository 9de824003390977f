using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>How a battle ends: the whole screen celebrates, or asks for another try.</summary>
internal static class PopupsOfResultLook
{
    private static readonly Template<IconAmountUI> Reward = new(() =>
    {
        var cell = Kit.ItemCell(Tone.Violet, null);
        return cell.With(new IconAmountUI { imageIcon = cell.Icon(), textAmount = cell.Label() }, new Bounce());
    });

    public static PopupWinManager Win()
    {
        var coins = Coins("0", 88f);
        var video = VideoButton();
        var rewards = Kit.Group("rewards", new UiRect(), new HorizontalLayout { Align = Align.Center, Spacing = 18f });
        var next = Glinting(Kit.Button("next level", at: UiRect.At(Align.Bottom, 0f, 104f, 374f, 124f), size: 50f));
        var (home, replay) = (Home(), Kit.RoundButton("icon/refresh", at: UiRect.At(Align.BottomRight, -46f, 114f, 98f, 102f)).ThatCanBeGrey());
        var blocker = new SceneObject("blocker") { UiRect.Fill(), new Image { Color = Color.White.WithAlpha(0f) }, new DeafToBack() };
        blocker.Active = false;
        var screen = Screen("win", Color.Hex("#05081ed0"),
            Kit.Picture("fx/rays", UiRect.Center(1500f, 1500f, 0f, 380f), Color.Hex("#ffc65a50")).With(new Turn { degreesPerSecond = 9f }),
            new SceneObject("confetti") { UiRect.Fill(), new Confetti() },
            Ship(),
            Ribbon("win", "ribbon_amber", 470f, 86f),
            Kit.Panel("panel", UiRect.At(Align.Top, 0f, -556f, 616f),
                new VerticalLayout { Align = Align.Top, Spacing = 22f, Padding = new Padding(28f, 34f, 28f, 30f) },
                coins.Row, video, rewards),
            next, home, replay, blocker);
        var win = new PopupWinManager
        {
            viewAnim = screen.Need<ViewAnim>(),
            buttonNext = next.Need<Button>(),
            buttonHome = home.Need<Button>(),
            buttonReplay = replay.Need<Button>(),
            buttonWatchAds = video.Need<Button>(),
            buttonReplayGreyEffect = replay.Need<GreyEffect>(),
            textCoinReward = coins.Amount,
            coinContainer = coins.Row,
            listItemRewardContainer = rewards,
            itemRewardUiTemplate = Reward,
            overlayBlockInteractive = blocker,
            openSfx = new SoundData("UI", "Win"),
        };
        screen.BackTaps(home).Add(win);
        return win;
    }

    public static PopupLoseManager Lose()
    {
        var coins = Coins("0", 56f);
        coins.Row.Rect!.AnchoredPosition = new Vector2(0f, -350f);
        var video = VideoButton();
        var replay = Kit.Button($" ", at: UiRect.At(Align.Bottom, 0f, 104f, 374f, 124f), icon: "icon/refresh", size: 46f);
        var home = Home();
        var progress = new ProgressBar { Format = "{2}%", Seconds = 0.8f };
        var level = Kit.Text(new Words("level x", 1), 56f, UiRect.At(Align.Top, 0f, -24f, 560f, 70f));
        var difficult = Kit.Text("trung binh", 32f, UiRect.At(Align.Top, 0f, -94f, 560f, 44f));
        var (killed, time) = (Value(), Value());
        var screen = Screen("lose", Color.Hex("#12040ce0"),
            Kit.Mark("edge_glow", color: Color.Hex("#c0184090")),
            Kit.Picture("item/failed", UiRect.At(Align.Top, 0f, -82f, 210f, 210f)),
            Ribbon("lose", "ribbon_red", 350f, 92f),
            Kit.Panel("panel", UiRect.At(Align.Top, 0f, -432f, 616f, 460f), level, difficult,
                Kit.Bar(progress, Tone.Blue, UiRect.At(Align.Top, 0f, -160f, 500f, 50f)),
                Row("enemies killed", -232f, killed), Row("time", -288f, time), coins.Row),
            video, replay, home);
        video.Rect!.AnchoredPosition = new Vector2(0f, -914f);
        var lose = new PopupLoseManager
        {
            viewAnim = screen.Need<ViewAnim>(),
            buttonHome = home.Need<Button>(),
            buttonReplay = replay.Need<Button>(),
            buttonWatchAds = video.Need<Button>(),
            textCoinReward = coins.Amount,
            coinContainer = coins.Row,
            textEnergy = replay.SaysLater("replay x energy"),
            levelProgress = progress,
            textLevel = level.Need<TextLabelLocalization>(),
            textDifficult = difficult.Need<TextLabelLocalization>(),
            textTime = time.Need<Label>(),
            textEnemiesKilled = killed.Need<Label>(),
            openSfx = new SoundData("UI", "Lose"),
        };
        screen.BackTaps(home).Add(lose);
        return lose;

        static SceneObject Value() => Kit.Text("", 34f, UiRect.At(Align.Right, 0f, 0f, 120f, 46f), align: Align.Right);

        static SceneObject Row(string words, float y, SceneObject value) => Kit.Group(words, UiRect.At(Align.Top, 0f, y, 500f, 50f),
            Kit.Text(words, 30f, UiRect.At(Align.Left, 0f, 0f, 370f, 46f), Kit.Soft, Align.Left), value);
    }

    private static SceneObject Screen(string name, Color shade, params ReadOnlySpan<EngineObject?> parts) =>
        Kit.Cover(name, CanvasOrder.Popup, Kit.HiddenView(0.35f, 0.2f),
            new SceneObject("shade") { UiRect.Fill(-20f), new Image { Color = shade } }, SpecialMissionLook.SmallPanel()).With(parts);

    private static SceneObject Ribbon(string words, string art, float fromTop, float size) =>
        Kit.Panel(art, UiRect.At(Align.Top, 0f, 60f - fromTop, 660f, 132f), new Landing(), Kit.Text(words, size, UiRect.Fill(80f, 26f, 80f, 4f)));

    /// <summary>The ship that won.</summary>
    private static SceneObject Ship()
    {
        var picture = Kit.Picture($"ship/{GlobalVariable.StarterShip}", UiRect.At(Align.Top, 0f, -100f, 300f, 330f));
        var image = picture.Need<Image>();
        return picture.With(new Landing { delay = 0.1f }, new UpToDate(() =>
            image.Sprite = Art.Sprite($"ship/{GlobalVariable.Battle.GetCurrentShipId() ?? GlobalVariable.StarterShip}")));
    }

    private static (SceneObject Row, Label Amount) Coins(string words, float size)
    {
        var text = Kit.Text($"{words}", size, color: Kit.Gold);
        var row = Kit.Group("coins", UiRect.At(Align.Top, 0f, -36f, 560f, size * 1.2f), new HorizontalLayout { Align = Align.Center, Spacing = 18f },
            Kit.Picture("item/coin", UiRect.Center(size, size)), text);
        return (row, text.Need<Label>());
    }

    /// <summary>The way on catches the light now and then.</summary>
    private static SceneObject Glinting(SceneObject button)
    {
        var face = button.Need<Image>();
        face.Material = new Material { Shader = "flash" };
        face.Material.Set("_FlashColor", Color.White);
        return button.With(new DoImageMaterialFloat
        {
            image = face, materialProperty = "_FlashAmount", endValue = 0.5f, duration = 0.5f,
            ease = new Curve(0f, 1f, 0f), restTimeBetweenLoop = 1.6f,
        });
    }

    private static SceneObject VideoButton() =>
        Kit.AdsButton($"x4", at: UiRect.At(Align.Top, 0f, -156f, 420f, 100f), size: 46f, tone: Tone.Violet);

    private static SceneObject Home() => Kit.RoundButton("item/home", at: UiRect.At(Align.BottomLeft, 46f, 114f, 98f, 102f));
}
