using System.Collections;
using System.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>The hangar's ship view, where the player selects, unlocks, upgrades and evolves ships.</summary>
public sealed class UpgradeShipViewManager : Component
{
    private readonly Disposables disposables = new();

    static UpgradeShipViewManager() => Statics.OnReset(() => selectShipIdWhenOpen = null);

    /// <summary>Id of the ship to select the next time the view opens. Null selects the first one.</summary>
    public static string? selectShipIdWhenOpen { get; set; }

    public required ViewAnim viewAnim { get; init; }
    public required Image imageShip { get; init; }
    public required TextLabelLocalization textShipName { get; init; }
    public required ProgressBar shipStarProgressor { get; init; }
    public required Label textEvolutionStoneAmount { get; init; }
    public required Image imageEvolutionStone { get; init; }
    public required Button buttonOpenFusionEvolutionStone { get; init; }
    public required ListShipUI listShipBottomUI { get; init; }
    public required Button buttonPrev { get; init; }
    public required Button buttonNext { get; init; }
    public required ShipUpgradePowerUI shipUpgradePowerUI { get; init; }
    public required ShipUpgradeBulletUI shipUpgradeBulletUI { get; init; }
    public required UnlockShipUI unlockShipUI { get; init; }
    public required ShipEvolutionUI shipEvolutionUI { get; init; }
    public required Button buttonTry { get; init; }
    public required Button buttonSkin { get; init; }

    public string? currentShipId => listShipBottomUI.shipIdSelected;

    private static int LastIndex => ShipTable.Rows.Count - 1;

    /// <summary>True if all upgrades of the ship are at their highest level.</summary>
    public static bool IsComplete(string shipId) =>
        ShipDI.IsShipUnlocked(shipId) && ShipDI.IsReachMaxPowerLevel(shipId) && ShipDI.IsReachMaxBulletLevel(shipId);

    public void SelectShip(string shipId) => listShipBottomUI.SelectShip(shipId);

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => StartRoutine(SelectFirst()));
        buttonPrev.Clicked.Add(() => SelectNeighbour(-1));
        buttonNext.Clicked.Add(() => SelectNeighbour(1));
        listShipBottomUI.onShipSelected += UpdateView;
        buttonTry.Clicked.Add(() => TryModeManager.TryShip(currentShipId!));
        buttonSkin.Clicked.Add(() => ToastMultiple.Show_L_UI("coming soon..."));
        buttonOpenFusionEvolutionStone.Clicked.Add(OpenFusion);
        shipUpgradePowerUI.onUpgrade += OnUpgradeShip;
        shipUpgradeBulletUI.onUpgrade += OnUpgradeShip;
        shipEvolutionUI.onEvolve += OnEvolveShip;
    }

    protected override void OnEnabled()
    {
        GameItemDI.onAmountChanged.Subscribe(OnGameItemAmountChanged).AddTo(disposables);
        ShipDI.onUnlockShip.Subscribe(OnUnlockShip).AddTo(disposables);
        if (currentShipId is { } ship) SelectShip(ship);
    }

    protected override void OnDisabled() => disposables.Dispose();

    private IEnumerator SelectFirst()
    {
        yield return WaitEndOfFrame.Instance;
        SelectShip(string.IsNullOrEmpty(selectShipIdWhenOpen) ? ShipTable.Rows[0].Id : selectShipIdWhenOpen);
        selectShipIdWhenOpen = null;
    }

    private void SelectNeighbour(int step) => SelectShip(ShipTable.Rows[Math.Clamp(ShipTable.GetIndex(currentShipId!) + step, 0, LastIndex)].Id);

    private void UpdateView(string shipId)
    {
        var row = ShipTable.GetRowById(shipId)!;
        imageShip.Sprite = row.Icon;
        textShipName.SetKey(GameItemTable.GetKeyName(shipId), TextGroup.Name);
        shipStarProgressor.Value = row.Star;
        imageEvolutionStone.Sprite = GameItemTable.GetIcon(row.EvolutionStoneId);
        ShowStones(GameItemDI.GetAmount(row.EvolutionStoneId));
        ShowPanels(shipId);
        var index = ShipTable.GetIndex(shipId);
        buttonPrev.Object.Active = index > 0;
        buttonNext.Object.Active = index < LastIndex;
        ShipPreviewer.Instance?.SwitchShip(shipId);
        Object.Refresh();
    }

    private void ShowPanels(string shipId)
    {
        var isUnlocked = ShipDI.IsShipUnlocked(shipId);
        var isComplete = IsComplete(shipId);
        unlockShipUI.Object.Active = !isUnlocked;
        shipEvolutionUI.Object.Active = isComplete;
        shipUpgradePowerUI.Object.Active = shipUpgradeBulletUI.Object.Active = isUnlocked && !isComplete;
        if (!isUnlocked)
        {
            unlockShipUI.SetShipId(shipId);
        }
        else if (isComplete)
        {
            shipEvolutionUI.SetShipId(shipId);
        }
        else
        {
            shipUpgradePowerUI.SetShipId(shipId);
            shipUpgradeBulletUI.SetShipId(shipId);
        }
    }

    private void ShowStones(float amount) => textEvolutionStoneAmount.Text = amount.ToString(CultureInfo.InvariantCulture);

    private void OnGameItemAmountChanged(GameItemAmountChangedData change)
    {
        if (currentShipId is { } ship && change.id == ShipTable.GetEvolutionStoneId(ship)) ShowStones(change.currentAmount);
    }

    private void OnUnlockShip(string shipId)
    {
        if (shipId != currentShipId) return;
        SelectShip(shipId);
        HangarPurchase.DelayNextPurchase();
    }

    private void OnUpgradeShip()
    {
        if (currentShipId is not { } ship || !IsComplete(ship)) return;
        ShowPanels(ship);
        HangarPurchase.DelayNextPurchase();
    }

    private void OnEvolveShip() => ShipPreviewer.Instance?.SetEvolutionLevel(ShipDI.GetEvolutionLevel(currentShipId!));

    /// <summary>Opens the fusion popup with the stones that can be fused into this ship's stone.</summary>
    private void OpenFusion()
    {
        var previous = Math.Max(0, ShipTable.GetIndex(currentShipId!) - 1);
        PopupFusionEvolutionStone.OpenStatic(ShipTable.Rows[previous].EvolutionStoneId);
    }
}
