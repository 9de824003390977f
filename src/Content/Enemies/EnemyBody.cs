using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>The parts that all enemies share. Each enemy adds its own components to <see cref="Object"/>.</summary>
public sealed class EnemyBody
{
    /// <summary>Area in square units above which an enemy flashes less when hit and has a larger explosion. Bats are wide, but not large.</summary>
    private const float LargeArea = 1.3f;

    /// <param name="damageable">Custom component that handles hits. Null for the default.</param>
    public EnemyBody(ObjectAttribute stats, string picture, float scale = 0.8f, string tag = TagLibrary.Monster, ObjectDamageable? damageable = null)
    {
        var sprite = Art.Sprite(picture);
        Size = sprite.Size * scale;
        Stats = stats;
        Damageable = damageable ?? new ObjectDamageable { objectAttribute = stats };
        Collider = new CircleCollider { Radius = MathF.Min(Size.X, Size.Y) * 0.44f };
        var flash = new HitFlash { Strength = 0.38f, OnlyBrightens = IsLarge };
        Picture = new SceneObject("picture") { new SpriteRenderer { Sprite = sprite, Order = BattleOrder.Enemy }, flash };
        Picture.Transform.LocalScale = new Vector2(scale);
        Shadow = new EnemyShadow { picture = Picture.Require<SpriteRenderer>(), Order = BattleOrder.Enemy };
        Bar = new HealthBar { damageable = Damageable, size = new Vector2(Size.X * 0.5f, 0.045f), onlyWhenHurt = true, onlyUnderFire = true };
        Object = new SceneObject(stats.id, LayerLibrary.Enemy, tag)
        {
            stats, Damageable, Collider, Shadow,
            new HitReaction { damageable = Damageable, flash = flash, body = Picture.Transform, maxOffset = 0.06f },
            Picture,
            new SceneObject("bar") { Bar }.Placed(0f, Size.Y * 0.5f + 0.16f),
        };
    }

    public SceneObject Object { get; }
    public ObjectAttribute Stats { get; }
    public ObjectDamageable Damageable { get; }
    public CircleCollider Collider { get; }

    /// <summary>Scene object with the sprite. It can be moved, rotated and scaled without affecting the collider.</summary>
    public SceneObject Picture { get; }

    public EnemyShadow Shadow { get; }
    public HealthBar Bar { get; }

    /// <summary>Size of the sprite in units.</summary>
    public Vector2 Size { get; }

    /// <summary>Explosion that plays when the enemy dies.</summary>
    public Explosion Death => EnemyExplosions.ForWidth(Size.X, IsLarge);

    private bool IsLarge => Size.X * Size.Y > LargeArea;
}

/// <summary>Darkens everything close behind an enemy, so that it stands out from a crowd.</summary>
public sealed class EnemyShadow : Renderer
{
    /// <summary>Number of copies of the sprite that form the shadow. Each is larger than the last, so that the edge is soft.</summary>
    private const int Copies = 2;

    /// <summary>Distance in units by which each copy extends beyond the last.</summary>
    private const float Step = 0.05f;

    /// <summary>Distance in units by which the shadow lies below the enemy.</summary>
    private const float Drop = 0.03f;

    private static readonly Color Tint = new(0f, 0f, 0f, 0.32f);

    public required SpriteRenderer picture;

    protected override void Draw(DrawList list)
    {
        if (picture.Sprite is not { } sprite || picture.Alpha <= 0f) return;
        // The enemy's own sprite in black: it shares a draw call with the enemies, whose order and material are the same.
        var tint = Tint.WithAlpha(Tint.A * picture.Alpha);
        for (var i = Copies; i > 0; i--)
        {
            var margin = new Vector2(i * Step);
            var min = -sprite.Pivot * sprite.Size - margin - new Vector2(0f, Drop);
            var max = min + sprite.Size + 2f * margin;
            if (picture.FlipX) (min.X, max.X) = (-min.X, -max.X);
            list.Sprite(sprite, Material, picture.Transform.World, new Rect(min, max), tint);
        }
    }
}
