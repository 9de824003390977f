/*
 * Builds each tween by handing `Tweens.To` the target, a getter, a setter, the end value and the
 * duration. The lambdas are static and reach the target only through their parameter, so they
 * capture nothing.
 */
using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Tweens for UI elements. For an object's position, rotation and scale, tween its transform.</summary>
public static class InterfaceTweens
{
    extension(UiRect rect)
    {
        public Tween DoAnchorMove(Vector2 end, float duration) =>
            Tweens.To(rect, static x => x.AnchoredPosition, static (x, v) => x.AnchoredPosition = v, end, duration);

        // The setter rereads the position and replaces only X, so a simultaneous Y tween keeps its
        // progress.
        public Tween DoAnchorMoveX(float end, float duration) =>
            Tweens.To(rect, static x => x.AnchoredPosition.X, static (x, v) => x.AnchoredPosition = x.AnchoredPosition with { X = v }, end, duration);

        public Tween DoAnchorMoveY(float end, float duration) =>
            Tweens.To(rect, static x => x.AnchoredPosition.Y, static (x, v) => x.AnchoredPosition = x.AnchoredPosition with { Y = v }, end, duration);
    }

    extension(IFadable what)
    {
        public Tween DoFade(float end, float duration) =>
            Tweens.To(what, static x => x.Alpha, static (x, v) => x.Alpha = v, end, duration);
    }

    extension(Graphic graphic)
    {
        // Writes the whole colour including alpha, so on a `Graphic` it competes with a running
        // `DoFade`.
        public Tween DoColor(Color end, float duration) =>
            Tweens.To(graphic, static x => x.Color, static (x, v) => x.Color = v, end, duration);
    }

    extension(Image image)
    {
        // `Image.Draw` clamps the fraction, so with an end of 1.5 the image already looks full at
        // 1.
        public Tween DoFill(float end, float duration) =>
            Tweens.To(image, static x => x.FillAmount, static (x, v) => x.FillAmount = v, end, duration);
    }

    extension(ScrollView view)
    {
        public Tween DoVerticalPosition(float end, float duration) =>
            Tweens.To(view, static x => x.VerticalPosition, static (x, v) => x.VerticalPosition = v, end, duration);
    }
}
