using System.Collections;

namespace Vantoria.Battle;

/// <summary>Lets the player try the ship that the current campaign level unlocks.</summary>
public sealed class AdvertiseNewShipCanUnlock : Component
{
    private const float HeightAboveScreen = 1f, SuperPowerDelay = 3f;

    private readonly List<string> listShipAdvertise = ["ship_4", "ship_5", "ship_6"];

    public required IWaveInfoProvider waveInfoProvider;

    /// <summary>Id of the locked ship that the player can try in the last wave. Null until its pickup has dropped.</summary>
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
        // The provider may update its wave index later in this frame.
        yield return WaitEndOfFrame.Instance;
        if (waveInfoProvider.GetTotalWave() != waveInfoProvider.GetCurrentWaveIndex() + 1 || FindNewShip() is not { } shipId) yield break;
        shipIdToAdvertise = shipId;
        var position = ScreenInWorld.Instance.TopMiddle + new Vector2(Rng.Range(-2, 2), HeightAboveScreen);
        DropItemManager.Instance?.DropShip(shipId, position);
        yield return new WaitSeconds(SuperPowerDelay);
        DropItemManager.Instance?.DropSuperPower(position);
    }

    private string? FindNewShip()
    {
        var completed = CampaignLevelDI.MaxLevelCompleted;
        if (completed >= GlobalVariable.campaignLevelSelected) return null;
        var id = ShipTable.GetShipIdByRequiredCampaignLevelToUnlock(completed + 1);
        return id is not null && listShipAdvertise.Contains(id) && !ShipDI.IsShipUnlocked(id) ? id : null;
    }
}
