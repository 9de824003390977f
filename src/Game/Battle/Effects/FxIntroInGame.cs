using System.Collections;

namespace Vantoria.Battle;

/// <summary>Lines of light race along both edges while a battle opens.</summary>
public sealed class FxIntroInGame : Component
{
    private const float FromEdge = 0.4f, Below = 80f;

    public required ParticleEmitter lineLeft;
    public required ParticleEmitter lineRight;

    /// <summary>Whatever else races by, until the ship is there.</summary>
    public required ParticleEmitter noise;

    public float stopAfterSeconds = 3.5f;

    /// <summary>How far below the middle the lines begin; they are long.</summary>
    public float linesBelow = Below;

    protected override void OnStart()
    {
        var screen = ScreenInWorld.Instance;
        lineLeft.Transform.Position = screen.MiddleLeft + new Vector2(FromEdge, -linesBelow);
        lineRight.Transform.Position = screen.MiddleRight + new Vector2(-FromEdge, -linesBelow);
        StartRoutine(StopLater());
    }

    private IEnumerator StopLater()
    {
        yield return new WaitSeconds(stopAfterSeconds);
        noise.Stop();
    }
}
