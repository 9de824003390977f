using System.Collections;

namespace Nimbrel.AdsSystem;

public static class AdsConst
{
    /// <summary>Seconds to wait after an ad has ended before the placement's next ad is loaded.</summary>
    public const float delayTimeLoadAfterEndShow = 3f;

    /// <summary>Seconds for which a closed ad is kept, because its last callbacks may come late.</summary>
    public const float delayTimeDestroyAdsCell = 1f;
}

public static class AdsUtility
{
    private const int DelayFrames = 10;

    /// <summary>Runs the action after a delay in real seconds, even if the scene changes.</summary>
    public static void CallDelay(float delayTime, Action action) => NimbrelRx.RunRoutine(Delay(delayTime, action));

    private static IEnumerator Delay(float delayTime, Action action)
    {
        for (var i = 0; i < DelayFrames; i++) yield return null;
        if (delayTime > 0f) yield return new WaitRealSeconds(delayTime);
        action();
    }
}
