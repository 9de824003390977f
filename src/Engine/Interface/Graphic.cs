using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>An interface element that can be seen. Derive from it to draw something of your own on a canvas.</summary>
public abstract class Graphic : Component, ITouchable, IFadable
{
    public Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>Multiplied onto the colour. Buttons use it for their looks, so that the colour stays the game's.</summary>
    public Color Shade { get; set; } = Color.White;

    /// <summary>For special looks, such as grey; none for the ordinary one.</summary>
    public Material? Material { get; set; }

    /// <summary>The element takes touches away from what lies behind it, however transparent it is.</summary>
    public bool BlocksTouches { get; set; }

    public UiRect Rect => Object.RequireRect();

    protected internal override void OnWake() => Object.RequireRect();

    /// <summary>Draws in the space of <paramref name="place"/>, whose units are reference pixels and whose zero is the pivot.</summary>
    protected internal abstract void Draw(DrawList list, in Matrix3x2 place, float alpha);

    private protected Color Shown(float alpha) => Color * Shade * new Color(1f, 1f, 1f, alpha);
}

/// <summary>Shows nothing and takes touches: the backdrop of a popup, or a larger target for a small button.</summary>
public sealed class TouchArea : Graphic
{
    public TouchArea() => BlocksTouches = true;

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha) { }
}
