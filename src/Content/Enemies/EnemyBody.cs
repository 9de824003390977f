using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>
/// What every enemy is made of: stats, something to hit, a picture that answers to hits, and a bar of hit points.
/// Each enemy adds to <see cref="Object"/> who it is and how it moves, fights and dies.
/// </summary>
public sealed class EnemyBody
{
    /// <summary>What is larger must not blind when it is hit, and takes more than a pop to die.</summary>
    private const float LargeWidth = 2f;

    /// <param name="damageable">For those who take hits in a way of their own.</param>
    public EnemyBody(ObjectAttribute stats, string picture, float scale = 0.8f, string tag = TagLibrary.Monster, ObjectDamageable? damageable = null)
    {
        var sprite = Art.Sprite(picture);
        Size = sprite.Size * scale;
        Stats = stats;
        Damageable = damageable ?? new ObjectDamageable { objectAttribute = stats };
        Collider = new CircleCollider { Radius = MathF.Min(Size.X, Size.Y) * 0.44f };
        var flash = new HitFlash { Strength = IsLarge ? 0.3f : 0.5f };
        Picture = new SceneObject("picture") { new SpriteRenderer { Sprite = sprite, Order = BattleOrder.Enemy }, flash };
        Picture.Transform.LocalScale = new Vector2(scale);
        Bar = new HealthBar { damageable = Damageable, size = new Vector2(Size.X * 0.5f, 0.045f), onlyWhenHurt = true, onlyUnderFire = true };
        Object = new SceneObject(stats.id, LayerLibrary.Enemy, tag)
        {
            stats, Damageable, Collider,
            new HitReaction { damageable = Damageable, flash = flash, body = Picture.Transform, give = 0.06f },
            Picture,
            new SceneObject("bar") { Bar }.Placed(0f, Size.Y * 0.5f + 0.16f),
        };
    }

    public SceneObject Object { get; }
    public ObjectAttribute Stats { get; }
    public ObjectDamageable Damageable { get; }
    public CircleCollider Collider { get; }

    /// <summary>Moves, turns and grows without its collider.</summary>
    public SceneObject Picture { get; }

    public HealthBar Bar { get; }

    /// <summary>Of the picture, in units.</summary>
    public Vector2 Size { get; }

    /// <summary>What it dies with.</summary>
    public Explosion Death => IsLarge ? Explosions.Medium : Explosions.Small;

    private bool IsLarge => Size.X > LargeWidth;
}
