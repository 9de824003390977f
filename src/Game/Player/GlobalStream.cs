namespace Vantoria;

/// <summary>
/// Events of the game, for features that do not know each other. The streams exist as long as the game runs, so subscribers that belong to a scene
/// use SubscribeUntilDestroy.
/// </summary>
public static partial class GlobalStream
{
    public static partial class Battle
    {
        /// <summary>Emits a ship that has lost its last life.</summary>
        public static readonly Subject<SceneObject> onShipDead = new();

        /// <summary>Emits a ship that has lost a life but has others left.</summary>
        public static readonly Subject<SceneObject> onShipLostLife = new();

        /// <summary>Emits the ship that has used a bomb.</summary>
        public static readonly Subject<SceneObject> onBomb = new();

        public static readonly Subject onRevive = new();
        public static readonly Subject onWin = new();
        public static readonly Subject onLose = new();

        /// <summary>Emits the campaign level that was won.</summary>
        public static readonly Subject<int> onWinCampaignLevel = new();

        /// <summary>Emits the boss level that was won.</summary>
        public static readonly Subject<int> onWinBossMode = new();

        /// <summary>Emits the stage that was won.</summary>
        public static readonly Subject<int> onWinEndlessMode = new();

        public static readonly Subject onPopupWinOpened = new();

        /// <summary>Emits the item id of a booster that is used in a battle, whether it was paid for or free.</summary>
        public static readonly Subject<string> onUseBooster = new();

        public static readonly Subject<GameModeType> onEnterGameMode = new();
    }

    public static class Hangar
    {
        /// <summary>Emits each unlock and upgrade in the hangar.</summary>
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
