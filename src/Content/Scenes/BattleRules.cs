using Vantoria.Content.Pickups;

namespace Vantoria.Content;

/// <summary>What every battle that counts has besides its world: pickups and music.</summary>
public static class BattleRules
{
    /// <param name="isLate">The story grows darker, and so does its music.</param>
    public static SceneObject[] Build(bool isLate = false) =>
    [
        new SceneObject("drops")
        {
            new DropItemManager
            {
                superPowerTemplate = Pickups.Pickups.SuperPower,
                bulletLevelUpTemplate = Pickups.Pickups.BulletLevelUp,
                listSwitchShipTemplate = [.. Pickups.Pickups.Ships],
            },
        },
        new SceneObject("music") { new BgMusicInGameController { listSoundData = [new("Music", isLate ? "Battle Late" : "Battle"), new("Music", "Battle 2")] } },
    ];
}
