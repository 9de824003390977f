using Vantoria.Content.Effects;
using Vantoria.Content.Ships;
using Vantoria.Missions;

namespace Vantoria.Content.UI;

/// <summary>The HUD of every battle, with the popups for pause, revival, defeat and victory.</summary>
public sealed class BattleScreen
{
    /// <summary>Highest bullet level. The bullet level is the level of a ship's guns in battle.</summary>
    private const int MaxBulletLevel = 15;

    /// <summary>Seconds for which a new popup ignores clicks, since the player may still be steering.</summary>
    private const double PopupInputDelaySeconds = 0.6;

    /// <summary>Seconds without a click after which a player who has died is no longer steering. Many tap twice a second to steer.</summary>
    private const double SteeringPauseSeconds = 0.8;

    private readonly SceneObject display;
    private readonly TextWaveView waveText;
    private readonly BossWarningUI bossWarning;
    private readonly BossHpBarUI bossHp;

    public BattleScreen()
    {
        var pauseButton = Kit.RoundButton("icon/pause", at: UiRect.At(Align.TopRight, -20f, -20f, 84f, 88f))
            .With(new FadeBehindFight { IncludesEnemies = true, CoveredAlpha = 0.4f });
        ButtonPause = pauseButton.Require<Button>();
        (waveText, bossWarning, bossHp) = (WaveBanner(), BossWarningLook.Build(), BossBar());
        var shown = new UiGroup();
        display = new SceneObject("display")
        {
            // Drawn by the camera, so that enemy bullets can be in front of the HUD.
            new Canvas { Space = CanvasSpace.Camera, Order = BattleOrder.Announcement }, shown, new FadeAtEnd { group = shown },
            new ButtonPauseInGame { buttonPause = ButtonPause },
            ShipAlarm.Build(), Kit.Group("lower edge", UiRect.Fill(),
                new Canvas { Order = BattleOrder.LowerEdge }, SpecialMissionLook.Counter().With(new FadeBehindFight()), Firepower(),
                Clock(), ShipUI_UseableItemLook.Build().Object),
            PopupCheatLook.BattleButtons(),
            waveText.Object, UpperEdge(pauseButton,
                Kit.Group("vitals", UiRect.Fill(), new Canvas { Order = BattleOrder.Vitals }, Lives(), bossHp.Object)),
        };
    }

    public ShipSpawner Spawner { get; } = new() { shipTemplate = PlayerShip.Template };

    public Button ButtonPause { get; }

    /// <summary>Lets the tutorial hide the firepower gauge.</summary>
    public UiGroup Gauge { get; } = new();

    /// <summary>Controls the visibility of the wave announcements. The tutorial hides them while it explains a pickup.</summary>
    public UiGroup Waves { get; } = new();

    public List<IShipDisplay> ShipDisplays { get; } = [];

    /// <summary>The parts of the screen that the battle controls.</summary>
    public BattleParts Parts => new(Spawner, Win, Lose, Revive, Pause, ButtonPause, ShipDisplays);

    public IBossHpBar BossHp => bossHp;

    public PopupPauseManager Pause { get; } = PopupPauseLook.Build();

    public PopupRevive Revive { get; } = PopupReviveLook.Build();

    public PopupWinManager Win { get; } = PopupsOfResultLook.Win();

    public PopupLoseManager Lose { get; } = PopupsOfResultLook.Lose();

    /// <summary>Labels the win popup's main button. After the last level, the button leads back to the menu.</summary>
    public void SetNextText(string key, bool isLast) => Win.buttonNext.Object.SetText(isLast ? "back" : key);

    /// <summary>Hides the special mission's counters, for battles in which its items do not drop.</summary>
    public void HideSpecialMission()
    {
        foreach (var part in (ReadOnlySpan<SceneObject>)[display, Win.Object, Lose.Object])
            part.GetInChildren<SpecialMissionProgressDisplayer>()!.Object.Active = false;
    }

    /// <summary>Creates the scene objects of the HUD and its popups.</summary>
    /// <param name="battle">Reports the number of waves.</param>
    public SceneObject[] Build(IWaveInfoProvider battle)
    {
        display.Add(new WaveInfoDisplayer { waveInfoProvider = battle, textWaveView = waveText, bossWarningUI = bossWarning, bossHpBarUI = bossHp });
        SceneObject[] popups = [Pause.Object, Revive.Object, Win.Object, Lose.Object];
        foreach (var popup in popups)
        {
            var canvas = popup.Require<Canvas>();
            canvas.InputDelaySeconds = PopupInputDelaySeconds;
            canvas.OpensAutomatically = popup != Pause.Object;
        }
        // Here, a click meant for the ship could pay for a revival or start the battle again.
        Revive.Object.Require<Canvas>().PauseSeconds = Lose.Object.Require<Canvas>().PauseSeconds = SteeringPauseSeconds;
        return [display, bossWarning.Object, .. popups];
    }

    /// <summary>Groups the parts at the top of the screen. The group is hidden while a popup shows the player's coins and gems there.</summary>
    private static SceneObject UpperEdge(params ReadOnlySpan<EngineObject?> parts)
    {
        var group = new UiGroup();
        return Kit.Group("upper edge", UiRect.Fill(), group, new HideBehindBalances { group = group }).With(parts);
    }

    private SceneObject Lives()
    {
        var text = Kit.Text("", 44f, UiRect.At(Align.Left, 74f, 0f, 80f, 60f), align: Align.Left).With(new Bounce());
        var lives = new ShipLifeUI { textLife = text.Require<Label>() };
        var heartbeat = new LastLifeHeartbeat();
        ShipDisplays.Add(lives);
        ShipDisplays.Add(heartbeat);
        return Kit.Group("lives", UiRect.At(Align.TopLeft, 24f, -30f, 160f, 64f), lives, heartbeat,
            new FadeBehindFight { IncludesEnemies = true, CoveredAlpha = 0.85f },
            Kit.Picture("ui/heart_full", UiRect.At(Align.Left, 0f, 0f, 64f, 60f)), text);
    }

    private SceneObject Firepower()
    {
        // The gauge is visible before the ship has arrived and reports its own maximum.
        var ship = ShipDI.GetShipDataUnlocked(GlobalVariable.Battle.GetShipIdEquipped() ?? GlobalVariable.StarterShip);
        var bar = new ProgressBar { Max = ship?.maxBulletLevel ?? 10f };
        var level = Kit.Text("", 34f, UiRect.At(Align.Right, -4f, 0f, 60f, 44f), align: Align.Right).With(new Bounce());
        var power = new ShipBulletLevelUI { progressor = bar, textBulletLevel = level.Require<Label>() };
        ShipDisplays.Add(power);
        return Kit.Group("firepower", UiRect.At(Align.BottomRight, -24f, 22f, 270f, 78f), power, Gauge,
            Kit.Group("words", UiRect.Along(Align.Top, 44f),
                Kit.Text("bullet", 27f, UiRect.At(Align.Left, 4f, 0f, 200f, 40f), align: Align.Left), level),
            Kit.Steps(bar, MaxBulletLevel, UiRect.Along(Align.Bottom, 26f))).With(new FadeBehindFight());
    }

    private static SceneObject Clock()
    {
        var picture = Kit.Picture("item/slow_time", UiRect.At(Align.BottomLeft, 24f, 22f, 72f, 72f));
        return picture.With(new SlowTimeUI { imageIcon = picture.Require<Image>() });
    }

    private TextWaveView WaveBanner()
    {
        const float Top = -112f;
        static UiRect PointAt(float x) => UiRect.At(Align.Top, x, Top, 10f, 10f);
        var (left, middle, right) = (PointAt(-620f), PointAt(0f), PointAt(620f));
        var text = Kit.Title("", 56f, UiRect.Fill(70f, 26f, 70f, 6f));
        var ribbon = Kit.Panel("ribbon_blue", UiRect.At(Align.Top, 0f, Top, 440f, 118f), text);
        ribbon.Require<Image>().BlocksTouches = false;
        ribbon.Transform.LocalScale = new Vector2(0.6f);
        var view = new TextWaveView
        {
            textWave = text.Require<Label>(), banner = ribbon.Transform, appearPos = left, endAppearPos = middle, disappearPos = right,
            sfx = new SoundData("Battle", "Wave"),
        };
        var banner = Kit.Group("wave", UiRect.Fill(), new Canvas { Order = BattleOrder.Announcement }, view, Waves,
            new SceneObject("from") { left }, new SceneObject("rest") { middle }, new SceneObject("to") { right }, ribbon);
        banner.Active = false;
        return view;
    }

    private static BossHpBarUI BossBar()
    {
        var fill = new Image { Sprite = Art.Sprite("ui/bar_fill_amber"), BlocksTouches = false };
        var name = Kit.Text("", 32f, UiRect.Fill(44f, 5f, 20f, 5f));
        var bar = new BossHpBarUI { imageFill = fill, textName = name.Require<Label>() };
        var box = new SceneObject("boss hp")
        {
            UiRect.At(Align.Top, 24f, -34f, 370f, 56f), bar, new Image { Sprite = Art.Sprite("ui/bar_back"), BlocksTouches = false },
            // The fill starts to the right of the skull, so that the skull does not cover it.
            new SceneObject("fill") { UiRect.Fill(32f, 7f, 7f, 7f), fill },
            Kit.Picture("item/skull", UiRect.At(Align.Left, -26f, 0f, 64f, 64f)), name,
        };
        box.Active = false;
        return bar;
    }
}

/// <summary>Fades a UI element while the ship, a drone or an enemy bullet is close to it.</summary>
internal sealed class FadeBehindFight : Component
{
    /// <summary>Unscaled seconds between two checks for objects behind the element.</summary>
    private const float CheckSeconds = 0.05f;

    /// <summary>Distance in units from a collider at which the element fades. Sprites extend beyond their colliders.</summary>
    private const float Margin = 0.3f;

    /// <summary>Distance in units from the centre of a drone at which the element fades.</summary>
    private const float DroneMargin = 0.5f;

    private const float FadePerSecond = 6f;

    /// <summary>Distances from the ship's centre to the edges of its sprites. The engine flames reach below the ship.</summary>
    private static readonly Vector2 ShipMin = new(-0.65f, -1.05f), ShipMax = new(0.65f, 0.8f);

    private static readonly List<Collider> Contacted = [];

    private readonly UiGroup group = new();
    private float secondsUntilCheck;
    private bool isCovered;

    /// <summary>True if the element also fades when it covers enemies, not only when it covers the player's ship or enemy bullets.</summary>
    public bool IncludesEnemies { get; init; }

    /// <summary>Opacity of the element while something is close to it.</summary>
    public float CoveredAlpha { get; init; } = 0.6f;

    protected override void OnWake() => Object.Add(group);

    protected override void OnUpdate()
    {
        secondsUntilCheck -= Time.UnscaledDelta;
        if (secondsUntilCheck <= 0f)
        {
            secondsUntilCheck = CheckSeconds;
            var bounds = Object.Rect!.WorldBounds;
            var mask = LayerLibrary.EnemyBulletMask | (IncludesEnemies ? LayerLibrary.EnemyMask : 0);
            Contacts.FindInBox(bounds.Center, bounds.Size + new Vector2(2f * Margin), 0f, mask, Contacted);
            isCovered = Contacted.Count > 0 || IsShipOrDroneBehind(bounds);
        }
        var step = FadePerSecond * Time.UnscaledDelta;
        group.Alpha = isCovered ? MathF.Max(CoveredAlpha, group.Alpha - step) : MathF.Min(1f, group.Alpha + step);
    }

    /// <summary>Returns true if the ship or a drone is behind the element. Compares positions, because drones have no collider.</summary>
    private static bool IsShipOrDroneBehind(Rect element)
    {
        if (PlayerShipSingleton.GetShipObject(0) is not { Active: true } ship) return false;
        // An arriving ship is larger than usual.
        var scale = ship.Transform.WorldScale;
        if (new Rect(element.Min - ShipMax * scale, element.Max - ShipMin * scale).Contains(ship.Transform.Position)) return true;
        var area = new Rect(element.Min - new Vector2(DroneMargin), element.Max + new Vector2(DroneMargin));
        return ship.Get<DroneManager>() is { } drones
            && drones.listInstallInfo.Exists(slot => slot.drone is { } drone && area.Contains(drone.Transform.Position));
    }
}

/// <summary>Fades a group out while the player's coins and gems are shown in its place.</summary>
internal sealed class HideBehindBalances : Component
{
    public required UiGroup group;

    protected override void OnUpdate() =>
        group.Alpha = MainTopBarManager.Instance is { IsActiveAndEnabled: true } bar ? 1f - bar.Object.Require<UiGroup>().Alpha : 1f;
}
