namespace Vantoria.Content.Effects;

/// <summary>The colours of an explosion's fire, from its white-hot core to its dark edge.</summary>
/// <param name="Bright">Colour of the flames around the core.</param>
/// <param name="Deep">Colour of the flames farther out.</param>
public sealed record Flame(Color Bright, Color Deep)
{
    /// <summary>Colour of the core of every explosion.</summary>
    public static readonly Color Hot = Color.Hex("#fffdf0");

    public static readonly Color Soot = Color.Hex("#6a5484");

    public static readonly Flame Fire = new("#ffcb4a", "#ff861e");

    /// <summary>Colour in which the edge of the explosion fades. Null if it turns to opaque soot, as large explosions do.</summary>
    public Color? Haze { get; init; }

    /// <summary>Colour that all flames approach before they turn to smoke.</summary>
    private static readonly Color Char = Color.Hex("#3c0c1c");

    public Flame(string bright, string deep) : this(Color.Hex(bright), Color.Hex(deep))
    {
    }

    /// <summary>Colours of a spark or drop of fire that cools down to smoke.</summary>
    public Gradient Cooling => new(Hot, Bright, Bright, Deep, Dark, Soot);

    /// <summary>Colours of the puffs in the centre of an explosion, which vanish while they are still hot.</summary>
    public Gradient Core => new(Hot, Hot, Pale);

    /// <summary>Colours of the puffs around the core.</summary>
    public Gradient Inner => new(Hot, Pale, Pale, Bright, Bright, Deep);

    /// <summary>Colours of the puffs between <see cref="Inner"/> and <see cref="Outer"/>.</summary>
    public Gradient Middle => new(Bright, Deep, Deep, Deep, Dark);

    /// <summary>Colours of the puffs at the edge of an explosion, which cool down first and turn to smoke.</summary>
    public Gradient Outer => Haze is { } haze
        ? new(Charred, Dark, Dark, Color.Lerp(Dark, haze, 0.7f).WithAlpha(0.8f), haze.WithAlpha(0.4f), haze.WithAlpha(0f))
        : new(Charred, Dark, Dark, Dark, Color.Lerp(Dark, Soot, 0.6f), Soot);

    private Color Pale => Color.Lerp(Hot, Bright, 0.55f);
    private Color Charred => Color.Lerp(Deep, Dark, 0.55f);
    private Color Dark => Color.Lerp(Deep, Char, 0.52f);
}
