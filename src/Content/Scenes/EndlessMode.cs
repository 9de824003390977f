using Vantoria.Content.Pickups;
using Vantoria.Content.UI;

namespace Vantoria.Content;

public static class EndlessMode
{
    [Scene(BattleScenes.EndlessMode)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var level = EndlessStageTable.GetRowById(GlobalVariable.endlessStageSelected)?.MinCampaignLevel ?? 1;
        var screen = new BattleScreen();
        screen.SetNextText("next stage", isLast: GlobalVariable.endlessStageSelected >= EndlessStageTable.Rows.Count);
        screen.Lose.textLevel.Object.SetText(new UiText("stage x", GlobalVariable.endlessStageSelected));
        // Hide the difficulty, because endless stages have none.
        screen.Lose.textDifficult.Object.Parent!.Active = false;
        var battle = new EndlessModeManager { parts = screen.Parts };
        return
        [
            // A stage takes several minutes, so its music changes.
            .. Skies.BuildBattle(Skies.PickLevel(), [Skies.GetTune(level), .. BattleRules.SharedTunes]),
            .. screen.Build(battle),
            new SceneObject("endless mode")
            {
                screen.Spawner, battle,
                new SpecialMissionEndlessModeDropper { itemTemplate = EventItems.SpecialMission, endlessModeManager = battle },
            },
        ];
    });
}
