namespace Vantoria.Framework
{
    /// <summary>Rotates at a constant speed.</summary>
    public sealed class AutoRotate : Component
    {
        /// <summary>Rotation speed in degrees per second.</summary>
        public float _speed = 100f;

        public bool resetRotationOnEnable;

        protected override void OnEnabled()
        {
            if (resetRotationOnEnable) Transform.LocalRotation = 0f;
        }

        protected override void OnUpdate() => Transform.LocalRotation += _speed * Time.Delta;
    }
}

namespace Helpers
{
    /// <summary>Swings back and forth between two angles.</summary>
    public sealed class AutoRotateSwing2D : Component
    {
        private float rotationSign;

        /// <summary>Rotation speed in degrees per second.</summary>
        public float rotationSpeed = 360f;

        /// <summary>One end of the swing in degrees. At 0 degrees, the object points up.</summary>
        public float fromAngle = -15f;
        public float toAngle = 15f;

        public float startAngle;
        public float startSign = 1f;

        protected override void OnEnabled()
        {
            rotationSign = startSign;
            Transform.Rotation = startAngle;
        }

        protected override void OnUpdate()
        {
            var (low, high) = (Vector2.UnitY.Rotated(fromAngle), Vector2.UnitY.Rotated(toAngle));
            if (low.AngleTo(high) < 0f) (low, high) = (high, low);
            if (rotationSign > 0f && Transform.Up.AngleTo(high) < 0f) rotationSign = -1f;
            else if (rotationSign < 0f && Transform.Up.AngleTo(low) > 0f) rotationSign = 1f;
            Transform.Rotation += rotationSpeed * rotationSign * Time.Delta;
        }
    }
}
