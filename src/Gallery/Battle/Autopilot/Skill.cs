namespace Vantoria.Gallery;

/// <summary>How well a pilot flies: 0 is clumsy, 0.5 average, 1 very good.</summary>
public readonly record struct Skill(float Value)
{
    /// <summary>Seconds between seeing something and reacting to it.</summary>
    public float Reaction => 0.38f - 0.21f * Value;

    /// <summary>Seconds between two decisions.</summary>
    public float Pause => 0.3f - 0.2f * Value;

    /// <summary>Speed in units per second at which the ship is moved.</summary>
    public float Pace => 6f + 4.8f * Value;

    /// <summary>Size of the random errors in perception: in units for positions, and as a fraction for speeds.</summary>
    public float Blur => 0.16f - 0.112f * Value;

    /// <summary>Fraction of objects that stay unnoticed until they are near.</summary>
    public float Overlooks => 0.08f - 0.064f * Value;

    /// <summary>How far ahead the autopilot plans, in seconds.</summary>
    public float Foresight => 0.6f + 0.4f * Value;
}
