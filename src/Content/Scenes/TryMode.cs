using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene of a battle in which the player tries out a ship or a drone.</summary>
public static class TryMode
{
    /// <summary>Seconds that each of the two bosses should survive. Their armour is calculated to achieve this.</summary>
    private const float BossSeconds1 = 8f, BossSeconds2 = 12f;

    /// <summary>Estimated fraction of the ship's bullets that hits the boss.</summary>
    private const float HitFraction = 0.9f;

    [Scene(TryModeManager.SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // The reward is too small to offer a video that multiplies it.
        var screen = new BattleScreen { Win = { offersVideo = false } };
        // The button opens the hangar, which sells the ship. Therefore, the button has the same label as the hangar: "Upgrade".
        screen.Win.buttonNext.Object.GetInChildren<TextLabelLocalization>()?.SetKey("upgrade", null);
        screen.HideSpecialMission();
        var battle = new TryModeManager
        {
            parts = screen.Parts,
            chargeSfx = BattleSounds.Charge,
            waveBoss1 = BossWaves.Of("boss_1", GetArmour(TryModeManager.BossHp1, BossSeconds1)),
            waveBoss2 = BossWaves.Of("boss_2", GetArmour(TryModeManager.BossHp2, BossSeconds2)),
        };
        return
        [
            .. BattleWorld.Build(Space.Build()),
            .. BattleRules.Build(BattleRules.SharedTunes),
            .. screen.Build(battle),
            new SceneObject("try mode") { screen.Spawner, battle },
        ];
    });

    /// <summary>Returns the fraction of damage that a boss must ignore to last the given seconds.</summary>
    private static float GetArmour(float hp, float seconds) => MathF.Max(0f, 1f - hp / (GetFirepower() * HitFraction * seconds));

    private static float GetFirepower() => TryModeManager.tryModeType == TryModeType.Ship
        ? Firepower.OfOwnedShip(GlobalVariable.Battle.GetShipIdEquipped() ?? GlobalVariable.StarterShip, TryModeManager.ShipBulletLevel)
        : Firepower.OfOwnedShip(GlobalVariable.StarterShip, TryModeManager.BulletLevelWithDrone)
            + Firepower.OfDrone(TryModeManager.droneIdToTry, TryModeManager.DroneBulletLevel);
}
