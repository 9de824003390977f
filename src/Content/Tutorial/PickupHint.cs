using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Tutorial;

/// <summary>Points out and explains a pickup while <see cref="Target"/> is active.</summary>
internal sealed class PickupHint : Component
{
    private const int Dots = 9, ShadeOrder = BattleOrder.Player - 2, LightOrder = BattleOrder.Effect - 2;
    private static readonly SoundData SlowSound = new("Battle", "Slow Time"), ResumeSound = new("Battle", "Slow Time End");

    private const float MaxTextX = 1.5f;

    /// <summary>Usual height of the text above the pickup.</summary>
    private const float TextHeight = 1.75f;

    /// <summary>Height of the text above the pickup if it would hide an enemy, a bullet or another pickup at <see cref="TextHeight"/>.</summary>
    private const float RaisedTextHeight = 2.9f;

    /// <summary>Size of the text in units.</summary>
    private static readonly Vector2 TextSize = new(3.2f, 1.3f);

    private static readonly int CoveredMask = LayerLibrary.EnemyMask | LayerLibrary.EnemyBulletMask | 1 << LayerLibrary.Pickup;

    private readonly SpriteRenderer shade = Light("fx/pixel", Color.Hex("#0a1a5c"), ShadeOrder, Material.Default);
    private readonly SpriteRenderer rays = Light("fx/rays", Color.Hex("#a8ff9a"), LightOrder);
    private readonly SpriteRenderer glow = Light("fx/glow", Color.Hex("#8dff6a"), LightOrder);
    private readonly SpriteRenderer ring = Light("fx/ring", Color.White, LightOrder);
    private readonly List<SpriteRenderer> dots =
        [.. Enumerable.Range(0, Dots).Select(_ => Light("fx/soft_circle", Color.Hex("#8fe0ff"), LightOrder))];
    private readonly UiGroup words = new() { Alpha = 0f, BlocksTouches = false };
    private readonly SceneObject text;
    private readonly UiGroup waves;
    private readonly List<Collider> covered = [];
    private float visibility;
    private float textHeight;
    private bool isSlow;

    /// <param name="waves">The wave announcements, which are hidden while the hint is shown.</param>
    public PickupHint(UiGroup waves)
    {
        this.waves = waves;
        var description = Kit.Text("more firepower", 36f, UiRect.Center(420f, 50f, y: -46f), Color.Hex("#8dff6a"));
        Description = description.Require<TextLabelLocalization>();
        text = new SceneObject("words")
        {
            new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Announcement }, UiRect.Center(420f, 160f), words,
            Kit.Text("catch it", 62f, UiRect.Center(420f, 76f, y: 12f)), description,
        };
        text.Active = Target.Active = false;
        _ = new SceneObject("pickup hint") { this, Target };
    }

    /// <summary>Object at the position of the pickup. Activate it to show the hint.</summary>
    public SceneObject Target { get; } = new("place");

    /// <summary>Text that explains what the pickup does.</summary>
    public TextLabelLocalization Description { get; }

    protected override void OnWake()
    {
        foreach (var light in (SpriteRenderer[])[shade, rays, glow, ring, .. dots]) Object.Add(light.Object);
        Object.Add(text);
        shade.Size = new Vector2(12f, 18f);
        UpdateLook();
    }

    protected override void OnUpdate()
    {
        var previous = visibility;
        if (Target.Active != isSlow)
        {
            ((isSlow = Target.Active) ? SlowSound : ResumeSound).Play();
            if (isSlow) textHeight = HidesSomething(TextHeight) && !HidesSomething(RaisedTextHeight) ? RaisedTextHeight : TextHeight;
        }
        visibility = Math.Clamp(visibility + (Target.Active ? 4f : -5f) * Time.UnscaledDelta, 0f, 1f);
        if (visibility > 0f || previous > 0f) UpdateLook();
    }

    private static SpriteRenderer Light(string art, Color color, int order, Material? material = null)
    {
        var light = new SpriteRenderer { Sprite = Art.Sprite(art), Color = color, Order = order, Material = material ?? Material.Additive };
        _ = new SceneObject("light") { light };
        return light;
    }

    private Vector2 GetTextPosition(float height)
    {
        var at = Target.Transform.Position;
        return new Vector2(Math.Clamp(at.X, -MaxTextX, MaxTextX), at.Y + height);
    }

    private bool HidesSomething(float height)
    {
        Contacts.FindInBox(GetTextPosition(height), TextSize, 0f, CoveredMask, covered);
        return covered.Count > 0;
    }

    private void UpdateLook()
    {
        var (at, now) = (Target.Transform.Position, Time.UnscaledNow);
        text.Active = visibility > 0f;
        words.Alpha = visibility;
        waves.Alpha = 1f - visibility;
        shade.Alpha = 0.5f * visibility;
        (rays.Alpha, glow.Alpha) = (0.4f * visibility, 0.5f * visibility);
        // The ring closes in on the pickup twice a second.
        var progress = now * 2f % 1f;
        ring.Alpha = visibility * progress;
        foreach (var light in (SpriteRenderer[])[rays, glow, ring]) light.Transform.Position = at;
        ring.Transform.LocalScale = new Vector2(1.5f - 0.7f * progress);
        rays.Transform.LocalRotation = now * 20f;
        glow.Transform.LocalScale = new Vector2(1.4f);
        text.Transform.Position = GetTextPosition(textHeight);
        var ship = PlayerShipSingleton.GetShipObject(0)?.Transform.Position ?? at;
        for (var i = 0; i < dots.Count; i++)
        {
            var progressAlongPath = (i + now * 2f % 1f) / dots.Count;
            dots[i].Transform.Position = Vector2.Lerp(ship, at, 0.15f + 0.7f * progressAlongPath);
            dots[i].Transform.LocalScale = new Vector2(0.16f);
            dots[i].Alpha = visibility * MathF.Sin(MathF.PI * progressAlongPath);
        }
    }
}
