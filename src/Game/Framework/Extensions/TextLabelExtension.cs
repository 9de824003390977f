using System.Globalization;

namespace Nimbrel.Extensions;

/// <summary>Tweens that make a label count or blink.</summary>
public static class TextLabelExtension
{
    extension(Label text)
    {
        public Tween DoTextNumber(int from, int to, float duration) =>
            Tweens.To(text, _ => from, static (x, v) => x.Text = v.ToString(CultureInfo.InvariantCulture), to, duration).SetEase(Ease.Linear);

        public Tween DoTextNumber(float from, float to, float duration) =>
            Tweens.To(text, _ => from, static (x, v) => x.Text = v.ToString(CultureInfo.InvariantCulture), to, duration).SetEase(Ease.Linear);

        /// <summary>Animates the text from one number to another, ignoring the time scale.</summary>
        /// <param name="format">Format string, such as "{0:0}".</param>
        public Tween DoTextNumber(string format, int from, int to, float duration) =>
            Tweens.To(text, _ => from, (x, v) => x.Text = string.Format(CultureInfo.InvariantCulture, format, v), (float)to, duration)
                .SetEase(Ease.Linear).SetUnscaled();

        /// <summary>Alternates between two colours and ends with the first. <paramref name="vibrato"/> is the number of colour changes.</summary>
        public Sequence DoBlinkColor(Color colorA, Color colorB, float duration, float vibrato)
        {
            var blink = new Sequence().SetTarget(text);
            for (var i = 0; i < vibrato; i++) blink.Append(text.DoColor(i % 2 == 0 ? colorB : colorA, duration / vibrato));
            return blink.OnKill(() => text.Color = colorA);
        }
    }
}
