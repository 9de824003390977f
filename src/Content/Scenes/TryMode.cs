using Vantoria.Content.Effects;
using Vantoria.Content.Ships;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene where a ship or a drone is tried.</summary>
public static class TryMode
{
    [Scene(TryModeManager.SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var screen = new BattleScreen();
        var spawner = new ShipSpawner { shipTemplate = PlayerShip.Template };
        var battle = new TryModeManager
        {
            shipSpawner = spawner,
            popupWin = screen.Win,
            popupPause = screen.Pause,
            buttonPause = screen.ButtonPause,
            shipDisplays = screen.ShipDisplays,
            chargeSfx = BattleSounds.Charge,
            waveBoss1 = BossWaves.Of("boss_1"),
            waveBoss2 = BossWaves.Of("boss_2"),
        };
        return
        [
            .. BattleWorld.Build(Space.Build()),
            .. BattleRules.Build(),
            .. screen.Build(battle),
            new SceneObject("try mode") { spawner, battle },
        ];
    });
}
