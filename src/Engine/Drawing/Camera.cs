using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Shows the part of the world around its object. Where a scene has none, the play area around the origin is shown.</summary>
public sealed class Camera : Component
{
    /// <summary>World units from the lower to the upper edge of the screen.</summary>
    public const float PlayHeight = 12.8f;

    private static readonly List<Camera> Cameras = [];

    private float shakeStrength;
    private float shakeSeconds;
    private double shakeStart;

    /// <summary>The first camera that draws into the window.</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in Cameras)
                if (camera.Target is null) return camera;
            return null;
        }
    }

    public float Height { get; set; } = PlayHeight;

    /// <summary>Cameras draw from the lowest depth to the highest.</summary>
    public int Depth
    {
        get;
        set
        {
            field = value;
            Sort();
        }
    }

    /// <summary>A bit for each object layer that this camera sees.</summary>
    public int Layers { get; set; } = ~0;

    /// <summary>Fills the picture first; none draws over what is there.</summary>
    public Color? Background { get; set; }

    /// <summary>None for the window.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>Work on what this camera saw, one after another.</summary>
    public List<CameraEffect> Effects { get; } = [];

    /// <summary>Moves the picture without moving the camera: for tweens and scripted shakes.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>World units to -1 … 1 across the picture.</summary>
    public Matrix3x2 View => ViewAt(Transform.Position + Offset + ShakeNow, Transform.Rotation, Height);

    internal static IReadOnlyList<Camera> All => Cameras;

    /// <summary>Trembles by up to this many units and calms down within the time. A weaker shake never ends a stronger one.</summary>
    public void Shake(float strength, float seconds)
    {
        if (strength < shakeStrength * ShakeLeft) return;
        (shakeStrength, shakeSeconds, shakeStart) = (strength, seconds, Time.ExactNow);
    }

    /// <summary>From reference pixels to the world, without the shake.</summary>
    public Vector2 ScreenToWorld(Vector2 point)
    {
        Matrix3x2.Invert(ViewAt(Transform.Position, Transform.Rotation, Height), out var back);
        return Vector2.Transform(point / FrameRenderer.ReferenceSize * 2f - Vector2.One, back);
    }

    public Vector2 WorldToScreen(Vector2 point) =>
        (Vector2.Transform(point, ViewAt(Transform.Position, Transform.Rotation, Height)) + Vector2.One) * 0.5f * FrameRenderer.ReferenceSize;

    internal static Matrix3x2 ViewAt(Vector2 center, float rotation, float height)
    {
        var width = height * FrameRenderer.ReferenceSize.X / FrameRenderer.ReferenceSize.Y;
        return Matrix3x2.CreateTranslation(-center)
            * Matrix3x2.CreateRotation(-rotation * (MathF.PI / 180f))
            * Matrix3x2.CreateScale(2f / width, 2f / height);
    }

    internal void Join()
    {
        Cameras.Add(this);
        Sort();
    }

    internal void Leave() => Cameras.Remove(this);

    private float ShakeLeft => shakeSeconds <= 0f ? 0f : Math.Max(0f, 1f - (float)(Time.ExactNow - shakeStart) / shakeSeconds);

    private Vector2 ShakeNow
    {
        get
        {
            var left = ShakeLeft;
            if (left <= 0f) return Vector2.Zero;
            // Waves that never meet look like chance, and leave the game's own chance alone.
            var t = (float)(Time.ExactNow - shakeStart) * 60f;
            return new Vector2(MathF.Sin(t * 1.1f) + MathF.Sin(t * 0.67f + 1f), MathF.Sin(t * 0.93f + 2f) + MathF.Sin(t * 1.31f))
                * (0.5f * shakeStrength * left * left);
        }
    }

    // Few, and almost sorted: cameras of one depth keep their order.
    private static void Sort()
    {
        for (var i = 1; i < Cameras.Count; i++)
            for (var j = i; j > 0 && Cameras[j - 1].Depth > Cameras[j].Depth; j--)
                (Cameras[j - 1], Cameras[j]) = (Cameras[j], Cameras[j - 1]);
    }
}
