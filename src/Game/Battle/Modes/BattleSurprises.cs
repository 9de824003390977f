using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// In the last wave of a new campaign level the player may fly the ship that the level is about to open to him.
/// </summary>
public sealed class AdvertiseNewShipCanUnlock : Component
{
    private const float AboveScreen = 1f, PowerFollows = 3f;

    private readonly List<string> listShipAdvertise = ["ship_4", "ship_5", "ship_6"];

    public required IWaveInfoProvider waveInfoProvider;

    /// <summary>None until one is chosen in this battle.</summary>
    public string? shipIdToAdvertise { get; private set; }

    protected override void OnStart()
    {
        GlobalStream.Battle.onWaveStart.SubscribeUntilDestroy(_ => StartRoutine(DropNewShip()), this);
        GlobalStream.Battle.onPopupWinOpened.SubscribeUntilDestroy(() =>
        {
            if (shipIdToAdvertise is { } id && BattleExits.offerShip is { } offer) StartRoutine(offer(id));
        }, this);
    }

    private IEnumerator DropNewShip()
    {
        // The mode counts the wave that starts only after it has told of it.
        yield return WaitEndOfFrame.Instance;
        if (waveInfoProvider.GetTotalWave() != waveInfoProvider.GetCurrentWaveIndex() + 1 || FindNewShip() is not { } shipId) yield break;
        shipIdToAdvertise = shipId;
        var place = ScreenInWorld.Instance.TopMiddle + new Vector2(Rng.Range(-2, 2), AboveScreen);
        DropItemManager.Instance?.DropShip(shipId, place);
        yield return new WaitSeconds(PowerFollows);
        DropItemManager.Instance?.DropSuperPower(place);
    }

    private string? FindNewShip()
    {
        var completed = CampaignLevelDI.MaxLevelCompleted;
        if (completed >= GlobalVariable.campaignLevelSelected) return null;
        var id = ShipTable.GetShipIdByRequiredCampaignLevelToUnlock(completed + 1);
        return id is not null && listShipAdvertise.Contains(id) && !ShipDI.IsShipUnlocked(id) ? id : null;
    }
}

/// <summary>Starts the slow time that the player brought along as soon as there is somebody to dodge.</summary>
public sealed class AutoTriggerItemSlowTimeInGameIfEquipped : Component
{
    private const float FirstLook = 1.5f, BetweenLooks = 0.2f, Reaction = 0.5f;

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
        yield return new WaitRealSeconds(FirstLook);
        while (ScreenInWorld.Instance.FindOneInScreen(LayerLibrary.EnemyMask) is null) yield return new WaitRealSeconds(BetweenLooks);
        yield return new WaitRealSeconds(Reaction);
        // Who fell at once gets it after the revive.
        while (PlayerShipSingleton.GetShipObject(0) is { ActiveInHierarchy: false }) yield return new WaitRealSeconds(BetweenLooks);
        if (PlayerShipSingleton.GetShipObject(0)?.GetComponentManaged<SlowTimeWhenTouchUp>() is not { IsRunning: false } booster) yield break;
        booster.StartBoost();
        Log.Info("Kích hoạt slow time");
    }
}
