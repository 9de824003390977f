using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Directions and angles in degrees; positive turns counter-clockwise.</summary>
public static class Vectors
{
    private const float Degree = MathF.PI / 180f;

    extension(Vector2 v)
    {
        public Vector2 Rotated(float degrees)
        {
            if (degrees == 0f) return v;
            var (sin, cos) = MathF.SinCos(degrees * Degree);
            return new Vector2(v.X * cos - v.Y * sin, v.X * sin + v.Y * cos);
        }

        /// <summary>Length 1, or zero for a vector too short to have a direction.</summary>
        public Vector2 Normalized
        {
            get
            {
                var length = v.Length();
                return length > 0.00001f ? v / length : Vector2.Zero;
            }
        }

        /// <summary>From -180 to 180: how far to turn this one to point like the other.</summary>
        public float AngleTo(Vector2 other) => MathF.Atan2(v.X * other.Y - v.Y * other.X, Vector2.Dot(v, other)) / Degree;

        /// <summary>Turned toward the other by no more than this, and never past it.</summary>
        public Vector2 RotatedToward(Vector2 other, float atMostDegrees) =>
            v.Rotated(Math.Clamp(v.AngleTo(other), -atMostDegrees, atMostDegrees));
    }
}
