using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A full-screen effect that is applied to a camera's image before it is shown.</summary>
public abstract class CameraEffect
{
    public bool Enabled { get; set; } = true;

    /// <summary>Draws the picture with the effect onto the target. Implementations call <see cref="FullScreen.Show"/> once per pass.</summary>
    /// <remarks>Passes are rendered later, so each needs its own material: a change to a shared one would affect all passes.</remarks>
    public abstract void Draw(DrawList list, RenderTarget picture, RenderTarget? target);
}

public static class FullScreen
{
    /// <summary>Draws a render target so that it fills another one, or the window if <paramref name="target"/> is null.</summary>
    public static void Show(this DrawList list, RenderTarget picture, RenderTarget? target, Material material)
    {
        list.BeginPass(target, Matrix3x2.Identity, target is null ? null : default(Color));
        list.Quad(picture, material, Matrix3x2.Identity, new Vector2(-1f), new Vector2(1f), Vector2.Zero, Vector2.One, material.Tint(Color.White));
    }
}
