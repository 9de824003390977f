using System.Collections;

namespace Vantoria.Battle;

/// <summary>Shows lines of light that race along the left and right edges of the screen while a battle opens.</summary>
public sealed class FxIntroInGame : Component
{
    private const float EdgeMargin = 0.4f, LinesBelow = 80f;

    /// <summary>Lines of light. They start far below the screen, so they must be fast.</summary>
    public required ParticleEmitter lineLeft;

    public required ParticleEmitter lineRight;

    /// <summary>Speed lines that stop after <see cref="stopAfterSeconds"/>.</summary>
    public required ParticleEmitter noise;

    public float stopAfterSeconds = 3.5f;

    protected override void OnStart()
    {
        var screen = ScreenInWorld.Instance;
        lineLeft.Transform.Position = screen.MiddleLeft + new Vector2(EdgeMargin, -LinesBelow);
        lineRight.Transform.Position = screen.MiddleRight + new Vector2(-EdgeMargin, -LinesBelow);
        StartRoutine(StopLater());
    }

    private IEnumerator StopLater()
    {
        yield return new WaitSeconds(stopAfterSeconds);
        noise.Stop();
    }
}
