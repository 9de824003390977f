namespace Vantoria.Content.UI;

/// <summary>Makes the displayed ship or drone sway, and animates the entrance of the next one.</summary>
/// <param name="icon">Image whose sprite identifies the ship or drone.</param>
internal sealed class Hovering(Image icon) : Component
{
    private const float EntranceSeconds = 0.45f;

    private Sprite? lastSprite;

    protected override void OnUpdate()
    {
        var now = Time.UnscaledNow;
        Object.Rect!.AnchoredPosition = new Vector2(MathF.Sin(now * 0.8f) * 16f, 10f + MathF.Sin(now * 1.6f) * 11f);
        Transform.LocalRotation = -MathF.Cos(now * 0.8f) * 3f;
        if (lastSprite == icon.Sprite) return;
        lastSprite = icon.Sprite;
        Tweens.Kill(Transform);
        Transform.LocalScale = new Vector2(0.6f);
        Transform.DoScale(1f, EntranceSeconds).SetEase(Ease.OutBack).SetUnscaled();
    }
}
