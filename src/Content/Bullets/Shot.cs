using Vantoria.Content.Effects;

namespace Vantoria.Content.Bullets;

/// <summary>The side that fires: the player or the enemies.</summary>
public sealed record Side(int BulletLayer, int TargetMask, int Order, Glow Glow)
{
    public static readonly Side Player = new(LayerLibrary.PlayerBullet, LayerLibrary.EnemyMask, BattleOrder.PlayerShot, Glow.Cyan)
    {
        SpriteTint = Color.White.WithAlpha(0.8f),
    };

    public static readonly Side Enemy = new(LayerLibrary.EnemyBullet, LayerLibrary.PlayerMask, BattleOrder.EnemyShot, Glow.Red)
    {
        Pace = 0.35f,
        Heading = 180f,
        MuzzleDistance = 0.5f,
        // Keep blue at 1 or below. With a blue halo, colour-blind players would mistake these bullets for their own.
        SpriteTint = new Color(1.7f, 1.15f, 1f),
        LightMaterial = Material.Default,
    };

    /// <summary>Tint of the bullets' sprites. Values above 1 add a halo.</summary>
    public Color SpriteTint { get; init; } = Color.White;

    /// <summary>Material of beams and trails. Not additive for enemies, because additive red looks pink on a blue sky.</summary>
    public Material LightMaterial { get; init; } = Material.Additive;

    public bool IsPlayer => this == Player;

    /// <summary>Multiplier for bullet speed and fire rate. Less than 1 for enemies.</summary>
    public float Pace { get; init; } = 1f;

    /// <summary>Direction in which the guns point, in degrees: 0 is up, 180 is down.</summary>
    public float Heading { get; init; }

    /// <summary>Distance in units from the centre of a ship or an enemy to its muzzle flash.</summary>
    public float MuzzleDistance { get; init; } = 0.95f;

    /// <summary>Converts a duration chosen for the player's bullets to the <see cref="Pace"/> of this side, the player or the enemies.</summary>
    public float Seconds(float seconds) => seconds / Pace;

    /// <summary>Converts a speed or rate chosen for the player's bullets to the <see cref="Pace"/> of this side, the player or the enemies.</summary>
    public float PerSecond(float rate) => rate * Pace;
}

/// <summary>Appearance, hitbox and hit effect of a bullet.</summary>
public sealed record ShotLook(string Art, Template<ParticleEmitter> Hit)
{
    public float Radius { get; init; } = 0.1f;
    public float Scale { get; init; } = 1f;

    /// <summary>Rotation speed of the sprite in degrees per second.</summary>
    public float Spin { get; init; }

    /// <summary>True to point the sprite in the flight direction, for bullets that do not rotate themselves.</summary>
    public bool FacesVelocity { get; init; }

    /// <summary>Width of the trail of light behind the bullet. 0 for no trail.</summary>
    public float Trail { get; init; }

    /// <summary>Light of the trail behind a player's bullet. Enemy bullets use <see cref="Side.Glow"/>.</summary>
    public Glow Glow { get; init; } = Glow.Cyan;

    /// <summary>Tint of the sprite. It is multiplied by <see cref="Side.SpriteTint"/>.</summary>
    public Color Tint { get; init; } = Color.White;

    public Material Material { get; init; } = Material.Default;

    /// <summary>True for the bullets of drones, which fly beside the ship and are faint already.</summary>
    public bool IsFromDrone { get; init; }
}

/// <summary>Builds bullet templates.</summary>
public static class Shot
{
    public static Template<Bullet> Of(Side side, ShotLook look, Func<Body, Side, BulletNormal> flight) => new(() =>
    {
        var body = new Body();
        var sprite = Art.Sprite($"bullet/{look.Art}");
        var bullet = flight(body, side);
        bullet.destroyVfxTemplate = look.Hit;
        var shot = new SceneObject(look.Art, side.BulletLayer)
        {
            body,
            new CircleCollider { Radius = look.Radius },
            bullet,
            new ShotRenderer
            {
                Sprite = sprite,
                Scale = look.Scale,
                Color = look.Tint * side.SpriteTint,
                Material = look.Material,
                Spin = look.Spin,
                Follows = look.FacesVelocity ? body : null,
                Order = side.IsPlayer ? side.Order : side.Order + GetOrderBySize(sprite.Size.X * look.Scale),
                GrowSeconds = side.IsPlayer ? 0f : 0.35f,
                FadesWithDistance = side.IsPlayer,
                IsFromShip = side.IsPlayer && !look.IsFromDrone,
            },
        };
        if (bullet is BulletExplosion explosive && !side.IsPlayer) shot.Add(new BlastWarning { bullet = explosive, color = side.Glow.Middle });
        if (bullet is NestedBullet nested) shot.Add(nested.gun.Object);
        if (look.Trail <= 0f) return shot;
        shot.Add(new Trail
        {
            Width = look.Trail, Seconds = side.IsPlayer ? 0.28f : 0.56f, Color = (side.IsPlayer ? look.Glow.Faint : side.Glow).Soft,
            Material = side.LightMaterial, Order = side.Order - 1,
        });
        return shot;
    });

    private static int GetOrderBySize(float width) => width switch { < 0.56f => 2, < 0.72f => 1, _ => 0 };
}
