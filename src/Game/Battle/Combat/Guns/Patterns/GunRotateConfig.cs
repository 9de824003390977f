namespace Vantoria.Battle;

public enum GunRotateMode
{
    None = 0,
    Normal = 1,

    /// <summary>Every second cycle sweeps backwards.</summary>
    InverseSequence = 2,

    /// <summary>Each cycle randomly sweeps forwards or backwards.</summary>
    InverseRandom = 3,

    /// <summary>No sweep: each angle is random.</summary>
    RandomAngleInRange = 4,
}

/// <summary>Sweeps a gun's angle from one limit to the other during a burst.</summary>
public sealed class GunRotateConfig
{
    private float startAngle;
    private float endAngle;
    private bool inverseKey;

    public GunRotateMode rotateMode;
    public float fromAngle;
    public float toAngle = 60f;

    /// <summary>Easing of the gun's rotation during a burst.</summary>
    public Curve rotateEase = Curve.Linear;

    public void StarCycle()
    {
        (startAngle, endAngle) = (fromAngle, toAngle);
        InverseIfUse();
    }

    public float EvaluateAngle(float progress) => rotateMode switch
    {
        GunRotateMode.None => 0f,
        GunRotateMode.RandomAngleInRange => Rng.Range(fromAngle, toAngle),
        _ => startAngle + (endAngle - startAngle) * Math.Clamp(rotateEase.At(progress), 0f, 1f),
    };

    private void InverseIfUse()
    {
        var inverse = false;
        if (rotateMode == GunRotateMode.InverseRandom) inverse = Rng.Range(0, 4) % 2 == 1;
        if (rotateMode == GunRotateMode.InverseSequence)
        {
            inverse = inverseKey;
            inverseKey = !inverseKey;
        }
        if (inverse) (startAngle, endAngle) = (toAngle, fromAngle);
    }
}

/// <summary>Converts an index to a fraction, from 0 for the first to 1 for the last.</summary>
internal static class BurstProgress
{
    public static float Of(int index, int count) => count < 2 ? 0f : index / (count - 1f);
}
