namespace Vantoria;

/// <summary>
/// What the player chose in the menus for the next battle: which one, how hard, with what ship and boosters.
/// The menus write it just before the battle's scene loads; the battle only reads it.
/// </summary>
public static class GlobalVariable
{
    public const string StarterShip = "ship_1";

    public static int campaignLevelSelected = 1;

    /// <summary>No menu writes it: every battle drops what campaign battles drop.</summary>
    public static GameModeType gameModeTypeSelected;

    public static int bossLevelSelected = 1;
    public static int endlessStageSelected = 1;

    static GlobalVariable() => Statics.OnReset(() =>
    {
        (campaignLevelSelected, gameModeTypeSelected, bossLevelSelected, endlessStageSelected) = (1, GameModeType.Campaign, 1, 1);
        Battle.Clear();
        Battle.SetListItemEquipped([StarterShip]);
    });

    public static class Battle
    {
        /// <summary>Each equipped pickup drops once a battle.</summary>
        public static bool droppedSuperPowerEquipped;

        public static bool droppedBulletLevelUpEquipped;
        public static DifficultType difficult;

        private static List<string> listItemEquipped = [StarterShip];

        public static bool IsEquipSuperPower => listItemEquipped.Contains(GameItemIdCommon.superPower);
        public static bool IsEquipBulletLevelUp => listItemEquipped.Contains(GameItemIdCommon.bulletLevelUp);
        public static bool IsEquipLife => listItemEquipped.Contains(GameItemIdCommon.life);
        public static bool IsEquipSlowTime => listItemEquipped.Contains(GameItemIdCommon.slowTime);

        /// <summary>A copy.</summary>
        public static List<string> GetListItemEquipped() => [.. listItemEquipped];

        /// <param name="items">Boosters in the order they were chosen, then the ship. The selection is this very list.</param>
        public static void SetListItemEquipped(List<string> items) => listItemEquipped = items;

        public static string? GetShipIdEquipped() => listItemEquipped.Find(id => GameItemTable.GetType(id) == GameItemType.Ship);

        /// <summary>The one that flies now, which a pickup may have changed.</summary>
        public static string? GetCurrentShipId()
        {
            if (PlayerShipSingleton.listShip.Count > 1) Log.Error("Chưa code trường hợp có từ 2 player trở lên -> mặc định lấy ship 1");
            return PlayerShipSingleton.GetShipObject(0)?.Get<ShipManager>()?.GetCurrentShipIdActive();
        }

        /// <summary>Back to no items and Easy. Level and stage stay.</summary>
        public static void Clear()
        {
            listItemEquipped.Clear();
            (droppedSuperPowerEquipped, droppedBulletLevelUpEquipped, difficult) = (false, false, DifficultType.Easy);
        }
    }
}
