namespace Helpers;

/// <summary>Animates the scale of its object each time the component is enabled.</summary>
public sealed class TweenScale : Component
{
    private Tween? tween;

    public Vector2 scaleFrom = Vector2.One;
    public Vector2 scaleTo = new(2f);
    public float scaleDuration = 1f;

    protected override void OnEnabled()
    {
        Transform.LocalScale = scaleFrom;
        tween = Transform.DoScale(scaleTo, scaleDuration);
    }

    protected override void OnDisabled() => tween?.Kill();
}
