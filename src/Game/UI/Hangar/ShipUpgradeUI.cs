using System.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>The price and the requirements of a ship's next level.</summary>
/// <param name="stones">Number of the ship's evolution stones needed in addition to the price.</param>
public readonly record struct ShipUpgradeStep(PriceData_GameItem price, int requiredCampaignLevel, int stones = 0);

/// <summary>Panel that shows and sells the next level of one ship property.</summary>
public abstract class ShipUpgradeUI : Component
{
    private readonly Disposables disposables = new();
    private ShipUpgradeStep? step;

    public required ProgressBar progressor { get; init; }

    /// <summary>Shown instead of the price at the highest level.</summary>
    public required SceneObject maxLevelUI { get; init; }

    public required ButtonBuyRequireLevel buttonUpgradeWithFragment { get; init; }

    /// <summary>Plays the level-up effect.</summary>
    public Action? upgradeVfx { get; init; }

    public Action? onUpgrade { get; set; }
    public string currentShipId { get; private set; } = "";

    private protected abstract string Where { get; }
    private protected abstract string MoneyId { get; }
    private protected abstract ButtonBuyRequireLevel MoneyButton { get; }

    public void InactiveAllButtonBuy() => MoneyButton.Object.Active = buttonUpgradeWithFragment.Object.Active = false;

    public virtual void SetShipId(string shipId)
    {
        var isSame = currentShipId == shipId;
        currentShipId = shipId;
        InactiveAllButtonBuy();
        if (ShipDI.GetShipDataUnlocked(shipId) is not { } ship) return;
        var (level, max) = (LevelOf(ship), MaxLevel(shipId));
        progressor.Max = max;
        if (isSame) progressor.MoveTo(level);
        else progressor.Value = level;
        step = level < max ? StepTo(shipId, level + 1) : null;
        maxLevelUI.Active = level >= max;
        if (step is not { } next) return;
        if (next.price.gameItemId != MoneyId && next.price.gameItemId != GameItemIdCommon.fragment)
        {
            Log.Error("Chưa code mua với gameItemID này: " + next.price.gameItemId);
            return;
        }
        var button = next.price.gameItemId == MoneyId ? MoneyButton : buttonUpgradeWithFragment;
        button.ShowPrice(next.price, next.requiredCampaignLevel, HasStones(next));
    }

    protected override void OnWake()
    {
        MoneyButton.ButtonAttached.Clicked.Add(() => Upgrade(MoneyId));
        buttonUpgradeWithFragment.ButtonAttached.Clicked.Add(() => Upgrade(GameItemIdCommon.fragment));
    }

    protected override void OnEnabled() => Holdings.OfPlayer.Listen(() =>
    {
        if (currentShipId.Length > 0) SetShipId(currentShipId);
    }).AddTo(disposables);

    protected override void OnDisabled() => disposables.Dispose();

    private protected abstract int LevelOf(ShipSgData ship);
    private protected abstract int MaxLevel(string shipId);
    private protected abstract ShipUpgradeStep? StepTo(string shipId, int level);
    private protected abstract bool RaiseLevel(string shipId);

    private protected bool HasStones(in ShipUpgradeStep next) => GameItemDI.GetAmountInt(GetStoneId(currentShipId)) >= next.stones;

    private protected static string GetStoneId(string shipId) => ShipTable.GetEvolutionStoneId(shipId) ?? "";

    private void Upgrade(string itemId)
    {
        if (step is not { } next || next.price.gameItemId != itemId)
        {
            Log.Error($"Ủa sao không phải upgrade bằng {itemId} mà lại bấm được nút upgrade with {itemId}!");
            return;
        }
        List<GameItem> price = [new(itemId, next.price.amount)];
        if (next.stones > 0) price.Add(new(GetStoneId(currentShipId), next.stones));
        var ship = currentShipId;
        if (!HangarPurchase.TryBuy(price, () => RaiseLevel(ship), Where, "upgrade with " + itemId)) return;
        SetShipId(ship);
        if (step is { } following && following.price.gameItemId != itemId) HangarPurchase.DelayNextPurchase();
        upgradeVfx?.Invoke();
        onUpgrade?.Invoke();
    }
}

/// <summary>Panel that upgrades the damage of the ship's shots.</summary>
public sealed class ShipUpgradePowerUI : ShipUpgradeUI
{
    public required ButtonBuyRequireLevel buttonUpgradeWithCoin { get; init; }

    private protected override string Where => "ship upgrade power";
    private protected override string MoneyId => GameItemIdCommon.coin;
    private protected override ButtonBuyRequireLevel MoneyButton => buttonUpgradeWithCoin;

    private protected override int LevelOf(ShipSgData ship) => ship.powerLevel;
    private protected override int MaxLevel(string shipId) => ShipUpgradePowerTable.GetMaxPowerLevel(shipId);
    private protected override bool RaiseLevel(string shipId) => ShipDI.UpgradePowerLevel(shipId);

    private protected override ShipUpgradeStep? StepTo(string shipId, int level) =>
        ShipUpgradePowerTable.GetRowByIdWithLog(shipId, level) is { PriceDataGameItem: { } price } row ? new(price, row.RequiredCampaignLevel) : null;
}

/// <summary>Panel for raising the maximum gun level that the ship can reach in a battle.</summary>
public sealed class ShipUpgradeBulletUI : ShipUpgradeUI
{
    public required ButtonBuyRequireLevel buttonUpgradeWithGem { get; init; }

    /// <summary>Localised text in which {0} is the number of evolution stones needed.</summary>
    public required TextLabelLocalization textRequiredEvolutionStone { get; init; }

    public required Image imageEvolutionStone { get; init; }

    /// <summary>
    /// Number of evolution stones that the upgrade costs. If the player has too few, <see cref="textRequiredEvolutionStone"/> is shown instead.
    /// </summary>
    public required Label textStonePrice { get; init; }

    /// <summary>Contains the icon and the labels of the price in evolution stones. Hidden if the upgrade needs none.</summary>
    public required SceneObject stonePrice { get; init; }

    private protected override string Where => "ship upgrade bullet";
    private protected override string MoneyId => GameItemIdCommon.gem;
    private protected override ButtonBuyRequireLevel MoneyButton => buttonUpgradeWithGem;

    public override void SetShipId(string shipId)
    {
        textRequiredEvolutionStone.Object.Active = stonePrice.Active = false;
        base.SetShipId(shipId);
    }

    private protected override int LevelOf(ShipSgData ship) => ship.maxBulletLevel;
    private protected override int MaxLevel(string shipId) => ShipUpgradeBulletTable.GetMaxMaxBulletLevel(shipId);
    private protected override bool RaiseLevel(string shipId) => ShipDI.UpgradeMaxBulletLevel(shipId);

    private protected override ShipUpgradeStep? StepTo(string shipId, int level)
    {
        if (ShipUpgradeBulletTable.GetRowByIdWithLog(shipId, level) is not { PriceDataGameItem: { } price } row) return null;
        var step = new ShipUpgradeStep(price, row.RequiredCampaignLevel, row.EvolutionStone);
        textRequiredEvolutionStone.SetParameters(step.stones);
        textRequiredEvolutionStone.Object.Active = !HasStones(step);
        textStonePrice.Text = step.stones.ToString(CultureInfo.InvariantCulture);
        textStonePrice.Object.Active = HasStones(step);
        stonePrice.Active = step.stones > 0;
        imageEvolutionStone.Sprite = GameItemTable.GetIcon(GetStoneId(shipId));
        return step;
    }
}
