namespace Vantoria.Content;

/// <summary>Makes a part drop onto the screen each time it is shown: it shrinks quickly to its normal size.</summary>
internal sealed class Landing : Component
{
    public float delay;

    protected override void OnEnabled()
    {
        Transform.KillTweens();
        Transform.LocalScale = new Vector2(2.2f);
        Transform.DoScale(1f, 0.4f).SetEase(Ease.OutBack).SetDelay(delay).SetUnscaled();
    }
}
