using System.Collections;

namespace Vantoria.Battle;

/// <summary>Plays the idle animations one after another, on all skeletons at the same time.</summary>
public sealed class ShipAnimationTween : Component
{
    private const int DelayFrames = 30, AnimationCount = 6;
    private const float CrossfadeSeconds = 0.25f;

    /// <summary>Seconds for which each animation plays after its crossfade.</summary>
    public float restTime = 0.1f;

    public List<Skeleton> listSkeletonAnimation = [];

    protected override void OnStart() => StartRoutine(Run());

    private IEnumerator Run()
    {
        for (var i = 0; i < DelayFrames; i++) yield return WaitEndOfFrame.Instance;
        for (var i = 1; i <= AnimationCount; i++)
        {
            foreach (var skeleton in listSkeletonAnimation) skeleton.Play($"idle_{i}", mix: CrossfadeSeconds);
            yield return new WaitSeconds(restTime + CrossfadeSeconds);
        }
    }
}
