using Vantoria.Content.Effects;

namespace Vantoria.Content.Bullets;

/// <summary>Shows how far a hostile shot will burst, just before it does.</summary>
internal sealed class BlastWarning : Renderer
{
    private const float Seconds = 0.8f;

    /// <summary>Of the picture's half width, where its ring is brightest.</summary>
    private const float RingAt = 0.94f;

    private static readonly Sprite Ring = Art.Sprite("fx/shockwave");

    public BlastWarning() => Order = BattleOrder.Warning;

    public required BulletExplosion bullet;
    public required Color color;

    protected override void Draw(DrawList list)
    {
        var part = 1f - bullet.SecondsLeft / Seconds;
        if (part <= 0f) return;
        var reach = new Vector2(bullet.explosionRadius / RingAt);
        list.Sprite(Ring, Material, Transform.World, new Rect(-reach, reach), color.WithAlpha(0.6f * MathF.Min(1f, 2f * part)));
    }
}
