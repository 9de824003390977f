using System.Globalization;

namespace Vantoria.Content.UI;

/// <summary>Briefly enlarges a number after an upgrade, while the increase, such as "+40", rises above it.</summary>
internal sealed class NumberGain : Component
{
    private const float JumpScale = 1.3f, JumpSeconds = 0.3f, RiseSeconds = 1f, RiseHeight = 44f;

    private readonly SceneObject gain = Kit.Text("", 36f, UiRect.At(Align.Center, 0f, 0f, 160f, 44f), Color.Hex("#8dff7a")).With(new UiGroup());
    private int valueLastFrame;

    private int Value =>
        int.TryParse(Object.Require<Label>().Text, NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out var value) ? value : 0;

    /// <summary>Starts the animation. Call this in the frame in which the number has changed.</summary>
    public void Play()
    {
        Stop();
        Transform.LocalScale = new Vector2(JumpScale);
        Transform.DoScale(1f, JumpSeconds).SetEase(Ease.InQuad).SetUnscaled();
        gain.Label().Text = string.Create(CultureInfo.InvariantCulture, $"+{Value - valueLastFrame:#,##0}");
        gain.Active = true;
        Tweens.To(gain, _ => 0f, static (x, progress) =>
        {
            x.Rect!.AnchoredPosition = new Vector2(0f, RiseHeight * (0.6f + 0.4f * progress));
            x.Require<UiGroup>().Alpha = MathF.Min(1f, 3f * (1f - progress));
        }, 1f, RiseSeconds).SetEase(Ease.OutQuad).SetUnscaled().OnComplete(() => gain.Active = false);
    }

    protected override void OnWake()
    {
        gain.Active = false;
        Object.Add(gain);
    }

    protected override void OnUpdate() => valueLastFrame = Value;

    protected override void OnDisabled() => Stop();

    private void Stop()
    {
        Transform.KillTweens();
        Tweens.Kill(gain);
        Transform.LocalScale = Vector2.One;
        gain.Active = false;
    }
}
