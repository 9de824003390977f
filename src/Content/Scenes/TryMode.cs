using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene where a ship or a drone is tried.</summary>
public static class TryMode
{
    /// <summary>Both have few hit points in a try; with less armour they would be gone before the player has seen what his guns can do.</summary>
    private const float Armour1 = 0.85f, Armour2 = 0.8f;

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
            waveBoss1 = BossWaves.Of("boss_1", Armour1),
            waveBoss2 = BossWaves.Of("boss_2", Armour2),
        };
        return
        [
            .. BattleWorld.Build(Space.Build()),
            .. BattleRules.Build(),
            .. screen.Build(battle),
            new SceneObject("try mode") { screen.Spawner, battle },
        ];
    });
}
