namespace Vantoria.Content;

/// <summary>Makes an element float up and down.</summary>
internal sealed class Hover : Component
{
    private float restY;

    public float Amplitude { get; init; } = 12f;
    public float Speed { get; init; } = 1.8f;

    /// <summary>Phase in radians. Give neighbours different phases, so that they move out of sync.</summary>
    public float Phase { get; init; }

    protected override void OnWake() => restY = Object.Rect!.AnchoredPosition.Y;

    protected override void OnUpdate() => Object.Rect!.AnchoredPosition = Object.Rect.AnchoredPosition with
    {
        Y = restY + Amplitude * MathF.Sin(Time.UnscaledNow * Speed + Phase),
    };
}
