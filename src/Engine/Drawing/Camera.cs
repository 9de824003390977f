using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Shows the world around its object. Without a camera, the play area is shown.</summary>
public sealed class Camera : Component
{
    /// <summary>Height of the play area in world units.</summary>
    public const float PlayHeight = 12.8f;

    private static readonly List<Camera> Cameras = [];

    private ShakeMotion? shake;
    private float shakeSeconds;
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
    /// <param name="swings">Number of swings during the whole shake.</param>
    /// <param name="randomness">Maximum angle between a swing and the axis of the shake, in degrees.</param>
    /// <param name="fadeOut">True if the shake becomes weaker towards its end.</param>
    public void Shake(float strength, float seconds, int swings = 10, float randomness = 90f, bool fadeOut = true) =>
        (shake, shakeSeconds, shakeStart) = (new(new Vector2(strength), swings, randomness, fadeOut), seconds, Time.ExactNow);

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

    private Vector2 ShakeOffset =>
        shake is null || shakeSeconds <= 0f ? Vector2.Zero : shake.At((float)(Time.ExactNow - shakeStart) / shakeSeconds);

    // Insertion sort, since the list is short and almost sorted. Cameras of equal depth keep their order.
    private static void Sort()
    {
        for (var i = 1; i < Cameras.Count; i++)
            for (var j = i; j > 0 && Cameras[j - 1].Depth > Cameras[j].Depth; j--)
                (Cameras[j - 1], Cameras[j]) = (Cameras[j], Cameras[j - 1]);
    }
}
