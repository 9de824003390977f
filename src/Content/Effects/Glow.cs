namespace Vantoria.Content.Effects;

/// <summary>The colours of one kind of light, from its white-hot core to its edge.</summary>
public sealed record Glow(string Name, Color Core, Color Middle, Color Edge)
{
    public static readonly Glow Cyan = new("cyan", Color.White, Color.Hex("#4fe6ff"), Color.Hex("#0a5bff"));
    public static readonly Glow Red = new("red", Color.White, Color.Hex("#ff6a6a"), Color.Hex("#d0142e"));
    public static readonly Glow Pink = new("pink", Color.White, Color.Hex("#ff6a90"), Color.Hex("#d0124a"));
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
