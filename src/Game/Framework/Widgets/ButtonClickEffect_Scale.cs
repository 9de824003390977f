namespace Nimbrel.UI;

/// <summary>Shrinks a button while it is pressed, and plays a click sound.</summary>
public sealed class ButtonClickEffect_Scale : Component, IPressable
{
    private static readonly SoundData NormalClick = new("UI", "Normal Click");

    private Tween? currentTween;

    public float normalScale = 1f;
    public float pointerDownScale = 0.95f;
    public float scaleDuration = 0.15f;
    public SoundData? clickSfx = NormalClick;

    public void OnPress(Press press)
    {
        ShowPressed();
        clickSfx?.Play();
    }

    public void OnRelease(Press press) => ShowReleased();

    public void ShowPressed() => ScaleTo(pointerDownScale);

    public void ShowReleased() => ScaleTo(normalScale);

    protected override void OnWake()
    {
        // The button's own press effect would conflict with this one.
        if (Get<Button>() is { } button) button.PressedScale = 1f;
    }

    protected override void OnDisabled()
    {
        if (currentTween is not { IsActive: true }) return;
        currentTween.Kill();
        Transform.LocalScale = new Vector2(normalScale);
    }

    private void ScaleTo(float scale)
    {
        currentTween?.Kill();
        currentTween = Transform.DoScale(scale, scaleDuration).SetEase(Ease.Linear).SetUnscaled();
    }
}
