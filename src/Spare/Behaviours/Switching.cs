using System.Collections;

namespace Vantoria.Framework
{
    /// <summary>Lets an effect run out after a while.</summary>
    public sealed class StopParticleAfter : Component
    {
        public float afterSeconds = 4f;

        /// <summary>Counts real time.</summary>
        public bool ignoreTimeScale;

        public required ParticleEmitter particleSystem;

        protected override void OnStart() => this.StartTimer(afterSeconds, particleSystem.Stop, ignoreTimeScale);
    }

    /// <summary>Writes into the log what happens to its object: for a developer who looks for a lost contact.</summary>
    public sealed class LogCollider : Component
    {
        protected override void OnEnabled() => Log.Info("On Enable");

        protected override void OnDisabled() => Log.Info("On Disable");

        protected override void OnTriggerEnter(Collider other) => Log.Info($"OnTriggerEnter: {other.Name}", other);
    }
}

namespace Helpers
{
    /// <summary>Switches another object on a frame after itself, and off together with itself.</summary>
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
