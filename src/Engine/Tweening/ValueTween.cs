using System.Numerics;

namespace Nimbrel.Engine;

internal interface IBlend<T>
{
    /// <summary>Interpolates between two values. Must return exactly these values for 0 and 1.</summary>
    static abstract T Mix(T from, T to, float t);

    static abstract T Add(T a, T b);
}

/// <summary>Animates a property of the target from its current value to an end value.</summary>
internal sealed class ValueTween<TTarget, T, TBlend> : Tween where TBlend : IBlend<T>
{
    private readonly TTarget target;
    private readonly Func<TTarget, T> get;
    private readonly Action<TTarget, T> set;
    private T start;
    private T end;

    public ValueTween(TTarget target, Func<TTarget, T> get, Action<TTarget, T> set, T end, float duration) : base(duration)
    {
        this.target = target;
        this.get = get;
        this.set = set;
        this.end = start = end;
        Target = target;
    }

    private protected override void Begin()
    {
        start = get(target);
        if (Relative) end = TBlend.Add(start, end);
    }

    private protected override void Show(float progress, int loopIndex)
    {
        if (LoopKind == LoopKind.Incremental) progress += loopIndex;
        set(target, TBlend.Mix(start, end, progress + ParentLoops));
    }
}

internal readonly struct FloatBlend : IBlend<float>
{
    public static float Mix(float from, float to, float t) => t == 1f ? to : from + (to - from) * t;
    public static float Add(float a, float b) => a + b;
}

internal readonly struct IntBlend : IBlend<int>
{
    public static int Mix(int from, int to, float t) => (int)Math.Round(from + ((double)to - from) * t);
    public static int Add(int a, int b) => a + b;
}

internal readonly struct VectorBlend : IBlend<Vector2>
{
    public static Vector2 Mix(Vector2 from, Vector2 to, float t) => t == 1f ? to : from + (to - from) * t;
    public static Vector2 Add(Vector2 a, Vector2 b) => a + b;
}

internal readonly struct ColorBlend : IBlend<Color>
{
    public static Color Mix(Color from, Color to, float t) => t == 1f ? to : Color.Lerp(from, to, t);
    public static Color Add(Color a, Color b) => new(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A);
}
