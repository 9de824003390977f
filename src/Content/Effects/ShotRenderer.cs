namespace Vantoria.Content.Effects;

/// <summary>Draws a bullet's sprite. The sprite can rotate independently of the object.</summary>
public sealed class ShotRenderer : Renderer
{
    /// <summary>Initial size of a growing bullet, as a fraction of its full size.</summary>
    private const float InitialSize = 0.4f;

    /// <summary>Distances from the muzzle, in units, between which a bullet fades to <see cref="FarOpacity"/>.</summary>
    private const float FadeStart = 2f, SuperFadeStart = 1f, FadeEnd = 5f;

    private const float FarOpacity = 0.5f, SuperFarOpacity = 0.22f;

    /// <summary>Opacity of a golden bullet at the muzzle. It is below 1 because a super power covers much of the screen with bullets.</summary>
    private const float SuperOpacity = 0.75f;

    /// <summary>Size of slim and of other bullets during a super power, as a multiple of their normal size.</summary>
    private static readonly Vector2 SuperSlimSize = new(1.4f, 1.1f), SuperSize = new(1.06f);

    /// <summary>Tint of a bullet that has faded to <see cref="FarOpacity"/>. Without it, white cores would look grey on a dark sky.</summary>
    private static readonly Color FaintTint = new(0.45f, 0.84f, 1f);

    private static readonly Material Golden = new() { Shader = "golden" };

    /// <summary>Distances from the ship's centre line, in units, between which the bullets of a volley fade to <see cref="OuterOpacity"/>.</summary>
    private const float SideFadeStart = 0.2f, SideFadeEnd = 0.42f;

    private const float OuterOpacity = 0.6f;

    /// <summary>Bullet levels, as fractions of the maximum, between which the fading sets in. Volleys are narrow below.</summary>
    private const float FirstCrowdedLevel = 0.35f, FullyCrowdedLevel = 0.7f;

    private float heading, startTime, volleyOpacity = 1f;
    private Vector2? muzzle;

    /// <summary>True if the bullet is golden, because the ship had a super power when it fired the bullet.</summary>
    private bool isSuper;

    public required Sprite Sprite { get; init; }
    public float Scale { get; init; } = 1f;
    public Color Color { get; init; } = Color.White;

    /// <summary>Rotation speed of the sprite in degrees per second.</summary>
    public float Spin { get; init; }

    /// <summary>Seconds that a new bullet takes to reach its full size. Keeps rings of bullets from covering the boss that fires them.</summary>
    public float GrowSeconds { get; init; }

    /// <summary>True if the bullet gradually fades as it flies, so that enemy bullets stand out.</summary>
    public bool FadesWithDistance { get; init; }

    /// <summary>
    /// True for the bullets of the player's ship. The outer ones of a strong ship's volleys are fainter, so that they do not merge.
    /// During a super power, all are larger and golden.
    /// </summary>
    public bool IsFromShip { get; init; }

    /// <summary>Body whose flight direction the sprite follows. Null to use the object's rotation.</summary>
    public Body? Follows { get; init; }

    protected override void OnEnabled()
    {
        (startTime, muzzle) = (Time.Now, null);
        // Bullets with a material of their own, such as those that fade in, keep it.
        isSuper = IsFromShip && Material == Material.Default && SuperPowerLook.IsRunning;
    }

    protected override void Draw(DrawList list)
    {
        var (world, area) = GetPlacement();
        if (!FadesWithDistance)
        {
            list.Sprite(Sprite, Material, world, area, Color);
            return;
        }
        var opacity = GetOpacity();
        if (isSuper)
        {
            list.Sprite(Sprite, Golden, world, area, Color.White.WithAlpha(opacity));
            return;
        }
        var tint = Color.Lerp(Color.White, FaintTint, MathF.Min(1f, (1f - opacity) / (1f - FarOpacity)));
        list.Sprite(Sprite, Material, world, area, Color * tint.WithAlpha(opacity));
    }

    /// <summary>Returns the area that the sprite covers, and the matrix that transforms the area to the scene.</summary>
    private (Matrix3x2 World, Rect Area) GetPlacement()
    {
        var size = Sprite.Size * Scale;
        if (isSuper) size *= Sprite.Size.X < 0.5f * Sprite.Size.Y ? SuperSlimSize : SuperSize;
        var age = Time.Now - startTime;
        if (age < GrowSeconds) size *= float.Lerp(InitialSize, 1f, age / GrowSeconds);
        var min = -Sprite.Pivot * size;
        var area = new Rect(min, min + size);
        if (Spin == 0f && Follows is null) return (Transform.World, area);
        if (Follows is { } body && body.Velocity is var velocity && velocity != Vector2.Zero) heading = MathF.Atan2(-velocity.X, velocity.Y);
        var (sin, cos) = MathF.SinCos(heading + Time.Now * Spin * (MathF.PI / 180f));
        var (at, scale) = (Transform.Position, Transform.WorldScale.X);
        return (new Matrix3x2(cos * scale, sin * scale, -sin * scale, cos * scale, at.X, at.Y), area);
    }

    private float GetOpacity()
    {
        // Set here, because a pooled bullet is still at its old position in OnEnabled.
        if (muzzle is null)
        {
            muzzle = Transform.Position;
            volleyOpacity = IsFromShip && !isSuper ? GetVolleyOpacity(muzzle.Value) : 1f;
        }
        var flown = Vector2.Distance(muzzle.Value, Transform.Position);
        return isSuper ? SuperOpacity * Fade(flown, SuperFadeStart, FadeEnd, SuperFarOpacity / SuperOpacity)
            : volleyOpacity * Fade(flown, FadeStart, FadeEnd, FarOpacity);
    }

    private static float GetVolleyOpacity(Vector2 muzzle)
    {
        if (PlayerShipSingleton.GetShipObject(0) is not { } ship) return 1f;
        var level = ship.Require<ObjectAttribute>().ListAttribute.GetFillValueNormalized(AttributeId.BulletLevel);
        var outer = Fade(level, FirstCrowdedLevel, FullyCrowdedLevel, OuterOpacity);
        return Fade(MathF.Abs(muzzle.X - ship.Transform.Position.X), SideFadeStart, SideFadeEnd, outer);
    }

    /// <summary>Returns 1 up to <paramref name="start"/>, and <paramref name="opacity"/> from <paramref name="end"/> on.</summary>
    private static float Fade(float value, float start, float end, float opacity) =>
        float.Lerp(1f, opacity, Math.Clamp((value - start) / (end - start), 0f, 1f));
}
