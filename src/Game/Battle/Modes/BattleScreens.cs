namespace Vantoria.Battle;

/// <summary>Which wave is on, for the banner.</summary>
public interface IWaveInfoProvider
{
    /// <summary>From 0.</summary>
    int GetCurrentWaveIndex();

    int GetTotalWave();
}

/// <summary>Shows something of the ship that flies.</summary>
public interface IShipDisplay
{
    void SetShipAttribute(ObjectAttribute newShipAttribute);
}

/// <summary>Shows a boss's hit points.</summary>
public interface IBossHpBar
{
    /// <summary>What is left of them, from 0 to 1.</summary>
    float hpRemainingNormalized { get; }
}

/// <summary>The pause popup, as the battle knows it. The battle adds what its buttons lead to.</summary>
public interface IPopupPause
{
    Action? resume { get; set; }
    Action? replay { get; set; }
    Action? returnToMainMenu { get; set; }

    void Open();

    void OpenInstant();

    /// <summary>Grey when there is nothing to repeat.</summary>
    void SetActiveButtonReplay(bool active);
}

public enum DecideType { Null = -1, Revive, NotRevive }

/// <summary>The question whether the ship goes on.</summary>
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

    /// <summary>False while further popups wait for their turn.</summary>
    void SetInteractable(bool interactable);

    /// <summary>Grey when there is nothing to repeat.</summary>
    void SetActiveButtonReplayActive(bool active);
}

public interface IPopupLose
{
    Action? replayLevel { get; set; }
    Action? returnToMainMenu { get; set; }

    /// <summary>What a replay costs.</summary>
    int energy { get; set; }

    void Show(BattleStatus battleStatus, int level);
}

/// <summary>What a scene gives to its battle, whatever the mode.</summary>
/// <param name="ShipDisplays">Bullet level, lives and whatever else shows the ship's stats.</param>
public sealed record BattleParts(
    ShipSpawner ShipSpawner, IPopupWin PopupWin, IPopupLose PopupLose, IPopupRevive PopupRevive, IPopupPause PopupPause, Button ButtonPause,
    List<IShipDisplay> ShipDisplays);

/// <summary>What was won, for the popups that follow the win popup.</summary>
public readonly record struct WinInfo(GameModeType mode, int level, bool isFirstWin, List<GameItem> firstWinReward)
{
    public bool IsNewInCampaign => isFirstWin && mode == GameModeType.Campaign;
}

/// <summary>
/// Where a battle leads to when it is over, and what comes before the player may choose. The screens fill it at the start of the game;
/// a battle knows none of them.
/// </summary>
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

    /// <summary>Asks what to take into a battle of this level or stage. Going back from there leads to <see cref="leave"/>, or into a battle that is not decided yet.</summary>
    public static Action<GameModeType, int>? prepare { get; set; }

    /// <summary>Back to where such battles are chosen, or home.</summary>
    public static Action<GameModeType, bool>? leave { get; set; }

    /// <summary>Back to where the ship or drone of this id was to be had.</summary>
    public static Action<TryModeType, string>? leaveTry { get; set; }

    /// <summary>Invites the player to unlock a ship that he could try in the battle; called once the win popup is open.</summary>
    public static Func<string, System.Collections.IEnumerator>? offerShip { get; set; }

    /// <summary>What else a win brings. It is saved together with the rewards, before anything of them is seen.</summary>
    public static List<Action<WinInfo>> withWin { get; } = [];

    /// <summary>The popups that follow the win popup, one after another; none for what has nothing to say. See <see cref="Shower"/>.</summary>
    public static List<Func<WinInfo, WaitTokenBase?>> afterWin { get; } = [];
}
