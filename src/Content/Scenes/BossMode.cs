using Vantoria.Content.Effects;
using Vantoria.Content.Pickups;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene of the boss hunt.</summary>
public static class BossMode
{
    [Scene(BattleScenes.BossMode)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // He is hunted at home.
        var home = BossModeTable.GetRowById(GlobalVariable.bossLevelSelected)?.CampaignLevelRequire ?? 1;
        var screen = new BattleScreen();
        var battle = new BossModeManager
        {
            parts = screen.Parts,
            bossHpBarUI = screen.BossHp,
            chargeSfx = BattleSounds.Charge,
        };
        return
        [
            .. Skies.BuildBattle(home),
            .. screen.Build(battle),
            new SceneObject("boss mode") { screen.Spawner, battle, new SpecialMissionBossModeDroper { itemTemplate = EventItems.SpecialMission } },
        ];
    });
}
