using Vantoria.Content.Effects;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Enemies;

/// <summary>Effects for enemies that appear or land, and for rocks that break.</summary>
internal static class EnemyEffects
{
    [Template("Effect/enemy flash")]
    public static readonly Template<ParticleEmitter> Flash = Effect("enemy flash", () =>
    [
        // A puff that hides the enemy until it is there.
        Cloud(5, 0.75f, 0.36f, "#c8acff"),
        Spikes(6, 0.34f, 6f, 0.35f, Glow.Violet.Middle),
    ]);

    [Template("Effect/enemy glimmer")]
    public static readonly Template<ParticleEmitter> Glimmer = Effect("enemy glimmer", () => [Cloud(5, 0.55f, 0.32f, "#c8acff")]);

    /// <summary>Marks the position where a leaping enemy will land, for the duration of the leap.</summary>
    [Template("Effect/enemy landing")]
    public static readonly Template<ParticleEmitter> Landing = Effect("enemy landing", () => [Target(1.5f, Glow.Red.Middle)]);

    [Template("Effect/rubble")]
    public static readonly Template<ParticleEmitter> RubbleEffect = Effect("rubble", () =>
    [
        Cloud(4, 0.6f, 0.3f, "#c8b4a0"),
        new ParticleEmitter
        {
            Sprites = Art.Sprites("enemy/rock_piece_", 3), Bursts = [new Burst(0f, 7)], Duration = 0.05f, Life = (0.5f, 1f), Speed = (1.5f, 5f),
            Drag = 1.5f, Gravity = new(0f, -3f), Size = (0.2f, 0.45f), Angle = (0f, 360f), Spin = (-400f, 400f),
            Color = new Gradient(Color.White, Color.White, Color.White, Color.Clear),
        },
    ]);

    public static readonly Explosion Rubble = new(RubbleEffect, BattleSounds.SmallExplosion, 2f, 0.04f);

    /// <summary>Returns an effect that shows an enemy approaching from far away, in the haze of the chapter's sky.</summary>
    /// <param name="scale">Scale of the enemy's sprite.</param>
    public static Template<ParticleEmitter> MarkFor(string enemy, float scale) => Effect("enemy mark", () =>
    {
        var sprite = Art.Sprite(Costumes.GetPicture(enemy));
        var haze = new Material { Shader = "flash" };
        haze.Set("_FlashColor", Costumes.CurrentHaze);
        haze.Set("_FlashAmount", 0.62f);
        return
        [
            new ParticleEmitter
            {
                Sprites = [sprite], Material = haze, Bursts = [new Burst(0f, 1)], Duration = 0.05f, Life = 1.35f, Speed = 0f,
                UsesWorldSpace = false, Size = scale * MathF.Max(sprite.Size.X, sprite.Size.Y), SizeOverLife = new Curve(0.6f, 0.85f, 1f),
                Color = new Gradient(Color.Clear, Color.White.WithAlpha(0.8f), Color.White, Color.White, Color.White, Color.Clear),
            }.DrawnAt(BattleOrder.Enemy - 1),
        ];
    });

    /// <summary>Returns an emitter of a cloud that disperses quickly.</summary>
    private static ParticleEmitter Cloud(int count, float size, float seconds, string color)
    {
        var puffs = Puffs(count, size, seconds);
        (puffs.Speed, puffs.Radius, puffs.Color) = ((0.5f, 4f * size), 0.2f * size, new Gradient(Color.Hex(color), Flame.Soot));
        return puffs;
    }

    private static ParticleEmitter Target(float seconds, Color color) => new()
    {
        Sprites = [Art.Sprite("fx/target")], Bursts = [new Burst(0f, 1)], Duration = 0.05f, Life = seconds, Speed = 0f, Size = 1.3f, Spin = 90f,
        UsesWorldSpace = false, SizeOverLife = new Curve(1.4f, 1f, 1.1f, 0.9f),
        Color = new Gradient(color.WithAlpha(0f), color, color, color),
    };
}
