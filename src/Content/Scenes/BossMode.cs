using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;
using Vantoria.Content.Pickups;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene of a battle in boss mode.</summary>
public static class BossMode
{
    [Scene(BattleScenes.BossMode)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var row = BossModeTable.GetRowById(GlobalVariable.bossLevelSelected);
        var screen = new BattleScreen();
        screen.SetNextText("next boss", isLast: GlobalVariable.bossLevelSelected >= BossModeTable.Rows.Count);
        if (row is not null) screen.Lose.textLevel.Object.SetText(new UiText(EnemyTable.GetKeyName(row.BossId) ?? row.BossId, TextGroup.Name));
        var battle = new BossModeManager
        {
            parts = screen.Parts,
            bossHpBarUI = screen.BossHp,
            chargeSfx = BattleSounds.Charge,
        };
        return
        [
            // The music is that of the boss's campaign level.
            .. Skies.BuildBattle(Skies.PickLevel(), Skies.GetTune(row?.CampaignLevelRequire ?? 1)),
            .. screen.Build(battle),
            new SceneObject("boss mode") { screen.Spawner, battle, new SpecialMissionBossModeDroper { itemTemplate = EventItems.SpecialMission } },
        ];
    });
}
