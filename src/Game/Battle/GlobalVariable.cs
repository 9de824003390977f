namespace Vantoria;

/// <summary>The player's choices for the next battle. The menus set them before the scene loads.</summary>
public static class GlobalVariable
{
    public const string StarterShip = "ship_1";

    public static int campaignLevelSelected = 1;

    /// <summary>Unused, because the loaded scene determines the mode. Always Campaign.</summary>
    public static GameModeType gameModeTypeSelected;

    public static int bossLevelSelected = 1;
    public static int endlessStageSelected = 1;

    static GlobalVariable() => Statics.OnReset(() =>
        (campaignLevelSelected, gameModeTypeSelected, bossLevelSelected, endlessStageSelected) = (1, GameModeType.Campaign, 1, 1));

    public static class Battle
    {
        /// <summary>True once the pickup of the equipped super power has been dropped. It appears only once per battle.</summary>
        public static bool droppedSuperPowerEquipped;

        public static bool droppedBulletLevelUpEquipped;
        public static DifficultType difficult;

        private static List<string> listItemEquipped = [StarterShip];

        // Separate from the outer class, whose static constructor does not run if only this class is used.
        static Battle() => Statics.OnReset(() =>
        {
            Clear();
            SetListItemEquipped([StarterShip]);
        });

        public static bool IsEquipSuperPower => listItemEquipped.Contains(GameItemIdCommon.superPower);
        public static bool IsEquipBulletLevelUp => listItemEquipped.Contains(GameItemIdCommon.bulletLevelUp);
        public static bool IsEquipLife => listItemEquipped.Contains(GameItemIdCommon.life);
        public static bool IsEquipSlowTime => listItemEquipped.Contains(GameItemIdCommon.slowTime);

        /// <summary>Returns a copy of the equipped items: the boosters, then the ship.</summary>
        public static List<string> GetListItemEquipped() => [.. listItemEquipped];

        /// <param name="items">Boosters, then the ship. The list itself is stored, not a copy.</param>
        public static void SetListItemEquipped(List<string> items) => listItemEquipped = items;

        public static string? GetShipIdEquipped() => listItemEquipped.Find(id => GameItemTable.GetType(id) == GameItemType.Ship);

        /// <summary>Returns the id of the current ship. It differs from the equipped ship if a pickup has switched ships.</summary>
        public static string? GetCurrentShipId()
        {
            if (PlayerShipSingleton.listShip.Count > 1) Log.Error("Chưa code trường hợp có từ 2 player trở lên -> mặc định lấy ship 1");
            return PlayerShipSingleton.GetShipObject(0)?.Get<ShipManager>()?.GetCurrentShipIdActive();
        }

        /// <summary>Removes all equipped items and resets the difficulty to Easy. The selected level and stage are kept.</summary>
        public static void Clear()
        {
            listItemEquipped.Clear();
            (droppedSuperPowerEquipped, droppedBulletLevelUpEquipped, difficult) = (false, false, DifficultType.Easy);
        }
    }
}
