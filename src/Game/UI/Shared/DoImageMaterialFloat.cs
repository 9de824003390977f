namespace Vantoria.UI;

/// <summary>Animates one parameter of an image's material, for example to make the image glint or pulse.</summary>
public sealed class DoImageMaterialFloat : Component
{
    private Sequence? currentTween;

    public required Image image;
    public required string materialProperty;
    public float startValue;
    public float endValue = 1f;
    public float duration = 1f;

    /// <summary>Number of times that the animation plays. -1 repeats it forever, 0 disables it.</summary>
    public int loopCount = -1;

    public LoopKind loopType = LoopKind.Restart;
    public float restTimeBetweenLoop = 1f;
    public Curve ease = Curve.Linear;

    // Copy the material, so that other images with the same material do not change.
    protected override void OnWake() => image.Material = image.Material?.Copy();

    protected override void OnEnabled()
    {
        currentTween?.Kill();
        if (loopCount == 0 || image.Material is not { } material) return;
        material.Set(materialProperty, startValue);
        var change = Tweens.To(material, x => x.GetFloat(materialProperty), (x, value) => x.Set(materialProperty, value), endValue, duration)
            .SetEase(ease.At);
        currentTween = new Sequence().Append(change).AppendInterval(restTimeBetweenLoop).SetLoops(loopCount, loopType);
    }

    protected override void OnDisabled()
    {
        currentTween?.Kill();
        currentTween = null;
    }
}
