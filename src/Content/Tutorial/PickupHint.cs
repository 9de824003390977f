using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Tutorial;

/// <summary>
/// Points out one pickup: the battle is dimmed, light falls on the pickup, dots lead to it from the ship, and a text says what it does. The hint is
/// shown while <see cref="Place"/> is active, and follows its position.
/// </summary>
internal sealed class PickupHint : Component
{
    private const int Dots = 9, OrderOfShade = BattleOrder.Player - 2, OrderOfLight = BattleOrder.Effect - 2;
    private static readonly SoundData Slows = new("Battle", "Slow Time"), SpeedsUp = new("Battle", "Slow Time End");

    private const float WordsAbove = 1.75f, SideOfWords = 1.5f, FullPowerSeconds = 1.4f;

    private readonly SpriteRenderer shade = Light("fx/pixel", Color.Hex("#0a1a5c"), OrderOfShade, Material.Default);
    private readonly SpriteRenderer rays = Light("fx/rays", Color.Hex("#a8ff9a"), OrderOfLight);
    private readonly SpriteRenderer glow = Light("fx/glow", Color.Hex("#8dff6a"), OrderOfLight);
    private readonly SpriteRenderer ring = Light("fx/ring", Color.White, OrderOfLight);
    private readonly List<SpriteRenderer> dots =
        [.. Enumerable.Range(0, Dots).Select(_ => Light("fx/soft_circle", Color.Hex("#8fe0ff"), OrderOfLight))];
    private readonly UiGroup words = new() { Alpha = 0f, BlocksTouches = false };
    private readonly SceneObject text, fullPower;
    private readonly UiGroup waves;
    private float shown;
    private bool isSlow;

    /// <param name="waves">Announcements of waves, which are hidden while the hint is shown.</param>
    public PickupHint(UiGroup waves)
    {
        this.waves = waves;
        var what = Kit.Text("more firepower", 36f, UiRect.Center(420f, 50f, y: -46f), Color.Hex("#8dff6a"));
        Words = what.Require<TextLabelLocalization>();
        text = new SceneObject("words")
        {
            new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Announcement }, UiRect.Center(420f, 160f), words,
            Kit.Text("catch it", 62f, UiRect.Center(420f, 76f, y: 12f)), what,
        };
        fullPower = new SceneObject("full power")
        {
            new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Announcement }, UiRect.Center(560f, 100f),
            Kit.Text("full power", 66f, UiRect.Fill(), Kit.Gold),
        };
        text.Active = fullPower.Active = Place.Active = false;
        _ = new SceneObject("pickup hint") { this, Place };
    }

    /// <summary>Marks the position of the pickup. Activating this object shows the hint.</summary>
    public SceneObject Place { get; } = new("place");

    /// <summary>The text that says what the pickup does.</summary>
    public TextLabelLocalization Words { get; }

    /// <summary>Shows "Full power" above the ship when all its guns start firing.</summary>
    public void ShowFullPower()
    {
        if (PlayerShipSingleton.GetShipObject(0) is not { } ship) return;
        BattleSounds.Charge.Play();
        HitEffects.Ring.PlayAt(ship.Transform.Position, 2.4f);
        fullPower.Active = true;
        fullPower.Transform.Position = ship.Transform.Position with { X = 0f } + new Vector2(0f, 1.7f);
        fullPower.Transform.LocalScale = new Vector2(0.4f / FrameRenderer.PixelsPerUnit);
        fullPower.Transform.DoScale(1f / FrameRenderer.PixelsPerUnit, 0.3f).SetEase(Ease.OutBack);
        fullPower.Transform.DoMoveY(fullPower.Transform.Position.Y + 0.8f, FullPowerSeconds).OnComplete(() => fullPower.Active = false);
    }

    protected override void OnWake()
    {
        foreach (var light in (SpriteRenderer[])[shade, rays, glow, ring, .. dots]) Object.Add(light.Object);
        Object.Add(text);
        Object.Add(fullPower);
        shade.Size = new Vector2(12f, 18f);
        Show();
    }

    protected override void OnUpdate()
    {
        var before = shown;
        if (Place.Active != isSlow) ((isSlow = Place.Active) ? Slows : SpeedsUp).Play();
        shown = Math.Clamp(shown + (Place.Active ? 4f : -5f) * Time.UnscaledDelta, 0f, 1f);
        if (shown > 0f || before > 0f) Show();
    }

    private static SpriteRenderer Light(string art, Color color, int order, Material? material = null)
    {
        var light = new SpriteRenderer { Sprite = Art.Sprite(art), Color = color, Order = order, Material = material ?? Material.Additive };
        _ = new SceneObject("light") { light };
        return light;
    }

    private void Show()
    {
        var (at, now) = (Place.Transform.Position, Time.UnscaledNow);
        text.Active = shown > 0f;
        words.Alpha = shown;
        waves.Alpha = 1f - shown;
        shade.Alpha = 0.5f * shown;
        (rays.Alpha, glow.Alpha) = (0.4f * shown, 0.5f * shown);
        // The ring closes in on the pickup twice a second.
        var part = now * 2f % 1f;
        ring.Alpha = shown * part;
        foreach (var light in (SpriteRenderer[])[rays, glow, ring]) light.Transform.Position = at;
        ring.Transform.LocalScale = new Vector2(1.5f - 0.7f * part);
        rays.Transform.LocalRotation = now * 20f;
        glow.Transform.LocalScale = new Vector2(1.4f);
        text.Transform.Position = new Vector2(Math.Clamp(at.X, -SideOfWords, SideOfWords), at.Y + WordsAbove);
        var ship = PlayerShipSingleton.GetShipObject(0)?.Transform.Position ?? at;
        for (var i = 0; i < dots.Count; i++)
        {
            var along = (i + now * 2f % 1f) / dots.Count;
            dots[i].Transform.Position = Vector2.Lerp(ship, at, 0.15f + 0.7f * along);
            dots[i].Transform.LocalScale = new Vector2(0.16f);
            dots[i].Alpha = shown * MathF.Sin(MathF.PI * along);
        }
    }
}
