namespace Helpers;

/// <summary>Scales with the project's own ease whenever it is switched on.</summary>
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
