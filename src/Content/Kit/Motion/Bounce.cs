namespace Vantoria.Content;

/// <summary>Makes a part pop when it is shown. A part with a label pops when the label's text changes instead.</summary>
internal sealed class Bounce : Component
{
    private const float Seconds = 0.18f;
    private const float Size = 1.14f;

    private string? said;

    protected override void OnEnabled()
    {
        said = Get<Label>()?.Text;
        if (said is null) Play();
    }

    protected override void OnUpdate()
    {
        if (said is null || Object.Require<Label>().Text is var text && text == said) return;
        said = text;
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
        Transform.LocalScale = new Vector2(Size);
        Transform.DoScale(1f, Seconds).SetEase(Ease.OutQuad).SetUnscaled();
    }
}
