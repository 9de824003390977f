namespace Vantoria;

/// <summary>
/// What happens in the game, for all who want to know without knowing each other. The streams stay for the whole run;
/// whoever listens for one scene subscribes until his object is destroyed.
/// </summary>
public static partial class GlobalStream
{
    public static partial class Battle
    {
        /// <summary>The ship lost its last life.</summary>
        public static readonly Subject<SceneObject> onShipDead = new();

        /// <summary>The ship lost a life and flies on.</summary>
        public static readonly Subject<SceneObject> onShipLostLife = new();

        /// <summary>With the ship that let a bomb burst.</summary>
        public static readonly Subject<SceneObject> onBomb = new();

        public static readonly Subject onRevive = new();
        public static readonly Subject onWin = new();
        public static readonly Subject onLose = new();

        /// <summary>With the campaign level.</summary>
        public static readonly Subject<int> onWinCampaignLevel = new();

        /// <summary>With the boss level.</summary>
        public static readonly Subject<int> onWinBossMode = new();

        /// <summary>With the stage.</summary>
        public static readonly Subject<int> onWinEndlessMode = new();

        public static readonly Subject onPopupWinOpened = new();

        /// <summary>A booster was taken into a battle, from the player's stock or free; with its item id.</summary>
        public static readonly Subject<string> onUseBooster = new();

        public static readonly Subject<GameModeType> onEnterGameMode = new();
    }

    public static class Hangar
    {
        /// <summary>Each change with all that a record of it needs.</summary>
        public static readonly Subject<HangarReport> onReport = new();
    }

    public static class Setting
    {
        public static readonly Subject<bool> onBloomChanged = new();
    }

    public static class Cheat
    {
        public static readonly Subject<bool> onCheatStateChanged = new();
    }
}
