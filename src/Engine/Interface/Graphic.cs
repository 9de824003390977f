using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A visible UI element. Derive from it to draw custom content on a canvas.</summary>
public abstract class Graphic : Component, ITouchable, IFadable
{
    public Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>
    /// Second tint, multiplied by <see cref="Color"/>. Buttons show their state with this tint and leave <see cref="Color"/> to the game.
    /// </summary>
    public Color Shade { get; set; } = Color.White;

    /// <summary>Material for special effects such as greyscale. Null for the default material.</summary>
    public Material? Material { get; set; }

    /// <summary>True if the element blocks touches to the elements behind it, however transparent it is.</summary>
    public bool BlocksTouches { get; set; }

    public UiRect Rect => Object.RequireRect();

    protected internal override void OnWake() => Object.RequireRect();

    /// <summary>
    /// Draws the element in its local space: reference pixels (1/720 of the width of the game's area) relative to its pivot. <paramref name="place"/>
    /// converts local space to world space.
    /// </summary>
    protected internal abstract void Draw(DrawList list, in Matrix3x2 place, float alpha);

    private protected Color GetTint(float alpha) => Color * Shade * new Color(1f, 1f, 1f, alpha);
}

/// <summary>An invisible element that receives touches: the backdrop of a popup, or a larger touch target for a small button.</summary>
public sealed class TouchArea : Graphic
{
    public TouchArea() => BlocksTouches = true;

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha) { }
}
