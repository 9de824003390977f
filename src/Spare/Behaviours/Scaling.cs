namespace Vantoria.Framework
{
    /// <summary>Changes an object's scale at a constant rate, starting each time it is enabled.</summary>
    public sealed class ScaleOnEnable : Component
    {
        private float time;

        public Vector2 scaleStart = new(0.1f);
        public Vector2 scaleEnd = Vector2.One;
        public float scaleDuration = 3f;

        protected override void OnEnabled()
        {
            time = 0f;
            Transform.LocalScale = scaleStart;
        }

        protected override void OnUpdate()
        {
            time += Time.Delta;
            Transform.LocalScale = time < scaleDuration ? Vector2.Lerp(scaleStart, scaleEnd, time / scaleDuration) : scaleEnd;
        }
    }
}

namespace Helpers
{
    /// <summary>Keeps the world scale constant, regardless of the parents' scale.</summary>
    public sealed class KeepLossyScale : Component
    {
        private const float TooSmall = 1e-5f;

        public Vector2 lossyScale = Vector2.One;

        /// <summary>True to keep the world scale that the object has when it starts.</summary>
        public bool getLossyScaleWhenStart = true;

        protected override void OnStart()
        {
            if (getLossyScaleWhenStart) lossyScale = Transform.WorldScale;
        }

        protected override void OnUpdate()
        {
            var (worldScale, local) = (Transform.WorldScale, Transform.LocalScale);
            // The world scale cannot be corrected while a parent's scale is zero.
            if (MathF.Abs(worldScale.X) > TooSmall) local.X *= lossyScale.X / worldScale.X;
            if (MathF.Abs(worldScale.Y) > TooSmall) local.Y *= lossyScale.Y / worldScale.Y;
            Transform.LocalScale = local;
        }
    }
}
