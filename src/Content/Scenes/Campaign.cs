using Vantoria.Content.Pickups;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene of a campaign battle. <see cref="GlobalVariable"/> holds the selected level, difficulty and equipment.</summary>
public static class Campaign
{
    public const string SceneName = BattleScenes.Campaign;

    [Scene(SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var screen = new BattleScreen();
        screen.SetNextText("next level", isLast: GlobalVariable.campaignLevelSelected >= CampaignLevelTable.Rows.Count);
        var battle = new CampaignModeManager { parts = screen.Parts };
        return
        [
            .. Skies.BuildBattle(GlobalVariable.campaignLevelSelected, GetTunes(GlobalVariable.campaignLevelSelected)),
            .. screen.Build(battle),
            new SceneObject("campaign") { screen.Spawner, battle },
            new SceneObject("finds")
            {
                new AdvertiseNewShipCanUnlock { waveInfoProvider = battle },
                new EvolutionStoneCampaignModeDropper { itemTemplate = EventItems.EvolutionStone },
                new SpecialMissionCampaignModeDropper { itemTemplate = EventItems.SpecialMission },
            },
        ];
    });

    /// <summary>Returns the music of a level. Empty for the chapter's own track.</summary>
    private static string[] GetTunes(int level) => (level % Chapters.Levels) switch
    {
        3 => ["Battle"],
        6 => ["Battle 2"],
        9 => ["Battle Late"],
        _ => [],
    };
}
