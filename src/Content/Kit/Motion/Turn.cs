namespace Vantoria.Content;

/// <summary>Rotates an object continuously, even while the game is paused.</summary>
internal sealed class Turn : Component
{
    public float degreesPerSecond = 20f;

    protected override void OnUpdate() => Transform.LocalRotation += degreesPerSecond * Time.UnscaledDelta;
}
