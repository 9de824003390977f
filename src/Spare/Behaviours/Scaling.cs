namespace Vantoria.Framework
{
    /// <summary>Grows evenly from the moment it is switched on.</summary>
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
    /// <summary>Keeps its size in the world whatever its parents do.</summary>
    public sealed class KeepLossyScale : Component
    {
        private const float TooSmall = 1e-5f;

        public Vector2 lossyScale = Vector2.One;

        /// <summary>Takes the size that it has at first.</summary>
        public bool getLossyScaleWhenStart = true;

        protected override void OnStart()
        {
            if (getLossyScaleWhenStart) lossyScale = Transform.WorldScale;
        }

        protected override void OnUpdate()
        {
            var (now, local) = (Transform.WorldScale, Transform.LocalScale);
            // Below a parent without size nothing can have one; it comes back with the parent's.
            if (MathF.Abs(now.X) > TooSmall) local.X *= lossyScale.X / now.X;
            if (MathF.Abs(now.Y) > TooSmall) local.Y *= lossyScale.Y / now.Y;
            Transform.LocalScale = local;
        }
    }
}
