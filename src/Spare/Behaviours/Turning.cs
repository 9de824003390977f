namespace Vantoria.Framework
{
    /// <summary>Turns steadily.</summary>
    public sealed class AutoRotate : Component
    {
        /// <summary>Degrees a second.</summary>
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
    /// <summary>Swings between two angles and turns back once it has passed one.</summary>
    public sealed class AutoRotateSwing2D : Component
    {
        private float rotationSign;

        /// <summary>Degrees a second.</summary>
        public float rotationSpeed = 360f;

        /// <summary>Degrees from straight up.</summary>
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
