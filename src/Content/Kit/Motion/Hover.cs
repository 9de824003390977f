namespace Vantoria.Content;

/// <summary>Floats up and down, as what waits in space does.</summary>
internal sealed class Hover : Component
{
    private float rest;

    public float Way { get; init; } = 12f;
    public float Pace { get; init; } = 1.8f;

    /// <summary>Lets neighbours float one after another.</summary>
    public float Phase { get; init; }

    protected override void OnWake() => rest = Object.Rect!.AnchoredPosition.Y;

    protected override void OnUpdate() => Object.Rect!.AnchoredPosition = Object.Rect.AnchoredPosition with
    {
        Y = rest + Way * MathF.Sin(Time.UnscaledNow * Pace + Phase),
    };
}
