namespace Vantoria.Content.UI;

/// <summary>Lets the craft on show sway as it hovers, and lets another one fly in.</summary>
/// <param name="sign">The picture of who is on show.</param>
internal sealed class Hovering(Image sign) : Component
{
    private const float EntranceSeconds = 0.45f;

    private Sprite? shown;

    protected override void OnUpdate()
    {
        var now = Time.UnscaledNow;
        Object.Rect!.AnchoredPosition = new Vector2(MathF.Sin(now * 0.8f) * 16f, 10f + MathF.Sin(now * 1.6f) * 11f);
        Transform.LocalRotation = -MathF.Cos(now * 0.8f) * 3f;
        if (shown == sign.Sprite) return;
        shown = sign.Sprite;
        Tweens.Kill(Transform);
        Transform.LocalScale = new Vector2(0.6f);
        Transform.DoScale(1f, EntranceSeconds).SetEase(Ease.OutBack).SetUnscaled();
    }
}
