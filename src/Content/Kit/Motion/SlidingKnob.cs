namespace Vantoria.Content;

/// <summary>Slides the knob of a switch and fades the switch's colour when the switch is toggled.</summary>
internal sealed class SlidingKnob(Toggle toggle, Image onImage, SceneObject knob) : Component
{
    private const float Seconds = 0.16f;
    private const float KnobOffset = 22f;

    protected override void OnWake() => toggle.Changed.Add(_ => Slide(Seconds));

    protected override void OnEnabled() => Slide(0f);

    private void Slide(float seconds)
    {
        Tweens.Kill(onImage);
        Tweens.Kill(knob.Rect!);
        onImage.DoFade(toggle.IsOn ? 1f : 0f, seconds).SetUnscaled();
        knob.Rect!.DoAnchorMoveX(toggle.IsOn ? KnobOffset : -KnobOffset, seconds).SetUnscaled();
    }
}
