namespace Vantoria.Content;

/// <summary>Makes its object grow briefly: a label when its text changes, any other element when it is shown.</summary>
internal sealed class Bounce : Component
{
    private const float Seconds = 0.18f;
    private const float PeakScale = 1.14f;

    private string? lastText;

    protected override void OnEnabled()
    {
        lastText = Get<Label>()?.Text;
        if (lastText is null) Play();
    }

    protected override void OnUpdate()
    {
        if (lastText is null || Object.Require<Label>().Text is var text && text == lastText) return;
        lastText = text;
        Play();
    }

    protected override void OnDisabled()
    {
        Transform.KillTweens();
        Transform.LocalScale = Vector2.One;
    }

    private void Play()
    {
        Transform.KillTweens();
        Transform.LocalScale = new Vector2(PeakScale);
        Transform.DoScale(1f, Seconds).SetEase(Ease.OutQuad).SetUnscaled();
    }
}
