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
        screen.Win.buttonNext.Object.SetText("next stage");
        screen.Lose.textLevel.Object.SetText(new UiText("stage x", GlobalVariable.endlessStageSelected));
        // Hide the difficulty, because endless stages have none.
        screen.Lose.textDifficult.Object.Parent!.Active = false;
        var battle = new EndlessModeManager { parts = screen.Parts };
        return
        [
            .. Skies.BuildBattle(level),
            .. screen.Build(battle),
            new SceneObject("endless mode")
            {
                screen.Spawner, battle,
                new SpecialMissionEndlessModeDropper { itemTemplate = EventItems.SpecialMission, endlessModeManager = battle },
            },
        ];
    });
}
