using Vantoria.Content.Effects;
using Vantoria.Content.Pickups;
using Vantoria.Content.Ships;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene of the boss hunt.</summary>
public static class BossMode
{
    [Scene("BossMode")]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // He is hunted at home.
        var home = BossModeTable.GetRowById(GlobalVariable.bossLevelSelected)?.CampaignLevelRequire ?? 1;
        var screen = new BattleScreen();
        var spawner = new ShipSpawner { shipTemplate = PlayerShip.Template };
        var battle = new BossModeManager
        {
            shipSpawner = spawner,
            popupWin = screen.Win,
            popupLose = screen.Lose,
            popupRevive = screen.Revive,
            popupPause = screen.Pause,
            buttonPause = screen.ButtonPause,
            shipDisplays = screen.ShipDisplays,
            bossHpBarUI = screen.BossHp,
            chargeSfx = BattleSounds.Charge,
        };
        return
        [
            .. Skies.BuildBattle(home),
            .. screen.Build(battle),
            new SceneObject("boss mode") { spawner, battle, new SpecialMissionBossModeDroper { itemTemplate = EventItems.SpecialMission } },
        ];
    });
}
