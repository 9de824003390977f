namespace Nimbrel.Engine;

/// <summary>How the speed of a change varies over its duration.</summary>
public enum Ease
{
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InBack, OutBack, InOutBack,
    InBounce, OutBounce, InOutBounce,
}

public static class EaseCurves
{
    private const float Overshoot = 1.70158f;
    private const float InOutOvershoot = Overshoot * 1.525f;

    /// <summary>Returns the eased progress from 0 to 1. The Back curves temporarily overshoot this range.</summary>
    public static float At(this Ease ease, float t)
    {
        if (t <= 0f) return 0f;
        if (t >= 1f) return 1f;
        return ease switch
        {
            Ease.Linear => t,
            Ease.InSine => 1f - MathF.Cos(t * MathF.PI / 2f),
            Ease.OutSine => MathF.Sin(t * MathF.PI / 2f),
            Ease.InOutSine => (1f - MathF.Cos(t * MathF.PI)) / 2f,
            Ease.InBounce => 1f - Bounce(1f - t),
            Ease.OutBounce => Bounce(t),
            Ease.InOutBounce => t < 0.5f ? (1f - Bounce(1f - 2f * t)) / 2f : (1f + Bounce(2f * t - 1f)) / 2f,
            Ease.InQuad or Ease.InCubic or Ease.InQuart or Ease.InBack => In(ease, t),
            Ease.OutQuad => 1f - In(Ease.InQuad, 1f - t),
            Ease.OutCubic => 1f - In(Ease.InCubic, 1f - t),
            Ease.OutQuart => 1f - In(Ease.InQuart, 1f - t),
            Ease.OutBack => 1f - In(Ease.InBack, 1f - t),
            Ease.InOutQuad => InOut(Ease.InQuad, t),
            Ease.InOutCubic => InOut(Ease.InCubic, t),
            Ease.InOutQuart => InOut(Ease.InQuart, t),
            Ease.InOutBack => InOut(Ease.InBack, t, InOutOvershoot),
            _ => throw new ArgumentOutOfRangeException(nameof(ease), ease, "There is no such ease."),
        };
    }

    private static float In(Ease ease, float t, float overshoot = Overshoot) => ease switch
    {
        Ease.InQuad => t * t,
        Ease.InCubic => t * t * t,
        Ease.InQuart => t * t * t * t,
        _ => t * t * ((overshoot + 1f) * t - overshoot),
    };

    private static float InOut(Ease ease, float t, float overshoot = Overshoot) =>
        t < 0.5f ? In(ease, 2f * t, overshoot) / 2f : 1f - In(ease, 2f - 2f * t, overshoot) / 2f;

    private static float Bounce(float t)
    {
        const float Height = 7.5625f;
        const float Width = 2.75f;
        if (t < 1f / Width) return Height * t * t;
        if (t < 2f / Width) return Height * (t -= 1.5f / Width) * t + 0.75f;
        if (t < 2.5f / Width) return Height * (t -= 2.25f / Width) * t + 0.9375f;
        return Height * (t -= 2.625f / Width) * t + 0.984375f;
    }
}
