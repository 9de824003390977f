using Vantoria.Content.Effects;

namespace Vantoria.Content.Bullets;

/// <summary>Shows the blast radius of an enemy bullet just before it explodes.</summary>
internal sealed class BlastWarning : Renderer
{
    private const float Seconds = 0.8f;

    /// <summary>Radius of the brightest ring in the sprite, as a fraction of half the sprite's width.</summary>
    private const float RingRadius = 0.94f;

    private static readonly Sprite Ring = Art.Sprite("fx/shockwave");

    public BlastWarning() => Order = BattleOrder.Warning;

    public required BulletExplosion bullet;
    public required Color color;

    protected override void Draw(DrawList list)
    {
        var fraction = 1f - bullet.SecondsLeft / Seconds;
        if (fraction <= 0f) return;
        var halfSize = new Vector2(bullet.explosionRadius / RingRadius);
        list.Sprite(Ring, Material, Transform.World, new Rect(-halfSize, halfSize), color.WithAlpha(0.6f * MathF.Min(1f, 2f * fraction)));
    }
}
