using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>The last popup before a battle, where the player selects a ship and boosters.</summary>
public abstract class PopupPreBattle : Component
{
    /// <summary>Opacity of an option that is still locked.</summary>
    internal const float LockedAlpha = 0.5f;

    /// <summary>True once a battle is paid for and its scene is loading.</summary>
    private bool isLeaving;

    public required ViewAnim viewAnim { get; init; }
    public required TextLabelLocalization textTitle { get; init; }
    public required Button buttonFight { get; init; }
    public required Button buttonBack { get; init; }
    public required ItemBoosterSelector itemBoosterSelector { get; init; }
    public required ShipSelectorForPreBattle shipSelector { get; init; }

    /// <summary>Called instead of closing the popup the next time the player goes back.</summary>
    public Action? overrideBackActionOnce;

    public ViewAnim ViewAnim => viewAnim;

    protected abstract int Energy { get; }

    /// <summary>Name under which this popup is recorded in the currency statistics.</summary>
    protected abstract string Where { get; }

    protected abstract string BattleScene { get; }

    public void Back()
    {
        if (EngineActionExtension.TakeAndClear(ref overrideBackActionOnce) is { } back) back();
        else viewAnim.Close();
    }

    /// <summary>Sets the level or stage to play. Called before the ship and the boosters are set.</summary>
    protected abstract void SelectBattle();

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => OnOpen());
        buttonFight.Clicked.Add(ButtonFight_OnClick);
        buttonBack.Clicked.Add(Back);
        shipSelector.onShipSelected += OnShipSelected;
    }

    protected virtual void OnOpen()
    {
        isLeaving = false;
        StartRoutine(SelectRememberedShip());
    }

    private static void OnShipSelected(string id) => ShipDI.shipIdSelected = id;

    private bool HasEnergy => EnergyDI.IsInfiniteEnergy || EnergyDI.Amount >= Energy;

    private IEnumerator SelectRememberedShip()
    {
        yield return WaitEndOfFrame.Instance;
        shipSelector.SelectShip(ShipDI.shipIdToFly);
    }

    private void ButtonFight_OnClick()
    {
        if (isLeaving || shipSelector.GetShipIdSelected() is not { } shipId) return;
        if (!ShipDI.CanFly(shipId))
        {
            ToastMultiple.Show_L_UI("ban khong du ve su dung tau");
            return;
        }
        PopupBuyEnergyManager.StartOrOffer(() => FightIfHasEnergy(shipId), giveUp: Back);
    }

    private bool FightIfHasEnergy(string shipId)
    {
        if (!HasEnergy) return false;
        Fight(shipId);
        return true;
    }

    private void Fight(string shipId)
    {
        if (isLeaving || !TryPrepare(shipId)) return;
        isLeaving = true;
        SceneTransitioner.Default.LoadSceneAsync(BattleScene);
    }

    /// <summary>Pays for the battle and sets it up. Charges either the whole price or nothing.</summary>
    private bool TryPrepare(string shipId)
    {
        var boosters = itemBoosterSelector.GetListSelected();
        var spent = boosters.FindAll(id => !BoosterDI.IsUseFree(id));
        var ticket = ShipDI.IsUseFree(shipId) ? null : ShipTable.GetTicketUseId(shipId);
        return SaveGame.Default.Change(() =>
        {
            if (!HasEnergy || !ShipDI.CanFly(shipId) || !spent.TrueForAll(id => GameItemDI.IsEnough(id, 1f)))
            {
                ToastMultiple.Show_L_UI("da co loi xay ra, thu lai sau");
                return false;
            }
            GlobalVariable.Battle.Clear();
            SelectBattle();
            GlobalVariable.Battle.SetListItemEquipped([.. boosters, shipId]);
            foreach (var id in spent)
            {
                GameItemDI.MinusItem(id, 1f, Where, "fight");
                GlobalStream.Battle.onUseBooster.Emit(id);
            }
            if (ticket is not null) GameItemDI.MinusItem(ticket, 1f, Where, "fight");
            EnergyDI.MinusEnergy(Energy);
            return true;
        });
    }
}
