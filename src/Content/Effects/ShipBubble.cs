namespace Vantoria.Content.Effects;

/// <summary>The bubble around a protected ship. It bursts when it is deactivated.</summary>
public static class ShipBubble
{
    /// <summary>Builds a transparent bubble that shows that a ship or boss is protected. Returns the emitter of its sparkles.</summary>
    public static ParticleEmitter Build(Glow glow, Color? tint = null, float scale = 1f)
    {
        var sparkle = new ParticleEmitter
        {
            Sprites = [Art.Sprite("fx/sparkle")],
            Material = Material.Additive,
            Order = BattleOrder.Effect,
            Loop = true,
            UsesWorldSpace = false,
            Rate = 14f,
            Radius = 1f,
            Life = (0.3f, 0.6f),
            Speed = 0f,
            Size = (0.15f, 0.4f),
            SizeOverLife = new Curve(0f, 1f, 0f),
            Color = glow.Fading,
        };
        _ = new SceneObject("bubble")
        {
            sparkle,
            new BurstOnDisable { size = 2f * scale },
            new LifetimeSounds { loop = BattleSounds.ShieldLoop },
            new TweenScale { scaleFrom = new Vector2(0.3f * scale), scaleTo = new Vector2(scale), scaleDuration = 0.25f },
            new SceneObject("picture")
            {
                new SpriteRenderer { Sprite = Art.Sprite("fx/shield_player"), Color = tint ?? Color.White, Order = BattleOrder.Player + 2 },
                new Pulse(),
            },
        };
        return sparkle;
    }
}

/// <summary>Plays a burst effect when a shield is deactivated.</summary>
internal sealed class BurstOnDisable : Component
{
    public required float size;

    protected override void OnDisabled()
    {
        if (!LifetimeSounds.HasEnded(Object)) return;
        SpecialEffects.BubbleBursts.PlayAt(Transform.Position, size);
        BattleSounds.ShieldDown.PlayIfNotInFrame(Transform.Position);
    }
}
