using System.Collections;

namespace Nimbrel.RemoteConfigSystem;

/// <summary>Manual test for the remote configuration. Logs one of its values after the fetch.</summary>
public sealed class TestRemoteConfig : Component
{
    protected override void OnStart() => StartRoutine(LogValue());

    private static IEnumerator LogValue()
    {
        yield return new WaitRealSeconds(1f);
        yield return RemoteConfigManager.WaitFetchConfigFinished();
        Log.Info("value: " + RemoteConfigManager.GetValue<string>("test_segment"));
    }
}
