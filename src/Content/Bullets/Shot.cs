using Vantoria.Content.Effects;

namespace Vantoria.Content.Bullets;

/// <summary>
/// Who fires: decides whom shots and guns meet, how they are seen, and how fast things happen. Hostile shots are slow enough to be dodged.
/// </summary>
public sealed record Side(int BulletLayer, int TargetMask, int Order, Glow Glow)
{
    public static readonly Side Player = new(LayerLibrary.PlayerBullet, LayerLibrary.EnemyMask, BattleOrder.PlayerShot, Glow.Cyan)
    {
        Shine = Color.White.WithAlpha(0.8f),
    };

    public static readonly Side Enemy = new(LayerLibrary.EnemyBullet, LayerLibrary.PlayerMask, BattleOrder.EnemyShot, Glow.Red)
    {
        Pace = 0.35f,
        Heading = 180f,
        MuzzleDistance = 0.5f,
        SteeringSeconds = 2f,
        Shine = new Color(2f, 1.15f, 1f),
        Light = Material.Default,
    };

    /// <summary>
    /// Multiplies the pictures of its shots. What is brighter than white gets a halo in its own colour: that is danger. Its blue stays low, since
    /// who sees red weakly takes bluish light for the ship's own.
    /// </summary>
    public Color Shine { get; init; } = Color.White;

    /// <summary>How its beams and trails are drawn. Hostile light covers what is behind it: added to a blue sky, red would be pink.</summary>
    public Material Light { get; init; } = Material.Additive;

    public bool IsPlayer => this == Player;

    /// <summary>Of everything that takes time, beside the ships' shots.</summary>
    public float Pace { get; init; } = 1f;

    /// <summary>Where its guns point, in degrees from straight up.</summary>
    public float Heading { get; init; }

    /// <summary>Units from the middle of a craft to where its shots flare up.</summary>
    public float MuzzleDistance { get; init; } = 0.95f;

    /// <summary>Its homing shots fly straight on after so long.</summary>
    public float SteeringSeconds { get; init; } = float.PositiveInfinity;

    /// <summary>So many seconds of a fast shot's flight.</summary>
    public float Seconds(float seconds) => seconds / Pace;

    /// <summary>So much a second for a fast shot.</summary>
    public float PerSecond(float rate) => rate * Pace;
}

/// <summary>How a shot looks, how large it is for what it hits, and what it leaves there.</summary>
public sealed record ShotLook(string Art, Template<ParticleEmitter> Hit)
{
    public float Radius { get; init; } = 0.1f;
    public float Scale { get; init; } = 1f;

    /// <summary>Degrees a second.</summary>
    public float Spin { get; init; }

    /// <summary>For shots that do not turn themselves to where they fly.</summary>
    public bool FacesVelocity { get; init; }

    /// <summary>Width of the ribbon of light behind it; 0 for none.</summary>
    public float Trail { get; init; }

    public Glow Glow { get; init; } = Glow.Cyan;

    /// <summary>Multiplies the picture.</summary>
    public Color Tint { get; init; } = Color.White;

    public Material Material { get; init; } = Material.Default;
}

/// <summary>Makes the templates of shots.</summary>
public static class Shot
{
    public static Template<Bullet> Of(Side side, ShotLook look, Func<Body, Side, BulletNormal> flight) => new(() =>
    {
        var body = new Body();
        var bullet = flight(body, side);
        bullet.destroyVfxTemplate = look.Hit;
        if (bullet is TargetSeekingBullet seeking) seeking.homingUntil = side.SteeringSeconds;
        var shot = new SceneObject(look.Art, side.BulletLayer)
        {
            body,
            new CircleCollider { Radius = look.Radius },
            bullet,
            new ShotPicture
            {
                Sprite = Art.Sprite($"bullet/{look.Art}"),
                Scale = look.Scale,
                Color = look.Tint * side.Shine,
                Material = look.Material,
                Spin = look.Spin,
                Follows = look.FacesVelocity ? body : null,
                Order = side.Order,
            },
        };
        if (bullet is BulletExplosion explosive && !side.IsPlayer) shot.Add(new BlastWarning { bullet = explosive, color = side.Glow.Middle });
        if (bullet is NestedBullet nested) shot.Add(nested.gun.Object);
        if (look.Trail <= 0f) return shot;
        shot.Add(new Trail
        {
            Width = look.Trail, Seconds = side.Seconds(0.16f), Color = look.Glow.Soft, Material = side.Light, Order = side.Order - 1,
        });
        return shot;
    });
}
