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

    /// <summary>Extra tint that shows a button's state. Multiplied by <see cref="Color"/>.</summary>
    public Color Shade { get; set; } = Color.White;

    /// <summary>Material for special effects such as greyscale. Null for the default material.</summary>
    public Material? Material { get; set; }

    /// <summary>True if the element blocks touches to the elements behind it, however transparent it is.</summary>
    public bool BlocksTouches { get; set; }

    public UiRect Rect => Object.RequireRect();

    protected internal override void OnWake() => Object.RequireRect();

    /// <summary>Draws the element relative to its pivot, in the pixels of <see cref="FrameRenderer.ReferenceSize"/>.</summary>
    /// <param name="place">Matrix from these pixels to world space.</param>
    protected internal abstract void Draw(DrawList list, in Matrix3x2 place, float alpha);

    private protected Color GetTint(float alpha) => Color * Shade * new Color(1f, 1f, 1f, alpha);
}

/// <summary>An invisible element that receives touches, such as the backdrop of a popup.</summary>
public sealed class TouchArea : Graphic
{
    public TouchArea() => BlocksTouches = true;

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha) { }
}
