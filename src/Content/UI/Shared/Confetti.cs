namespace Vantoria.Content.UI;

/// <summary>Confetti in the game's colours that falls over the screen, unaffected by slow motion and pauses.</summary>
internal sealed class Confetti : Component
{
    private const int Pieces = 46;
    private const float Margin = 60f;

    private static readonly Color[] Colors = [Kit.Gold, Color.Hex("#5ab4ff"), Color.Hex("#ff5a80"), Color.Hex("#7dff7a"), Color.Hex("#c89bff")];

    private readonly List<(UiRect Rect, float Phase, float Speed)> pieces = [];

    protected override void OnWake()
    {
        for (var i = 0; i < Pieces; i++)
        {
            // Spread by a formula, because random numbers from Rng would change the outcome of a recorded battle.
            var phase = i * 0.618034f % 1f;
            var rect = UiRect.At(Align.Top, (i * 0.7548777f % 1f - 0.5f) * 720f, 0f, 16f + i % 3 * 5f, 22f + i % 4 * 4f);
            pieces.Add((rect, phase, 130f + i % 7 * 26f));
            var paper = new Image { Sprite = Art.Sprite("fx/confetti"), Color = Colors[i % Colors.Length], BlocksTouches = false };
            Object.Add(new SceneObject("piece") { rect, paper });
        }
    }

    protected override void OnUpdate()
    {
        var fallHeight = FrameRenderer.ReferenceSize.Y + 2f * Margin;
        foreach (var (rect, phase, speed) in pieces)
        {
            var now = Time.UnscaledNow + phase * 40f;
            rect.AnchoredPosition = rect.AnchoredPosition with { Y = Margin - (now * speed + phase * fallHeight) % fallHeight };
            rect.Transform.LocalRotation = now * (80f + 120f * phase);
            rect.Transform.LocalScale = new Vector2(MathF.Cos(now * (2f + 3f * phase)), 1f);
        }
    }
}
