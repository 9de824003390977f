using Vantoria.Content.Effects;

namespace Vantoria.Content;

/// <summary>Streaks of light that fall past a flying ship.</summary>
internal static class SpeedLines
{
    public const float AboveScreen = 8f;

    /// <summary>Builds streaks that become brighter and more numerous when the background scrolls faster.</summary>
    public static SceneObject BuildFor(MeshBackground space)
    {
        var lines = Build(8f, 9f, 0.2f);
        (lines.Loop, lines.Order, lines.Speed, lines.Size) = (true, -25, (14f, 22f), (0.8f, 2f));
        lines.Object.Add(new MatchScrollSpeed { space = space, lines = lines });
        lines.Object.At = new Vector2(0f, AboveScreen);
        return lines.Object;
    }

    public static ParticleEmitter Build(float width, float rate, float alpha)
    {
        var lines = new ParticleEmitter
        {
            Sprites = [Art.Sprite("fx/speed_line")],
            Material = Material.Additive,
            Order = BattleOrder.Smoke,
            Duration = 2.8f,
            Rate = rate,
            SpawnArea = new Vector2(width, 0.1f),
            Direction = 180f,
            Spread = 0f,
            Speed = (16f, 26f),
            Life = 1f,
            Size = (1.2f, 2.6f),
            Tint = new Color(0.6f, 0.8f, 1f, alpha),
        };
        _ = new SceneObject("speed lines") { lines };
        return lines;
    }

    private sealed class MatchScrollSpeed : Component
    {
        private const float MaxAlpha = 0.7f;

        private float usualRate, usualAlpha;

        public required MeshBackground space;
        public required ParticleEmitter lines;

        protected override void OnWake() => (usualRate, usualAlpha) = (lines.Rate, lines.Tint.A);

        protected override void OnUpdate()
        {
            var speedFactor = MathF.Max(space.multiScrollSpeedY - 1f, 0f);
            (lines.Rate, lines.Tint) = (usualRate * speedFactor, lines.Tint.WithAlpha(MathF.Min(usualAlpha * MathF.Sqrt(speedFactor), MaxAlpha)));
        }
    }
}
