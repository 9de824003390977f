using Vantoria.Content.Effects;
using Vantoria.Content.UI;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Enemies;

/// <summary>Effects for enemies that appear or land, and for rocks that break.</summary>
internal static class EnemyEffects
{
    private static readonly Material Shadow = BossShadow.Material(Color.Hex("#a99ad8"), rimWidth: 4f);

    [Template("Effect/enemy flash")]
    public static readonly Template<ParticleEmitter> Flash = Effect("enemy flash", () =>
    [
        // Whole formations appear at once, so each flash is small and translucent.
        Light(Glow.Violet with { Core = Color.Hex("#c8acff80") }, 1.15f, 0.25f, "fx/flash"),
        Ring(Glow.Violet.Faint, 1.3f, 0.35f),
        Sparks(Glow.Violet, 6, 0.3f, 5f, 0.35f),
    ]);

    [Template("Effect/enemy glimmer")]
    public static readonly Template<ParticleEmitter> Glimmer = Effect("enemy glimmer", () => [Light(Glow.Violet, 1.5f, 0.3f)]);

    /// <summary>Marks the position where a leaping enemy will land, for the duration of the leap.</summary>
    [Template("Effect/enemy landing")]
    public static readonly Template<ParticleEmitter> Landing = Effect("enemy landing", () => [Target(1.5f, Glow.Red.Middle)]);

    [Template("Effect/rubble")]
    public static readonly Template<ParticleEmitter> RubbleEffect = Effect("rubble", () =>
    [
        Smoke(5, 1.5f),
        Light(Glow.Amber, 1.8f, 0.14f),
        new ParticleEmitter
        {
            Sprites = Art.Sprites("enemy/rock_piece_", 3), Bursts = [new Burst(0f, 7)], Duration = 0.05f, Life = (0.5f, 1f), Speed = (1.5f, 5f),
            Drag = 1.5f, Gravity = new(0f, -3f), Size = (0.2f, 0.45f), Angle = (0f, 360f), Spin = (-400f, 400f),
            Color = new Gradient(Color.White, Color.White, Color.White, Color.Clear),
        },
    ]);

    public static readonly Explosion Rubble = new(RubbleEffect, BattleSounds.SmallExplosion, 1.5f, 0.04f, 0.18f);

    /// <summary>Returns an effect that shows an enemy's shrinking shadow where the enemy is about to appear.</summary>
    /// <param name="scale">Scale of the enemy's sprite.</param>
    public static Template<ParticleEmitter> MarkFor(string enemy, float scale) => Effect("enemy mark", () =>
    {
        var sprite = Art.Sprite(Costumes.GetPicture(enemy));
        var dark = Color.Hex("#140a24");
        return
        [
            new ParticleEmitter
            {
                Sprites = [sprite], Material = Shadow, Bursts = [new Burst(0f, 1)], Duration = 0.05f, Life = 1.1f, Speed = 0f,
                Size = scale * MathF.Max(sprite.Size.X, sprite.Size.Y), SizeOverLife = new Curve(1.7f, 1.2f, 1f),
                Color = new Gradient(dark.WithAlpha(0f), dark.WithAlpha(0.6f), dark.WithAlpha(0.8f), dark.WithAlpha(0.8f)),
            },
        ];
    });

    private static ParticleEmitter Target(float seconds, Color color) => new()
    {
        Sprites = [Art.Sprite("fx/target")], Bursts = [new Burst(0f, 1)], Duration = 0.05f, Life = seconds, Speed = 0f, Size = 1.3f, Spin = 90f,
        SizeOverLife = new Curve(1.4f, 1f, 1.1f, 0.9f),
        Color = new Gradient(color.WithAlpha(0f), color, color, color),
    };
}
