using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Shows the world around its object. Without a camera, the play area is shown.</summary>
public sealed class Camera : Component
{
    /// <summary>Height of the play area in world units.</summary>
    public const float PlayHeight = 12.8f;

    private static readonly List<Camera> Cameras = [];

    private (float Strength, float Seconds, int Vibrato, float Randomness, bool FadeOut) shake;
    private double shakeStart;

    /// <summary>The first camera that draws into the window, or null.</summary>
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

    /// <summary>Cameras with a lower depth draw first.</summary>
    public int Depth
    {
        get;
        set
        {
            field = value;
            Sort();
        }
    }

    /// <summary>Bit mask of the object layers that this camera sees.</summary>
    public int Layers { get; set; } = ~0;

    /// <summary>Colour to which the target is cleared before drawing. Null to draw over its current content.</summary>
    public Color? Background { get; set; }

    /// <summary>Target that the camera draws into. Null for the window.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>Full-screen effects, applied in list order.</summary>
    public List<CameraEffect> Effects { get; } = [];

    /// <summary>Offset of the view from the camera's object, for tweens and scripted shakes.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>Matrix from world space to clip space (-1 to 1).</summary>
    public Matrix3x2 View => ViewAt(Transform.Position + Offset + ShakeOffset, Transform.Rotation, Height);

    internal static IReadOnlyList<Camera> All => Cameras;

    /// <summary>Shakes the view by up to <paramref name="strength"/> units. Replaces a shake that is still running.</summary>
    /// <param name="vibrato">Number of oscillations during the whole shake.</param>
    /// <param name="randomness">Maximum change of direction between two oscillations, in degrees.</param>
    /// <param name="fadeOut">True if the shake becomes weaker towards its end.</param>
    public void Shake(float strength, float seconds, int vibrato = 10, float randomness = 90f, bool fadeOut = true) =>
        (shake, shakeStart) = ((strength, seconds, vibrato, randomness, fadeOut), Time.ExactNow);

    /// <summary>Converts a screen position in reference pixels to a world position, ignoring any shake.</summary>
    public Vector2 ScreenToWorld(Vector2 point)
    {
        Matrix3x2.Invert(ViewAt(Transform.Position, Transform.Rotation, Height), out var inverse);
        return Vector2.Transform(point / FrameRenderer.ReferenceSize * 2f - Vector2.One, inverse);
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

    internal void AddToList()
    {
        Cameras.Add(this);
        Sort();
    }

    internal void RemoveFromList() => Cameras.Remove(this);

    private Vector2 ShakeOffset
    {
        get
        {
            var progress = shake.Seconds <= 0f ? 1f : (float)(Time.ExactNow - shakeStart) / shake.Seconds;
            if (progress >= 1f) return Vector2.Zero;
            var oscillations = progress * shake.Vibrato;
            // Sines of large steps look random, but do not change the sequence of the game's random numbers.
            var direction = 45f + 0.5f * shake.Randomness * MathF.Sin(7.3f * MathF.Floor(oscillations));
            var remaining = shake.FadeOut ? 1f - progress : 1f;
            return Vector2.UnitY.Rotated(direction) * (MathF.Sin(MathF.Tau * oscillations) * shake.Strength * remaining * remaining);
        }
    }

    // Insertion sort, since the list is short and almost sorted. Cameras of equal depth keep their order.
    private static void Sort()
    {
        for (var i = 1; i < Cameras.Count; i++)
            for (var j = i; j > 0 && Cameras[j - 1].Depth > Cameras[j].Depth; j--)
                (Cameras[j - 1], Cameras[j]) = (Cameras[j], Cameras[j - 1]);
    }
}
