using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>One corner of what is drawn.</summary>
public struct Vertex
{
    public Vector2 Position;
    public Vector2 Uv;
    public Color Color;
}

public enum BlendMode { Normal, Additive }

/// <summary>Puts the frame's picture together and hands it to the window, if there is one.</summary>
public static class Picture
{
    /// <summary>The fixed portrait area that the window shows, in reference pixels.</summary>
    public static readonly Vector2 ReferenceSize = new(720f, 1280f);

    /// <summary>Reference pixels in a world unit.</summary>
    public const float PixelsPerUnit = 100f;

    internal static void Compose() { }

    internal static void Reset() { }
}
