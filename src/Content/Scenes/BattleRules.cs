using Vantoria.Content.Pickups;

namespace Vantoria.Content;

/// <summary>What every battle that counts has besides its world: pickups and music.</summary>
public static class BattleRules
{
    public static SceneObject[] Build() =>
    [
        new SceneObject("drops")
        {
            new DropItemManager
            {
                superPowerTemplate = Pickups.Pickups.SuperPower,
                bulletLevelUpTemplate = Pickups.Pickups.BulletLevelUp,
                listSwitchShipTemplate = [.. Pickups.Pickups.Ships],
                listCallDroneTemplate = [.. Pickups.Pickups.Drones],
            },
            new AutoTriggerItemSlowTimeInGameIfEquipped(),
        },
        new SceneObject("music") { new BgMusicInGameController { listSoundData = [new("Music", "Battle"), new("Music", "Battle 2")] } },
    ];
}
