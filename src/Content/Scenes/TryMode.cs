using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene where a ship or a drone is tried.</summary>
public static class TryMode
{
    /// <summary>That each boss stands, whoever is tried: enough to show his attacks, and what the guns can do.</summary>
    private const float Seconds1 = 8f, Seconds2 = 12f;

    /// <summary>The part of the shots that meets him.</summary>
    private const float Aim = 0.9f;

    [Scene(TryModeManager.SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // The coins thank for the flight; nobody flies it for them.
        var screen = new BattleScreen { Win = { offersVideo = false } };
        // What flew so well can be had there.
        screen.Win.buttonNext.Object.GetInChildren<TextLabelLocalization>()?.SetKey("upgrade", null);
        screen.HideSpecialMission();
        var battle = new TryModeManager
        {
            parts = screen.Parts,
            chargeSfx = BattleSounds.Charge,
            waveBoss1 = BossWaves.Of("boss_1", Armour(TryModeManager.BossHp1, Seconds1)),
            waveBoss2 = BossWaves.Of("boss_2", Armour(TryModeManager.BossHp2, Seconds2)),
        };
        return
        [
            .. BattleWorld.Build(Space.Build()),
            .. BattleRules.Build(),
            .. screen.Build(battle),
            new SceneObject("try mode") { screen.Spawner, battle },
        ];
    });

    /// <summary>The share of each hit that a boss must not feel, or the best ships would fell him before his first shot.</summary>
    private static float Armour(float hp, float seconds) => MathF.Max(0f, 1f - hp / (TriedFirepower() * Aim * seconds));

    private static float TriedFirepower() => TryModeManager.tryModeType == TryModeType.Ship
        ? Firepower.OfOwnedShip(GlobalVariable.Battle.GetShipIdEquipped() ?? GlobalVariable.StarterShip, TryModeManager.ShipBulletLevel)
        : Firepower.OfOwnedShip(GlobalVariable.StarterShip, TryModeManager.BulletLevelBesideDrone)
            + Firepower.OfDrone(TryModeManager.droneIdToTry, TryModeManager.DroneBulletLevel);
}
