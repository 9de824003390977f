using System.Collections;

namespace Vantoria.Framework
{
    public sealed class StopParticleAfter : Component
    {
        public float afterSeconds = 4f;

        /// <summary>True to count real time instead of game time.</summary>
        public bool ignoreTimeScale;

        public required ParticleEmitter particleSystem;

        protected override void OnStart() => this.StartTimer(afterSeconds, particleSystem.Stop, ignoreTimeScale);
    }

    /// <summary>Logs when its object is enabled, disabled or touched, to help developers find missing collisions.</summary>
    public sealed class LogCollider : Component
    {
        protected override void OnEnabled() => Log.Info("On Enable");

        protected override void OnDisabled() => Log.Info("On Disable");

        protected override void OnTriggerEnter(Collider other) => Log.Info($"OnTriggerEnter: {Name}", this);
    }
}

namespace Helpers
{
    /// <summary>Activates another object one frame after this component is enabled.</summary>
    public sealed class EnableAfterFrame : Component
    {
        public required SceneObject obj;

        protected override void OnEnabled() => StartRoutine(Show());

        protected override void OnDisabled() => obj.Active = false;

        private IEnumerator Show()
        {
            yield return null;
            if (IsActiveAndEnabled) obj.Active = true;
        }
    }
}
