using Vantoria.Content.Pickups;
using Vantoria.Content.Ships;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene of a campaign battle. Which level, how hard and with what: see <see cref="GlobalVariable"/>.</summary>
public static class Campaign
{
    public const string SceneName = "Campaign";

    [Scene(SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var screen = new BattleScreen();
        var spawner = new ShipSpawner { shipTemplate = PlayerShip.Template };
        var battle = new CampaignModeManager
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
            .. Skies.BuildBattle(GlobalVariable.campaignLevelSelected),
            .. screen.Build(battle),
            new SceneObject("campaign") { spawner, battle },
            new SceneObject("finds")
            {
                new AdvertiseNewShipCanUnlock { waveInfoProvider = battle },
                new EvolutionStoneCampaignModeDropper { itemTemplate = EventItems.EvolutionStone },
                new SpecialMissionCampaignModeDropper { itemTemplate = EventItems.SpecialMission },
            },
        ];
    });
}
