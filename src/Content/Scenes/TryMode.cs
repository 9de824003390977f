using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene of a battle in which the player tries out a ship or a drone.</summary>
public static class TryMode
{
    [Scene(TryModeManager.SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // The reward is too small to offer a video that multiplies it.
        var screen = new BattleScreen { Win = { offersVideo = false } };
        // The button opens the hangar, which sells the ship. Therefore, the button has the same label as the hangar: "Upgrade".
        screen.Win.buttonNext.Object.GetInChildren<TextLabelLocalization>()?.SetKey("upgrade", null);
        screen.HideSpecialMission();
        // The gauge is visible before the ship has arrived and reports its own maximum.
        screen.ShipDisplays.OfType<ShipBulletLevelUI>().Single().progressor.Max = TryModeManager.ShipBulletLevel;
        var armour = GetBossArmour();
        var battle = new TryModeManager
        {
            parts = screen.Parts,
            chargeSfx = BattleSounds.Charge,
            waveBoss1 = BossWaves.Of("boss_1", armour),
            waveBoss2 = BossWaves.Of("boss_2", armour),
        };
        return
        [
            .. BattleWorld.Build(Space.Build()),
            .. BattleRules.Build(BattleRules.SharedTunes),
            .. screen.Build(battle),
            new SceneObject("try mode") { screen.Spawner, battle },
        ];
    });

    /// <summary>Returns the fraction of damage that the bosses ignore. It is higher for stronger ships, so that all take about the same time.</summary>
    private static float GetBossArmour()
    {
        if (TryModeManager.tryModeType == TryModeType.Drone) return 0.85f;
        var ship = GlobalVariable.Battle.GetShipIdEquipped() ?? GlobalVariable.StarterShip;
        var powerLevel = ShipDI.GetShipDataUnlocked(ship)?.powerLevel ?? ShipDI.defaultPowerLevel;
        // Each ship in the table deals about 17 % more damage than the one before it.
        return 1f - 0.3f / (MathF.Pow(1.17f, ShipTable.GetIndex(ship)) * DamageMessageCreator.PowerFactor(powerLevel));
    }
}
