namespace Vantoria.Framework
{
    /// <summary>Stays where another object is.</summary>
    public sealed class AutoFollow : Component
    {
        private bool following;

        /// <summary>Follows the target of the template as soon as it is switched on.</summary>
        public bool activeOnEnable;

        public SceneObject? target;

        public void StartFollowing(SceneObject target)
        {
            this.target = target;
            following = true;
            Transform.Position = target.Transform.Position;
        }

        public void StopFollowing()
        {
            target = null;
            following = false;
        }

        protected override void OnEnabled() => following |= activeOnEnable && target.IsAlive();

        protected override void OnUpdate()
        {
            if (following && target.IsAlive()) Transform.Position = target.Transform.Position;
        }
    }

    public sealed class ConstantMove : Component
    {
        public Vector2 direction;

        /// <summary>Units a second.</summary>
        public float speed;

        protected override void OnUpdate() => Transform.Position += direction.Direction * (speed * Time.Delta);
    }

    /// <summary>Jumps about around its place.</summary>
    public sealed class RandomTransformLocalPositionInCircle : Component
    {
        private Vector2 originPos;
        private float lastTimeRandom = -999f;

        public float circleRadius = 1f;

        /// <summary>Seconds between two jumps.</summary>
        public float randomRestTime;

        protected override void OnStart() => originPos = Transform.LocalPosition;

        protected override void OnUpdate()
        {
            if (Time.Now - lastTimeRandom < randomRestTime) return;
            lastTimeRandom = Time.Now;
            Transform.LocalPosition = originPos + Rng.InCircle(circleRadius);
        }
    }
}

namespace Helpers
{
    /// <summary>Goes to and fro between the sides of the play area.</summary>
    public sealed class MoveXOnScreen : Component
    {
        private float direction = 1f;

        /// <summary>The width of what moves.</summary>
        public float sizeX = 2f;

        /// <summary>Units a second.</summary>
        public float moveSpeed = 1f;

        /// <summary>Room that stays free at the sides.</summary>
        public float padding;

        protected override void OnEnabled() => direction = Rng.Range(0, 2) == 0 ? -1f : 1f;

        protected override void OnUpdate()
        {
            var screen = ScreenInWorld.Instance;
            var (at, reach) = (Transform.Position, sizeX / 2f + padding);
            if (direction > 0f ? at.X + reach > screen.maxPosX : at.X - reach < screen.minPosX) direction = -direction;
            Transform.Position = at with { X = at.X + moveSpeed * direction * Time.Delta };
        }
    }
}
