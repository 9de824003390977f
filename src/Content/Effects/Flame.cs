namespace Vantoria.Content.Effects;

/// <summary>The colours of an explosion's fire.</summary>
/// <param name="Bright">Colour of the fire after its white-hot start.</param>
/// <param name="Deep">Colour of the fire before it turns to smoke.</param>
public sealed record Flame(Color Bright, Color Deep)
{
    /// <summary>Colour of all flames at their hottest. Yellowish, because a white core would look like an enemy bullet.</summary>
    public static readonly Color Hot = Color.Hex("#fff6c4");

    public static readonly Color Soot = Color.Hex("#6a5484");

    public static readonly Flame Fire = new("#ffc93e", "#ff7a1c");

    public Flame(string bright, string deep) : this(Color.Hex(bright), Color.Hex(deep))
    {
    }

    /// <summary>Colours of a puff of fire that cools down to smoke.</summary>
    public Gradient Cooling => new(Hot, Bright, Bright, Deep, Color.Lerp(Deep, Soot, 0.55f), Soot);

    /// <summary>Colours of the puffs in the middle of an explosion, which vanish while they are still hot.</summary>
    public Gradient Heart => new(Hot, Color.Lerp(Hot, Bright, 0.5f));
}
