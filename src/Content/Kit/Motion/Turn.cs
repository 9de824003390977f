namespace Vantoria.Content;

/// <summary>Turns without end, also while the game stands still.</summary>
internal sealed class Turn : Component
{
    public float degreesPerSecond = 20f;

    protected override void OnUpdate() => Transform.LocalRotation += degreesPerSecond * Time.UnscaledDelta;
}
