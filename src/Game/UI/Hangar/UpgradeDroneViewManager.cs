using System.Collections;
using System.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>The hangar's drone view, where the player selects, unlocks and upgrades drones.</summary>
public sealed class UpgradeDroneViewManager : Component
{
    private readonly Disposables disposables = new();

    static UpgradeDroneViewManager() => Statics.OnReset(() => selectDroneIdWhenOpen = null);

    /// <summary>Id of the drone to select when the view next opens. Null selects the first one.</summary>
    public static string? selectDroneIdWhenOpen { get; set; }

    public required ViewAnim viewAnim { get; init; }
    public required Image imageDrone { get; init; }
    public required TextLabelLocalization textDroneName { get; init; }
    public required ProgressBar droneStarProgressor { get; init; }
    public required Label textDroneTicketAmount { get; init; }
    public required ListDroneUI listDroneBottomUI { get; init; }
    public required Button buttonPrev { get; init; }
    public required Button buttonNext { get; init; }
    public required DroneUpgradePowerUI droneUpgradePowerUI { get; init; }
    public required UnlockDroneUI unlockDroneUI { get; init; }
    public required Button buttonTry { get; init; }
    public required Button buttonSkin { get; init; }

    public string currentDroneId { get; private set; } = "";

    private static int LastIndex => DroneTable.Rows.Count - 1;

    public void SelectDrone(string droneId)
    {
        currentDroneId = droneId;
        listDroneBottomUI.SelectDrone(droneId);
        imageDrone.Sprite = DroneTable.GetIcon(droneId);
        textDroneName.SetKey(GameItemTable.GetKeyName(droneId), TextGroup.Name);
        droneStarProgressor.Value = DroneTable.GetRowById(droneId)?.Star ?? 0;
        var isUnlocked = DroneDI.IsDroneUnlocked(droneId);
        droneUpgradePowerUI.Object.Active = isUnlocked;
        unlockDroneUI.Object.Active = !isUnlocked;
        if (isUnlocked) droneUpgradePowerUI.SetDroneId(droneId);
        else unlockDroneUI.SetDroneId(droneId);
        var index = DroneTable.GetIndex(droneId);
        buttonPrev.Object.Active = index > 0;
        buttonNext.Object.Active = index < LastIndex;
        DronePreviewer.Instance?.SwitchDrone(droneId);
    }

    public void DroneItemUI_OnClick(DroneItemUI cell) => SelectDrone(cell.Id);

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => StartRoutine(SelectFirst()));
        buttonPrev.Clicked.Add(() => SelectNeighbour(-1));
        buttonNext.Clicked.Add(() => SelectNeighbour(1));
        listDroneBottomUI.onClickDroneItemUI += DroneItemUI_OnClick;
        buttonTry.Clicked.Add(() => TryModeManager.TryDrone(currentDroneId));
        buttonSkin.Clicked.Add(() => ToastMultiple.Show_L_UI("coming soon..."));
    }

    protected override void OnEnabled()
    {
        GameItemDI.onAmountChanged.Subscribe(change =>
        {
            if (change.id == GameItemIdCommon.droneTicket) ShowTickets(change.currentAmount);
        }).AddTo(disposables);
        DroneDI.onUnlockDrone.Subscribe(id =>
        {
            if (id != currentDroneId) return;
            SelectDrone(id);
            HangarPurchase.DelayNextPurchase();
        }).AddTo(disposables);
        ShowTickets(GameItemDI.GetAmount(GameItemIdCommon.droneTicket));
        if (currentDroneId.Length > 0) SelectDrone(currentDroneId);
    }

    protected override void OnDisabled() => disposables.Dispose();

    private IEnumerator SelectFirst()
    {
        yield return WaitEndOfFrame.Instance;
        SelectDrone(string.IsNullOrEmpty(selectDroneIdWhenOpen) ? DroneTable.Rows[0].Id : selectDroneIdWhenOpen);
        selectDroneIdWhenOpen = null;
    }

    private void SelectNeighbour(int step) => SelectDrone(DroneTable.Rows[Math.Clamp(DroneTable.GetIndex(currentDroneId) + step, 0, LastIndex)].Id);

    private void ShowTickets(float amount) => textDroneTicketAmount.Text = amount.ToString(CultureInfo.InvariantCulture);
}
