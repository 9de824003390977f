namespace Vantoria.Content.Tutorial;

/// <summary>The prompt "Drag to fly", and a hand that demonstrates it.</summary>
internal static class TouchPromptLook
{
    private const float BeatSeconds = 1f, SlideDistance = 74f;

    /// <param name="prompt">Object that is active until the player touches the screen.</param>
    public static SceneObject Words(SceneObject prompt) => Fading("words", prompt,
        Kit.Text("touch and slide", 58f, UiRect.Center(680f, 90f, y: -96f)).With(new Breathing(0.03f)));

    /// <param name="prompt">Object that is active until the player touches the screen.</param>
    public static SceneObject Hand(SceneObject prompt)
    {
        var hand = Kit.Picture("ui/hand", UiRect.At(Align.Bottom, 8f, 2f, 96f, 112f));
        var arrows = new List<(Image Image, int Step)>();
        var row = new SceneObject("arrows") { UiRect.At(Align.Bottom, 0f, 78f, 560f, 60f) };
        for (var step = 0; step < 3; step++)
            foreach (var side in new[] { -1, 1 })
            {
                var arrow = Kit.Picture(side < 0 ? "icon/arrow_left" : "icon/arrow_right", UiRect.Center(56f, 56f, side * (140f + 42f * step)));
                arrows.Add((arrow.Require<Image>(), step));
                row.Add(arrow);
            }
        var shown = Fading("hand", prompt,
            new SceneObject("light")
            {
                UiRect.At(Align.Bottom, 0f, 8f, 200f, 200f),
                new Image { Sprite = Art.Sprite("fx/glow"), Color = Color.Hex("#8fe0ff90"), Material = Material.Additive, BlocksTouches = false },
            },
            Kit.Picture("fx/ring", UiRect.At(Align.Bottom, 0f, 51f, 114f, 114f)).With(new Breathing(0.12f)),
            Kit.Picture("fx/ring_thin", UiRect.At(Align.Bottom, 0f, 30f, 156f, 156f), Color.White.WithAlpha(0.55f)).With(new Breathing(0.1f)),
            row, hand, new Sliding(hand, arrows));
        shown.Active = false;
        return shown;
    }

    /// <summary>Returns a component that hides another element while the <see cref="Hand"/> is shown in its place.</summary>
    public static Component HideDuringPrompt(SceneObject prompt, UiGroup other)
    {
        other.Alpha = 0f;
        return new FadesWith(prompt, other) { IsOpposite = true };
    }

    private static SceneObject Fading(string name, SceneObject prompt, params ReadOnlySpan<EngineObject?> parts)
    {
        var alpha = new UiGroup { Alpha = 0f, BlocksTouches = false };
        return new SceneObject(name) { UiRect.Fill(), alpha, new FadesWith(prompt, alpha) }.With(parts);
    }

    /// <summary>Shows a group only while the prompt is active or, with <see cref="IsOpposite"/>, only while it is not.</summary>
    private sealed class FadesWith(SceneObject prompt, UiGroup alpha) : Component
    {
        private const float Speed = 5f;

        public bool IsOpposite { get; init; }

        protected override void OnUpdate() =>
            alpha.Alpha = Math.Clamp(alpha.Alpha + (prompt.Active != IsOpposite ? Speed : -Speed) * Time.UnscaledDelta, 0f, 1f);
    }

    private sealed class Breathing(float amount) : Component
    {
        protected override void OnUpdate() =>
            Transform.LocalScale = new Vector2(1f + amount * MathF.Sin(MathF.Tau * Time.UnscaledNow / BeatSeconds));
    }

    /// <summary>Slides the hand from side to side, and lights up the arrows one after another.</summary>
    private sealed class Sliding(SceneObject hand, List<(Image Image, int Step)> arrows) : Component
    {
        protected override void OnUpdate()
        {
            var cycles = Time.UnscaledNow / (2f * BeatSeconds);
            hand.Rect!.AnchoredPosition = hand.Rect.AnchoredPosition with { X = 8f + SlideDistance * MathF.Sin(MathF.Tau * cycles) };
            foreach (var (image, step) in arrows)
                image.Alpha = 0.25f + 0.75f * MathF.Pow(0.5f + 0.5f * MathF.Cos(MathF.Tau * (2f * cycles - step / 3f)), 2f);
        }
    }
}
