namespace Vantoria.Content;

/// <summary>Shrinks its object from an enlarged size to its normal size each time the object is shown.</summary>
internal sealed class Landing : Component
{
    protected override void OnEnabled()
    {
        Transform.KillTweens();
        Transform.LocalScale = new Vector2(2.2f);
        Transform.DoScale(1f, 0.4f).SetEase(Ease.OutBack).SetUnscaled();
    }
}
