using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene of a battle in which the player tries out a ship or a drone.</summary>
public static class TryMode
{
    /// <summary>Fraction of damage that the bosses ignore.</summary>
    private const float BossArmour = 0.85f;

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
            waveBoss1 = BossWaves.Of("boss_1", BossArmour),
            waveBoss2 = BossWaves.Of("boss_2", BossArmour),
        };
        return
        [
            .. BattleWorld.Build(Space.Build()),
            .. BattleRules.Build(BattleRules.SharedTunes),
            .. screen.Build(battle),
            new SceneObject("try mode") { screen.Spawner, battle },
        ];
    });
}
