namespace Vantoria;

/// <summary>Events through which features communicate. Objects of a scene must subscribe with SubscribeUntilDestroy.</summary>
public static partial class GlobalStream
{
    public static partial class Battle
    {
        /// <summary>Emits the ship when it has lost its last life.</summary>
        public static readonly Subject<SceneObject> onShipDead = new();

        /// <summary>Emits the ship when it has lost a life but has others left.</summary>
        public static readonly Subject<SceneObject> onShipLostLife = new();

        /// <summary>Raised after a ship has used a bomb. The value is the ship.</summary>
        public static readonly Subject<SceneObject> onBomb = new();

        public static readonly Subject onRevive = new();
        public static readonly Subject onWin = new();
        public static readonly Subject onLose = new();

        /// <summary>Emits the level number when a campaign level is won.</summary>
        public static readonly Subject<int> onWinCampaignLevel = new();

        /// <summary>Emits the level number when a boss level is won.</summary>
        public static readonly Subject<int> onWinBossMode = new();

        /// <summary>Emits the stage number when an endless stage is won.</summary>
        public static readonly Subject<int> onWinEndlessMode = new();

        public static readonly Subject onPopupWinOpened = new();

        /// <summary>Emits the item id when a paid or free booster is used in a battle.</summary>
        public static readonly Subject<string> onUseBooster = new();

        public static readonly Subject<GameModeType> onEnterGameMode = new();
    }

    public static class Hangar
    {
        /// <summary>Emits every unlock and upgrade in the hangar.</summary>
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
