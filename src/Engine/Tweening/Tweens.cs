using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>
/// Creates tweens for any value that has a getter and a setter:
/// <c>Tweens.To(image, static x => x.Color, static (x, v) => x.Color = v, end, duration)</c>
/// </summary>
public static class Tweens
{
    public const Ease DefaultEase = Ease.OutQuad;

    private static readonly List<Tween> All = [];
    private static double lastNow;
    private static double lastUnscaledNow;

    public static Tween To<T>(T target, Func<T, float> get, Action<T, float> set, float end, float duration) where T : class =>
        new ValueTween<T, float, FloatBlend>(target, get, set, end, duration);

    public static Tween To<T>(T target, Func<T, int> get, Action<T, int> set, int end, float duration) where T : class =>
        new ValueTween<T, int, IntBlend>(target, get, set, end, duration);

    public static Tween To<T>(T target, Func<T, Vector2> get, Action<T, Vector2> set, Vector2 end, float duration) where T : class =>
        new ValueTween<T, Vector2, VectorBlend>(target, get, set, end, duration);

    public static Tween To<T>(T target, Func<T, Color> get, Action<T, Color> set, Color end, float duration) where T : class =>
        new ValueTween<T, Color, ColorBlend>(target, get, set, end, duration);

    /// <summary>Creates a tween without a target. Call SetTarget if the tween must end when an object is destroyed.</summary>
    public static Tween To(Func<float> get, Action<float> set, float end, float duration) =>
        new ValueTween<object?, float, FloatBlend>(null, _ => get(), (_, value) => set(value), end, duration);

    public static Tween To(Func<int> get, Action<int> set, int end, float duration) =>
        new ValueTween<object?, int, IntBlend>(null, _ => get(), (_, value) => set(value), end, duration);

    public static Tween To(Func<Color> get, Action<Color> set, Color end, float duration) =>
        new ValueTween<object?, Color, ColorBlend>(null, _ => get(), (_, value) => set(value), end, duration);

    /// <summary>Animates a 2D value with a motion, such as a path or a shake. Linear, unless SetEase is called.</summary>
    public static Tween Along<T>(T target, Func<T, Vector2> get, Action<T, Vector2> set, Motion motion, float duration) where T : class =>
        new MotionTween<T>(target, get, set, motion, duration);

    /// <summary>Kills all tweens of a target. An object's transform and components are separate targets.</summary>
    public static void Kill(object target, bool complete = false)
    {
        // Tweens that callbacks create during this loop must not be killed.
        var count = All.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = All[i];
            if (!tween.IsActive || tween.ParentSequence is not null) continue;
            if (tween.Target == target) tween.Kill(complete);
            else if (tween is Sequence sequence) sequence.KillPartsOf(target, complete);
        }
    }

    internal static int Count => All.Count;

    internal static void Add(Tween tween) => All.Add(tween);

    internal static void Step()
    {
        var scaled = Time.ExactNow - lastNow;
        var real = Time.ExactUnscaledNow - lastUnscaledNow;
        lastNow = Time.ExactNow;
        lastUnscaledNow = Time.ExactUnscaledNow;

        // Tweens created during this loop begin in the next frame.
        var count = All.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var tween = All[i];
            if (tween.IsActive && tween.ParentSequence is null) tween.Advance(scaled, real);
        }
        for (var i = 0; i < All.Count; i++)
            if (All[i] is { IsActive: true, ParentSequence: null }) All[kept++] = All[i];
        All.RemoveRange(kept, All.Count - kept);
    }

    internal static void Reset()
    {
        All.Clear();
        lastNow = lastUnscaledNow = 0;
    }
}
