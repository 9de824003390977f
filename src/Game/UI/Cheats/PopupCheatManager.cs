using System.Collections;

namespace Vantoria.UI;

/// <summary>Popup that gives developers the items and levels they need to test any part of the game.</summary>
public sealed class PopupCheatManager : Component
{
    public const string ViewName = "popup cheat";

    private const int Energy = 20, Boosters = 5, Tickets = 10, Stones = 100;
    private const float ClipSeconds = 1.2f;

    private static readonly string[] BoosterIds =
    [
        GameItemIdCommon.boom, GameItemIdCommon.life, GameItemIdCommon.bulletLevelUp, GameItemIdCommon.shieldHp, GameItemIdCommon.superPower,
        GameItemIdCommon.slowTime,
    ];

    private Routine? crThamLam;

    /// <summary>A smiling face that is animated whenever a cheat button is pressed.</summary>
    public required SceneObject imageThamLam { get; init; }

    /// <summary>Logs the player into the social network. The result is the user's id.</summary>
    public required Func<WaitToken<string>> logIn { get; init; }

    public void PlusCoinWithEffect(int amount, Button from)
    {
        MoneyDI.PlusCoin(amount);
        MainTopBarManager.Instance?.PlusCoinEffect(amount, from.Transform.Position);
    }

    public void PlusGemWithEffect(int amount, Button from)
    {
        MoneyDI.PlusGem(amount);
        MainTopBarManager.Instance?.PlusGemEffect(amount, from.Transform.Position);
    }

    public void ButtonLoginFb_OnClick() => logIn().OnFinish(user =>
    {
        if (user.HasResulted) Log.Info("Fb UserId: " + user.Result);
    });

    public void PlusEnergy() => EnergyDI.PlusEnergy(Energy);

    public void PlusItemBooster() => PlusEach(BoosterIds, Boosters);

    public void Plus10TicketUseShip() => PlusEach(ShipTable.Rows.Select(row => row.TicketUseId), Tickets);

    public void ButtonPlus100EvolutionStone() => PlusEach(ShipTable.Rows.Select(row => row.EvolutionStoneId), Stones);

    public void ButtonPlus100Fragment() => PlusEach([GameItemIdCommon.fragment], Stones);

    public void ButtonPlus100DroneTicket() => PlusEach([GameItemIdCommon.droneTicket], Stones);

    public void UnlockAllLevel()
    {
        foreach (var row in CampaignLevelTable.Rows) CampaignLevelDI.SetLevelCompleted(row.Level, DifficultType.Easy);
        HomeViewManager.openGameModeWhenOpen = true;
        SceneTransitioner.Default.LoadSceneAsync(Scenes.Current.Name);
    }

    public void UnlockAllShip()
    {
        foreach (var row in ShipTable.Rows) ShipDI.UnlockShip(row.Id);
    }

    public void UnlockAllDrone()
    {
        foreach (var row in DroneTable.Rows) DroneDI.UnlockDrone(row.Id);
    }

    /// <summary>Plays the animation of a smiling face to confirm that a cheat button was pressed.</summary>
    public void NotifyThamLam()
    {
        crThamLam?.Stop();
        crThamLam = StartRoutine(PlayClip());
    }

    private static void PlusEach(IEnumerable<string> items, float amount)
    {
        foreach (var item in items) GameItemDI.PlusItem(item, amount);
    }

    private IEnumerator PlayClip()
    {
        imageThamLam.Active = false;
        imageThamLam.Active = true;
        yield return new WaitSeconds(ClipSeconds);
        imageThamLam.Active = false;
    }
}
