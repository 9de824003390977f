namespace Vantoria.Content;

/// <summary>Each time a part is shown, it starts enlarged and shrinks to its normal size.</summary>
internal sealed class Landing : Component
{
    protected override void OnEnabled()
    {
        Transform.KillTweens();
        Transform.LocalScale = new Vector2(2.2f);
        Transform.DoScale(1f, 0.4f).SetEase(Ease.OutBack).SetUnscaled();
    }
}
