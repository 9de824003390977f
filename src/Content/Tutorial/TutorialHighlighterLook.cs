using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;
using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content.Tutorial;

/// <summary>Highlights a button during the tutorial, with a pointing hand and a speech bubble.</summary>
public static class TutorialHighlighterLook
{
    [Template("Tutorial/highlighter")]
    public static readonly Template<TutorialHighlighter> Template = new(() =>
    {
        var canvas = new Canvas { Order = CanvasOrder.Tutorial };
        var view = Kit.HiddenView(0.25f, 0.15f);
        var (overlay, container, pointer) = (new SceneObject("block") { UiRect.Fill(), new TouchArea() }, UiRect.Fill(), new PointingHand());
        var highlighter = new TutorialHighlighter
        {
            thisCanvas = canvas, viewAnim = view, overlayBlockOtherUserAction = overlay, highlightObjectContainer = container,
            textHint = pointer.Text,
        };
        pointer.Highlighter = highlighter;
        return new SceneObject("tutorial highlighter")
        {
            highlighter,
            new SceneObject("canvas")
            {
                canvas, overlay,
                new SceneObject("dark")
                {
                    UiRect.Fill(), new UiGroup { Alpha = 0f }, new FadeProvider(), view,
                    new SceneObject("shade") { UiRect.Fill(-40f), new Shade(pointer.DrawAttention), new Image { Color = Color.Hex("#050820c2") } },
                    pointer.Background,
                },
                new SceneObject("lit") { container },
                pointer.Foreground,
            },
        };
    });

    /// <summary>The dark area around the highlighted element.</summary>
    private sealed class Shade(Action tapped) : Component, IClickable
    {
        void IClickable.OnClick(Press press) => tapped();
    }

    /// <summary>The hand, the speech bubble and the frames, which follow the highlighted element.</summary>
    private sealed class PointingHand
    {
        private const float RingSeconds = 1f, TapSeconds = 0.5f, TapDistance = 14f, Gap = 10f, Margin = 24f;

        /// <summary>Distance of the speech bubble's tail from the bubble's left or right edge.</summary>
        private const float TailOffset = 44f;

        private static readonly Padding TailBelow = new(34f, 40f, 34f, 16f), TailAbove = new(34f, 16f, 34f, 40f);

        private readonly UiRect glow = UiRect.Center(420f, 380f), plate = UiRect.Center(), frame = UiRect.Center(), hand = UiRect.Center(132f, 154f);
        private readonly UiRect bubble = UiRect.Center();
        private readonly (UiRect Rect, Image Image)[] rings = [.. Enumerable.Range(0, 2).Select(_ => (UiRect.Center(), Frame()))];
        private readonly HorizontalLayout layout = new();
        private readonly SceneObject face;
        private readonly UiGroup shown = new() { Alpha = 0f, BlocksTouches = false };
        private float attention;

        public PointingHand()
        {
            var text = Kit.Text("upgrade", 40f, new UiRect(), Color.Hex("#16245c"));
            text.Require<Label>().OutlineWidth = 0f;
            Text = text.Require<TextLabelLocalization>();
            face = new SceneObject("face") { UiRect.Fill(), new Image { Sprite = Art.Sprite("ui/bubble"), BlocksTouches = false } };
            var words = new SceneObject("bubble")
            {
                bubble, layout, face, text,
            };
            Background = new SceneObject("light")
            {
                UiRect.Fill(),
                new SceneObject("plate") { plate, new Image { Sprite = Art.Sprite("ui/rounded"), Color = Kit.Navy, BlocksTouches = false } },
                new SceneObject("glow")
                {
                    glow,
                    new Image { Sprite = Art.Sprite("fx/glow"), Color = Color.Hex("#6fc0ff"), Material = Material.Additive, BlocksTouches = false }
                },
            };
            Foreground = new SceneObject("pointer")
            {
                UiRect.Fill(), shown, new Follower(this),
                new SceneObject("frame") { frame, Frame() },
                new SceneObject("ring") { rings[0].Rect, rings[0].Image }, new SceneObject("ring") { rings[1].Rect, rings[1].Image },
                words,
                new SceneObject("hand") { hand, new Image { Sprite = Art.Sprite("ui/hand"), BlocksTouches = false } },
            };
        }

        public TutorialHighlighter? Highlighter { get; set; }
        public TextLabelLocalization Text { get; }
        public SceneObject Background { get; }
        public SceneObject Foreground { get; }

        public void DrawAttention() => attention = 1f;

        private static Image Frame() => new() { Sprite = Art.Sprite("ui/frame_lit"), BlocksTouches = false };

        private void Follow()
        {
            var lit = Highlighter!.currentHighlightObjectClone;
            shown.Alpha = Math.Clamp(shown.Alpha + (lit is null ? -8f : 5f) * Time.UnscaledDelta, 0f, 1f);
            // Without the highlighted copy, the plate would hide the element itself.
            plate.Object.Active = lit is not null;
            if (lit is null) return;
            var size = lit.Size * lit.Transform.LocalScale;
            var middle = lit.Transform.LocalPosition + lit.Middle * lit.Transform.LocalScale;
            foreach (var rect in new[] { glow, plate, frame, rings[0].Rect, rings[1].Rect }) rect.AnchoredPosition = middle;
            (glow.Size, plate.Size, frame.Size) = (size + new Vector2(270f), size, size + new Vector2(18f));
            for (var i = 0; i < rings.Length; i++)
            {
                var progress = (Time.UnscaledNow / RingSeconds + i * 0.5f) % 1f;
                rings[i].Rect.Size = size + new Vector2(18f + 60f * progress);
                rings[i].Image.Alpha = (1f - progress) * 0.6f;
            }
            Point(middle, size);
        }

        /// <summary>Places the hand and the bubble below the element, or above it if there is no space.</summary>
        private void Point(Vector2 middle, Vector2 size)
        {
            attention = MathF.Max(0f, attention - 2f * Time.UnscaledDelta);
            var spaceBelow = middle.Y - size.Y / 2f + Foreground.Rect!.Height / 2f;
            var side = spaceBelow < hand.Height + TapDistance + Gap + bubble.Height ? 1f : -1f;
            var tap = MathF.Abs(MathF.Sin(Time.UnscaledNow / TapSeconds * MathF.PI)) * TapDistance * (1f + 2f * attention);
            var edge = middle.Y + side * (size.Y / 2f - 16f);
            hand.Transform.LocalRotation = side > 0f ? 180f : 0f;
            hand.AnchoredPosition = new Vector2(middle.X + side * 8f, edge + side * (hand.Height / 2f + tap));
            hand.Transform.LocalScale = new Vector2(1f + 0.25f * attention);

            var horizontalSide = middle.X > 0f ? -1f : 1f;
            var maxX = FrameRenderer.ReferenceSize.X / 2f - Margin - bubble.Width / 2f;
            var x = middle.X + horizontalSide * (bubble.Width / 2f - TailOffset - 30f);
            bubble.AnchoredPosition = new Vector2(Math.Clamp(x, -maxX, maxX), edge + side * (hand.Height + TapDistance + Gap + bubble.Height / 2f));
            face.Transform.LocalScale = new Vector2(horizontalSide, side);
            layout.Padding = side > 0f ? TailBelow : TailAbove;
        }

        private sealed class Follower(PointingHand hand) : Component
        {
            protected override void OnUpdate() => hand.Follow();
        }
    }
}
