using System.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>Panel that sells a drone or its upgrade, either for coins and tickets or for fragments alone.</summary>
public abstract class DronePriceUI : Component
{
    private Disposable? disposable;

    public required Label textPriceDroneTicket { get; init; }
    public required Label textPriceCoin { get; init; }
    public required Label textPriceFragment { get; init; }
    public required GreyEffect buttonWithCoinGreyEffect { get; init; }
    public required GreyEffect buttonWithFragmentGreyEffect { get; init; }

    public string currentDroneId { get; private set; } = "";
    public int priceCoin { get; private set; }
    public int priceDroneTicket { get; private set; }
    public int priceFragment { get; private set; }

    private protected abstract string Where { get; }

    /// <summary>The action that is paid for: "unlock" or "upgrade".</summary>
    private protected abstract string Verb { get; }

    public void SetDroneId(string droneId)
    {
        currentDroneId = droneId;
        Fill();
    }

    protected override void OnWake()
    {
        buttonWithCoinGreyEffect.ButtonAttached!.Clicked.Add(() =>
            Buy([new(GameItemIdCommon.coin, priceCoin), new(GameItemIdCommon.droneTicket, priceDroneTicket)], "coin"));
        buttonWithFragmentGreyEffect.ButtonAttached!.Clicked.Add(() => Buy([new(GameItemIdCommon.fragment, priceFragment)], "fragment"));
    }

    protected override void OnEnabled() => disposable = Holdings.OfPlayer.Listen(() =>
    {
        if (currentDroneId.Length > 0) Fill();
    });

    protected override void OnDisabled() => disposable?.Dispose();

    private protected abstract void Fill();
    private protected abstract bool Deliver(string droneId);
    private protected abstract void OnDelivered();

    private protected void ShowPrices(int coin, int droneTicket, int fragment, Func<int, int, string> formatFragments, bool isAllowed = true)
    {
        (priceCoin, priceDroneTicket, priceFragment) = (coin, droneTicket, fragment);
        var owned = GameItemDI.GetAmountInt(GameItemIdCommon.fragment);
        textPriceDroneTicket.Text = droneTicket.ToString(CultureInfo.InvariantCulture);
        textPriceCoin.Text = coin.ToString(CultureInfo.InvariantCulture);
        textPriceFragment.Text = formatFragments(owned, fragment);
        buttonWithCoinGreyEffect.IsGrey = !isAllowed || GameItemDI.GetAmountInt(GameItemIdCommon.droneTicket) < droneTicket;
        buttonWithFragmentGreyEffect.IsGrey = !isAllowed || owned < fragment;
        HangarPurchase.MarkIfUnaffordable(textPriceCoin, buttonWithCoinGreyEffect, GameItemIdCommon.coin, coin);
    }

    private void Buy(List<GameItem> price, string with)
    {
        var drone = currentDroneId;
        if (HangarPurchase.TryBuy(price, () => Deliver(drone), Where, $"{Verb} with {with}")) OnDelivered();
    }
}

/// <summary>Panel that sells a locked drone. The previous drone in the list must be unlocked first.</summary>
public sealed class UnlockDroneUI : DronePriceUI
{
    /// <summary>Localised title in which {0} is the drone's name.</summary>
    public required TextLabelLocalization textTitle { get; init; }

    /// <summary>Localised text in which {0} is the name of the drone that must be unlocked first.</summary>
    public required TextLabelLocalization textRequiredPrevDrone { get; init; }

    private protected override string Where => "unlock drone";
    private protected override string Verb => "unlock";

    private protected override void Fill()
    {
        if (DroneTable.GetRowByIdWithLog(currentDroneId) is not { } row) return;
        textTitle.SetParameters(row.Name);
        var index = DroneTable.GetIndex(currentDroneId);
        var previous = index > 0 ? DroneTable.Rows[index - 1].Id : null;
        var isBlocked = previous is not null && !DroneDI.IsDroneUnlocked(previous);
        textRequiredPrevDrone.Object.Active = isBlocked;
        if (isBlocked) textRequiredPrevDrone.SetParameters(DroneTable.GetName(previous!));
        ShowPrices(row.Coin, row.DroneTicket, row.Fragment, (owned, price) => $"{owned}/{price}", !isBlocked);
    }

    private protected override bool Deliver(string droneId) => DroneDI.UnlockDrone(droneId);

    private protected override void OnDelivered() => ToastMultiple.Show_L_UI("unlock drone success");
}

/// <summary>Panel that shows a drone's power level and sells the next level.</summary>
public sealed class DroneUpgradePowerUI : DronePriceUI
{
    private string shownDroneId = "";

    public required ProgressBar progressor { get; init; }

    /// <summary>Replaces the prices once the drone has reached the highest level.</summary>
    public required SceneObject maxLevelUI { get; init; }

    /// <summary>Plays the level-up effect.</summary>
    public Action? upgradeVfx { get; init; }

    private protected override string Where => "drone upgrade power";
    private protected override string Verb => "upgrade";

    private protected override void Fill()
    {
        if (DroneDI.GetDroneDataUnlocked(currentDroneId) is not { } drone) return;
        progressor.Max = DroneDI.maxPowerLevel;
        if (shownDroneId == currentDroneId) progressor.MoveTo(drone.powerLevel);
        else progressor.Value = drone.powerLevel;
        shownDroneId = currentDroneId;
        var isMax = drone.powerLevel >= DroneDI.maxPowerLevel;
        maxLevelUI.Active = isMax;
        buttonWithCoinGreyEffect.Object.Active = buttonWithFragmentGreyEffect.Object.Active = !isMax;
        if (isMax || DroneUpgradeTable.GetRowByIdWithLog(currentDroneId) is not { } row) return;
        ShowPrices(row.Coin, row.DroneTicket, row.Fragment, (owned, price) => $"{price}/{owned}");
    }

    private protected override bool Deliver(string droneId) => DroneDI.UpgradePowerLevel(droneId);

    private protected override void OnDelivered()
    {
        Fill();
        upgradeVfx?.Invoke();
    }
}
