using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A full-screen effect that is applied to a camera's image before it is shown.</summary>
public abstract class CameraEffect
{
    public bool Enabled { get; set; } = true;

    /// <summary>
    /// Draws the camera's image into the target, or into the window if null, with <see cref="FullScreen.Show"/>. May use several passes and render
    /// targets. The list is drawn later, so passes with different parameters need separate materials.
    /// </summary>
    public abstract void Draw(DrawList list, RenderTarget picture, RenderTarget? target);
}

public static class FullScreen
{
    /// <summary>Fills another target, or the window if null, with the content of a render target.</summary>
    public static void Show(this DrawList list, RenderTarget picture, RenderTarget? target, Material material)
    {
        list.BeginPass(target, Matrix3x2.Identity, target is null ? null : default(Color));
        list.Quad(picture, material, Matrix3x2.Identity, new Vector2(-1f), new Vector2(1f), Vector2.Zero, Vector2.One, material.Tint(Color.White));
    }
}
