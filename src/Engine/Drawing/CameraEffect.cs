using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Works on the whole picture of a camera before it is shown.</summary>
public abstract class CameraEffect
{
    public bool Enabled { get; set; } = true;

    /// <summary>
    /// Draws the picture into the target (none: the window) with <see cref="FullScreen.Show"/>, as often and through as many
    /// targets of its own as it likes. The list is drawn later, so passes with different parameters need materials of their own.
    /// </summary>
    public abstract void Draw(DrawList list, RenderTarget picture, RenderTarget? target);
}

public static class FullScreen
{
    /// <summary>Fills a target (none: the window) with a texture that was drawn into before.</summary>
    public static void Show(this DrawList list, RenderTarget picture, RenderTarget? target, Material material)
    {
        list.BeginPass(target, Matrix3x2.Identity, target is null ? null : default(Color));
        list.Quad(picture, material, Matrix3x2.Identity, new Vector2(-1f), new Vector2(1f), Vector2.Zero, Vector2.One, material.Tint(Color.White));
    }
}
