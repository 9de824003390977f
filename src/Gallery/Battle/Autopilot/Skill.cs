namespace Vantoria.Gallery;

/// <summary>How well a pilot flies: 0 is clumsy, 0.5 average, 1 very good.</summary>
public readonly record struct Skill(float Value)
{
    /// <summary>Seconds until he acts on what he sees.</summary>
    public float Reaction => 0.38f - 0.21f * Value;

    /// <summary>Seconds between two decisions.</summary>
    public float Pause => 0.3f - 0.2f * Value;

    /// <summary>Units a second that his hand moves the ship.</summary>
    public float Pace => 6f + 4.8f * Value;

    /// <summary>How far he errs about where a thing is, and how fast.</summary>
    public float Blur => 0.16f - 0.112f * Value;

    /// <summary>The share of things that he does not notice until they are near.</summary>
    public float Overlooks => 0.08f - 0.064f * Value;

    /// <summary>Seconds that he looks ahead.</summary>
    public float Foresight => 0.6f + 0.4f * Value;
}
