using System.Collections;

namespace Nimbrel.AdsSystem;

public static class AdsConst
{
    /// <summary>Seconds from the end of a show until the next ad of its placement is loaded.</summary>
    public const float delayTimeLoadAfterEndShow = 3f;

    /// <summary>Seconds for which a network keeps an ad that was shown, since its last words may come late.</summary>
    public const float delayTimeDestroyAdsCell = 1f;
}

public static class AdsUtility
{
    private const int Frames = 10;

    /// <summary>Runs the action ten frames and so many real seconds later, whatever becomes of the scene.</summary>
    public static void CallDelay(float delayTime, Action action) => NimbrelRx.RunRoutine(Delay(delayTime, action));

    private static IEnumerator Delay(float delayTime, Action action)
    {
        for (var i = 0; i < Frames; i++) yield return null;
        if (delayTime > 0f) yield return new WaitRealSeconds(delayTime);
        action();
    }
}
