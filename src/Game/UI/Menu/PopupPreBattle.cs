using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>The last screen before a battle: which ship flies, what it takes along, and what all of it costs.</summary>
public abstract class PopupPreBattle : Component
{
    /// <summary>Opacity of a choice that the player cannot make yet.</summary>
    internal const float ClosedAlpha = 0.5f;

    /// <summary>A battle was paid for, and its scene is on the way.</summary>
    private bool isLeaving;

    public required ViewAnim viewAnim { get; init; }
    public required TextLabelLocalization textTitle { get; init; }
    public required Button buttonFight { get; init; }
    public required Button buttonBack { get; init; }
    public required ItemBoosterSelector itemBoosterSelector { get; init; }
    public required ShipSelectorForPreBattle shipSelector { get; init; }

    /// <summary>Where the next way back leads, when it is not just to close the popup.</summary>
    public Action? overrideBackActionOnce;

    public ViewAnim ViewAnim => viewAnim;

    protected abstract int Energy { get; }

    /// <summary>For the statistics.</summary>
    protected abstract string Where { get; }

    protected abstract string BattleScene { get; }

    public void Back()
    {
        if (EngineActionExtension.TakeAndClear(ref overrideBackActionOnce) is { } back) back();
        else viewAnim.Close();
    }

    /// <summary>Tells the battle what is played. The selection is empty, and ship and boosters follow.</summary>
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
        MainTopBarManager.OpenBeside(viewAnim);
        StartRoutine(SelectRememberedShip());
    }

    private static void OnShipSelected(string id) => ShipDI.shipIdSelected = id;

    private bool HasEnergy => EnergyDI.IsInfiniteEnergy || EnergyDI.Amount >= Energy;

    private IEnumerator SelectRememberedShip()
    {
        yield return WaitEndOfFrame.Instance;
        // Without a ticket his ship stays at home, and is chosen again as soon as he has one.
        shipSelector.SelectShip(ShipDI.shipIdToFly, isChoice: false);
    }

    private void ButtonFight_OnClick()
    {
        if (isLeaving || shipSelector.GetShipIdSelected() is not { } shipId) return;
        if (!ShipDI.CanFly(shipId))
        {
            ToastMultiple.Show_L_UI("ban khong du ve su dung tau");
            return;
        }
        PopupBuyEnergyManager.StartOrOffer(() => FightIfHasEnergy(shipId));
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

    /// <summary>Takes all of the price or nothing.</summary>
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
            foreach (var id in spent) GameItemDI.MinusItem(id, 1f, Where, "fight");
            foreach (var id in boosters) GlobalStream.Battle.onUseBooster.Emit(id);
            if (ticket is not null) GameItemDI.MinusItem(ticket, 1f, Where, "fight");
            EnergyDI.MinusEnergy(Energy);
            return true;
        });
    }
}
