using System.Collections;

namespace Vantoria.Battle;

/// <summary>Starts the equipped slow-time booster shortly after the first enemy has appeared on the screen.</summary>
public sealed class AutoTriggerItemSlowTimeInGameIfEquipped : Component
{
    private const float FirstCheckDelay = 1.5f, CheckInterval = 0.2f, ReactionDelay = 0.5f;

    private bool triggered;

    protected override void OnWake() => GlobalStream.Battle.onWaveStart.SubscribeUntilDestroy(_ => Trigger(), this);

    private void Trigger()
    {
        if (triggered) return;
        triggered = true;
        if (GlobalVariable.Battle.IsEquipSlowTime) StartRoutine(StartWithFirstEnemy());
    }

    private static IEnumerator StartWithFirstEnemy()
    {
        yield return new WaitRealSeconds(FirstCheckDelay);
        while (ScreenInWorld.Instance.FindOneInScreen(LayerLibrary.EnemyMask) is null) yield return new WaitRealSeconds(CheckInterval);
        yield return new WaitRealSeconds(ReactionDelay);
        // If the ship is already destroyed, the booster starts after the revive.
        while (PlayerShipSingleton.GetShipObject(0) is { ActiveInHierarchy: false }) yield return new WaitRealSeconds(CheckInterval);
        if (PlayerShipSingleton.GetShipObject(0)?.GetComponentManaged<SlowTimeWhenTouchUp>() is not { IsRunning: false } booster) yield break;
        booster.StartBoost();
        Log.Info("Kích hoạt slow time");
    }
}
