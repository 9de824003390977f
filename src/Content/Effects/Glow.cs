namespace Vantoria.Content.Effects;

/// <summary>The colours of one kind of light, from its white-hot core to its edge.</summary>
public sealed record Glow(string Name, Color Core, Color Middle, Color Edge)
{
    public static readonly Glow Cyan = new("cyan", Color.White, Color.Hex("#4fe6ff"), Color.Hex("#0a5bff"));

    /// <summary>The colour of danger, in battles only for what hurts the player or is about to. Enemy bullets are drawn in it.</summary>
    public static readonly Glow Red = new("red", Color.White, Color.Hex("#ff4f78"), Color.Hex("#d80c40"));

    public static readonly Glow Amber = new("amber", Color.White, Color.Hex("#ffbe4a"), Color.Hex("#ff5a10"));
    public static readonly Glow Violet = new("violet", Color.White, Color.Hex("#b58cff"), Color.Hex("#5a20e0"));
    public static readonly Glow Green = new("green", Color.White, Color.Hex("#9dff7a"), Color.Hex("#109a50"));

    /// <summary>Fades from the core colour through the middle colour to a transparent edge.</summary>
    public Gradient Fading => new(Core, Middle, Edge.WithAlpha(0f));

    /// <summary>The same light at half the brightness, for wide effects that may overlap.</summary>
    public Glow Faint => this with { Core = Core.WithAlpha(0.5f), Middle = Middle.WithAlpha(0.5f) };

    /// <summary>Like <see cref="Fading"/>, but without the white core, for large soft lights.</summary>
    public Gradient Soft => new(Middle, Edge.WithAlpha(0f));
}
