using Vantoria.Content.Pickups;
using Vantoria.Content.Ships;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene of the endless flight.</summary>
public static class EndlessMode
{
    [Scene("EndlessMode")]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var level = EndlessStageTable.GetRowById(GlobalVariable.endlessStageSelected)?.MinCampaignLevel ?? 1;
        var screen = new BattleScreen();
        var spawner = new ShipSpawner { shipTemplate = PlayerShip.Template };
        var battle = new EndlessModeManager
        {
            shipSpawner = spawner,
            popupWin = screen.Win,
            popupLose = screen.Lose,
            popupRevive = screen.Revive,
            popupPause = screen.Pause,
            buttonPause = screen.ButtonPause,
            shipDisplays = screen.ShipDisplays,
        };
        return
        [
            .. Skies.BuildBattle(level),
            .. screen.Build(battle),
            new SceneObject("endless mode")
            {
                spawner, battle, new SpecialMissionEndlessModeDropper { itemTemplate = EventItems.SpecialMission, endlessModeManager = battle },
            },
        ];
    });
}
