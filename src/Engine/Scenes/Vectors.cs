using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Extension methods for directions and angles. Angles are in degrees, counter-clockwise.</summary>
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

        /// <summary>The vector scaled to a length of 1. Zero if the vector is too short.</summary>
        public Vector2 Normalized
        {
            get
            {
                var length = v.Length();
                return length > 0.00001f ? v / length : Vector2.Zero;
            }
        }

        /// <summary>Returns the angle from this vector to another one, from -180 to 180 degrees.</summary>
        public float AngleTo(Vector2 other) => MathF.Atan2(v.X * other.Y - v.Y * other.X, Vector2.Dot(v, other)) / Degree;

        /// <summary>Returns the vector, rotated towards another one by at most the given number of degrees.</summary>
        public Vector2 RotatedToward(Vector2 other, float atMostDegrees) =>
            v.Rotated(Math.Clamp(v.AngleTo(other), -atMostDegrees, atMostDegrees));
    }
}
