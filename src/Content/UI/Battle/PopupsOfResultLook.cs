using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>The victory and defeat screens.</summary>
internal static class PopupsOfResultLook
{
    /// <summary>Height by which the victory screen's ribbon rises above the panel.</summary>
    private const float RibbonAbovePanel = 88f;

    private static readonly Template<IconAmountUI> Reward = new(() =>
    {
        var cell = Kit.ItemCell(Tone.Violet, null);
        return cell.With(new IconAmountUI { imageIcon = cell.Icon(), textAmount = cell.Label() }, new Bounce());
    });

    public static PopupWinManager Win()
    {
        var (coins, video) = (Coins("0", 76f), VideoButton(28f));
        var (stars, burst) = (new StarsOfWin(), new LightBurst { Reach = 460f, Sparks = 30 });
        var rewards = Kit.Group("rewards", new UiRect(), new HorizontalLayout { Align = Align.Center, Spacing = 18f });
        var next = WithGlint(Kit.Button("next level", at: MainButtonRect(), size: 46f));
        var home = Kit.RoundButton("item/home", at: UiRect.At(Align.BottomLeft, 46f, 62f, 98f, 102f)).WithBattleExitIcon();
        var replay = Kit.RoundButton("icon/refresh", at: UiRect.At(Align.BottomRight, -46f, 62f, 98f, 102f)).WithGreyEffect();
        var blocker = new SceneObject("blocker") { UiRect.Fill(), new Image { Color = Color.White.WithAlpha(0f) }, new IgnoresBackKey() };
        blocker.Active = false;
        // The panel fits its rows. The ship gets the space that they leave.
        var panel = Kit.Panel("panel", UiRect.At(Align.Bottom, 0f, 188f, 616f),
            new VerticalLayout { Align = Align.Center, Spacing = 10f, Padding = new Padding(28f, 14f, 28f, 40f) },
            BattleTitle(),
            Kit.Group("earnings", UiRect.Center(560f), new HorizontalLayout { Align = Align.Center, Spacing = 24f }, coins.Row, video),
            rewards, SpecialMissionLook.Row(),
            Ribbon("win", "ribbon_amber", UiRect.At(Align.Top, 0f, RibbonAbovePanel, 660f, 132f), Color.Hex("#ffe08a"))
                .With(new LayoutItem { IgnoresLayout = true }),
            new AutoRefresh(() =>
            {
                // After a practice battle, the coins are the only reward.
                var size = BattleName is null ? 152f : 76f;
                (coins.Amount.Size, coins.Icon.Rect!.Size) = (size, new Vector2(size));
            }));
        var screen = Screen("win", Color.Hex("#241062"),
            new SceneObject("confetti") { UiRect.Fill(), new Confetti() },
            Kit.Group("stage", UiRect.Center(0f, 0f), new VictoryStage(panel, RibbonAbovePanel),
                Kit.Group("burst", UiRect.Center(), burst)),
            Kit.Group("stars", UiRect.At(Align.Top, 0f, -24f, 640f, 180f), stars),
            panel, next, home, replay, blocker);
        var win = new PopupWinManager
        {
            viewAnim = screen.Require<ViewAnim>(),
            buttonNext = next.Require<Button>(),
            buttonHome = home.Require<Button>(),
            buttonReplay = replay.Require<Button>(),
            buttonWatchAds = video.Require<Button>(),
            buttonReplayGreyEffect = replay.Require<GreyEffect>(),
            textCoinReward = coins.Amount,
            listItemRewardContainer = rewards,
            itemRewardUiTemplate = Reward,
            overlayBlockInteractive = blocker,
            openSfx = new SoundData("UI", "Win"),
        };
        win.viewAnim.ViewEvent.OnOpened.Add(_ =>
        {
            burst.Play();
            stars.Play();
        });
        screen.BackTaps(home).Add(win);
        return win;
    }

    public static PopupLoseManager Lose()
    {
        var (coins, video) = (Coins("0", 56f), VideoButton(32f));
        var rewardRow = Kit.Group("spoils", UiRect.Center(560f, 78f), new HorizontalLayout { Align = Align.Center, Spacing = 24f }, coins.Row, video);
        // The two buttons are centred as a pair.
        var replay = Kit.Button($" ", at: MainButtonRect(x: 61f), icon: "icon/refresh", size: 46f);
        var home = Kit.RoundButton("item/home", at: UiRect.At(Align.Bottom, -199f, 62f, 98f, 102f)).WithBattleExitIcon();
        var progress = new ProgressBar { Format = "{2}%", Seconds = 0.8f };
        var (level, difficult) = (Kit.Text(new UiText("level x", 1), 64f), Kit.Text("trung binh", 34f, UiRect.Fill(12f, 2f, 12f, 2f)));
        var (killed, time) = (Value(""), Value(new UiText("x seconds", 0)));
        var screen = Screen("lose", Color.Hex("#1a0820"), Kit.Light("glow", UiRect.Center(1300f, 1300f, y: 470f), Color.Hex("#6a1c3c")),
            Kit.Mark("edge_glow", color: Color.Hex("#c0184090")),
            ShipWreck.Build(UiRect.At(Align.Top, 0f, -84f, 367f, 377f)),
            Ribbon("lose", "ribbon_red", UiRect.At(Align.Top, 0f, -440f, 660f, 132f), Color.Hex("#ffb0b8")),
            Panel(
                new VerticalLayout { Align = Align.Center, Spacing = 20f, Padding = new Padding(28f, 18f, 28f, 18f) },
                Kit.Group("battle", UiRect.Center(560f, 62f), new HorizontalLayout { Align = Align.Center, Spacing = 20f },
                    level, Kit.Panel("panel_inner", UiRect.Center(172f, 50f), difficult)),
                Kit.Bar(progress, Tone.Blue, UiRect.Center(540f, 58f), size: 36f),
                Kit.Group("statistics", UiRect.Center(540f, 108f), new LayoutItem { GrowHeight = 1f, MaxHeight = 160f },
                    new HorizontalLayout { Spacing = 16f, ChildWidth = ChildSize.Expand, ChildHeight = ChildSize.Expand },
                    Tile("enemies killed", killed), Tile("time", time)),
                rewardRow, SpecialMissionLook.Row()),
            home, replay);
        var lose = new PopupLoseManager
        {
            viewAnim = screen.Require<ViewAnim>(),
            buttonHome = home.Require<Button>(),
            buttonReplay = replay.Require<Button>(),
            buttonWatchAds = video.Require<Button>(),
            textCoinReward = coins.Amount,
            textEnergy = replay.WithDynamicText("replay x energy"),
            levelProgress = progress,
            textLevel = level.Require<TextLabelLocalization>(),
            textDifficult = difficult.Require<TextLabelLocalization>(),
            textTime = time.Require<TextLabelLocalization>(),
            textEnemiesKilled = killed.Require<Label>(),
            openSfx = new SoundData("UI", "Lose"),
        };
        screen.BackTaps(home).Add(lose);
        return lose;

        static SceneObject Value(UiText text) => Kit.Text(text, 62f, UiRect.Center(240f, 66f));

        static SceneObject Tile(string words, SceneObject value) => Kit.Panel("panel_inner", UiRect.Center(262f, 108f),
            new VerticalLayout { Align = Align.Center }, Kit.Text(words, 30f, UiRect.Center(240f, 38f), Kit.Soft), value);
    }

    /// <param name="shade">Background colour. Opaque, so that the paused battle is not visible behind the result.</param>
    private static SceneObject Screen(string name, Color shade, params ReadOnlySpan<EngineObject?> parts) =>
        Kit.Cover(name, CanvasOrder.Popup, Kit.HiddenView(0.35f, 0.2f),
            new SceneObject("shade") { UiRect.Fill(-20f), new Image { Color = shade } }).With(parts);

    /// <summary>Returns the panel that fills the space between the ribbon and the buttons.</summary>
    private static SceneObject Panel(params ReadOnlySpan<EngineObject?> parts) => Kit.Panel("panel", UiRect.Fill(52f, 198f, 52f, 596f), parts);

    private static SceneObject Ribbon(string words, string art, UiRect at, Color baseline) =>
        Kit.Panel(art, at, new Landing(), Kit.Title(words, 104f, UiRect.Fill(84f, 18f, 84f, -6f), baseline, arch: 0.1f));

    /// <summary>Returns a line with the battle's name and difficulty. It is hidden after a practice battle.</summary>
    private static SceneObject BattleTitle()
    {
        var (battle, difficulty) = (Kit.Text("", 38f), Kit.Text("", 28f, UiRect.Fill(16f, 9f, 16f, 4f)));
        var pill = Kit.Panel("button_small_grey", UiRect.Center(172f, 50f), difficulty);
        var row = Kit.Group("battle", UiRect.Center(560f, 46f), new HorizontalLayout { Align = Align.Center, Spacing = 18f }, battle, pill);
        return row.With(new AutoRefresh(() =>
        {
            row.Active = BattleName is not null;
            if (BattleName is not { } name) return;
            battle.SetText(name);
            pill.Active = Scenes.Current.Name != BattleScenes.EndlessMode;
            difficulty.SetText(DifficultTable.GetKeyUILocalization(GlobalVariable.Battle.difficult));
            // The pill has the same colour as the button of the difficulty.
            pill.Require<Image>().Sprite = Art.Sprite(GlobalVariable.Battle.difficult switch
            {
                DifficultType.Easy => "ui/button_small_green",
                DifficultType.Medium => "ui/button_small_amber",
                _ => "ui/button_small_red",
            });
        }));
    }

    private static string HuntBossId => BossModeTable.GetRowById(GlobalVariable.bossLevelSelected)?.BossId ?? "";

    private static UiText? BattleName => Scenes.Current.Name switch
    {
        BattleScenes.Campaign => new UiText("level x", GlobalVariable.campaignLevelSelected),
        BattleScenes.EndlessMode => new UiText("stage x", GlobalVariable.endlessStageSelected),
        BattleScenes.BossMode => new UiText(EnemyTable.GetKeyName(HuntBossId) ?? HuntBossId, TextGroup.Name),
        _ => (UiText?)null,
    };

    private static (SceneObject Row, SceneObject Icon, Label Amount) Coins(string words, float size)
    {
        var (icon, text) = (Kit.Picture("item/coin", UiRect.Center(size, size)), Kit.Text($"{words}", size, color: Kit.Gold));
        var row = Kit.Group("coins", new UiRect(), new HorizontalLayout { Align = Align.Center, Spacing = 18f }, icon, text);
        return (row, icon, text.Label());
    }

    /// <summary>Makes a button glint every two seconds, to draw attention to the main action.</summary>
    private static SceneObject WithGlint(SceneObject button)
    {
        var face = button.Require<Image>();
        face.Material = new Material { Shader = "flash" };
        face.Material.Set("_FlashColor", Color.White);
        return button.With(new DoImageMaterialFloat
        {
            image = face, materialProperty = "_FlashAmount", endValue = 0.5f, duration = 0.5f,
            ease = new Curve(0f, 1f, 0f), restTimeBetweenLoop = 1.6f,
        });
    }

    private static SceneObject VideoButton(float size) =>
        Kit.AdsButton(new UiText("coins x", PopupOfResult.VideoFactor), at: UiRect.Center(size * 7.4f, size * 2.4f), size: size);

    private static UiRect MainButtonRect(float x = 0f) => UiRect.At(Align.Bottom, x, 52f, 374f, 124f);
}
