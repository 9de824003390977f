namespace Vantoria.Battle;

/// <summary>Provides the current wave and the total number of waves.</summary>
public interface IWaveInfoProvider
{
    /// <summary>Returns the index of the current wave, starting at 0.</summary>
    int GetCurrentWaveIndex();

    int GetTotalWave();
}

/// <summary>Displays stats of the current ship.</summary>
public interface IShipDisplay
{
    void SetShipAttribute(ObjectAttribute newShipAttribute);
}

/// <summary>Displays a boss's hit points.</summary>
public interface IBossHpBar
{
    /// <summary>Remaining fraction of the boss's hit points, from 0 to 1.</summary>
    float hpRemainingNormalized { get; }
}

/// <summary>Pause popup of a battle. The battle sets the callbacks for its buttons.</summary>
public interface IPopupPause
{
    Action? resume { get; set; }
    Action? replay { get; set; }
    Action? returnToMainMenu { get; set; }

    void Open();

    void OpenInstant();

    void SetActiveButtonReplay(bool active);
}

public enum DecideType { Null = -1, Revive, NotRevive }

/// <summary>Popup that asks whether to revive the ship.</summary>
public interface IPopupRevive
{
    bool IsWaitingDecide { get; }
    ReviveBy LastReviveBy { get; }

    WaitToken<DecideType> Open(BattleStatus battleStatus, MoneyObject price);

    WaitToken<DecideType> OpenFree(BattleStatus battleStatus);
}

public interface IPopupWin
{
    Action? nextLevel { get; set; }
    Action? replay { get; set; }
    Action? returnToMainMenu { get; set; }

    bool IsOpened { get; }

    void Show(BattleStatus battleStatus);

    /// <summary>Enables or disables the buttons. They are disabled while other popups are open on top.</summary>
    void SetInteractable(bool interactable);

    void SetActiveButtonReplayActive(bool active);
}

public interface IPopupLose
{
    Action? replayLevel { get; set; }
    Action? returnToMainMenu { get; set; }

    /// <summary>Energy that a replay costs.</summary>
    int energy { get; set; }

    void Show(BattleStatus battleStatus, int level);
}

/// <summary>Scene objects that every battle needs.</summary>
/// <param name="ShipDisplays">Displays of the ship's stats, for example bullet level and lives.</param>
public sealed record BattleParts(
    ShipSpawner ShipSpawner, IPopupWin PopupWin, IPopupLose PopupLose, IPopupRevive PopupRevive, IPopupPause PopupPause, Button ButtonPause,
    List<IShipDisplay> ShipDisplays);

/// <summary>Describes a win for the popups that follow the win popup.</summary>
public readonly record struct WinInfo(GameModeType mode, int level, bool isFirstWin, List<GameItem> firstWinReward)
{
    public bool IsNewInCampaign => isFirstWin && mode == GameModeType.Campaign;
}

/// <summary>Callbacks with which a battle opens other screens. The screens set them at startup.</summary>
public static class BattleExits
{
    static BattleExits() => Statics.OnReset(() =>
    {
        prepare = null;
        leave = null;
        leaveTry = null;
        offerShip = null;
        withWin.Clear();
        afterWin.Clear();
    });

    /// <summary>Opens the screen that prepares a battle at the given level or stage.</summary>
    public static Action<GameModeType, int>? prepare { get; set; }

    /// <summary>Leaves a battle. Called with its mode, and with true to open the main menu instead of the mode's selection screen.</summary>
    public static Action<GameModeType, bool>? leave { get; set; }

    /// <summary>Returns from trial mode to the screen that offers the ship or drone with the given id.</summary>
    public static Action<TryModeType, string>? leaveTry { get; set; }

    /// <summary>Offers to unlock the ship that the player has tried. Called with the ship's id.</summary>
    public static Func<string, System.Collections.IEnumerator>? offerShip { get; set; }

    /// <summary>Callbacks that grant additional rewards for a win. These rewards are saved together with those of the battle.</summary>
    public static List<Action<WinInfo>> withWin { get; } = [];

    /// <summary>Callbacks that open popups after the win popup. They return null to show nothing.</summary>
    public static List<Func<WinInfo, WaitTokenBase?>> afterWin { get; } = [];
}
