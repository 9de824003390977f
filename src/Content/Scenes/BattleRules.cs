using Vantoria.Content.Effects;

namespace Vantoria.Content;

/// <summary>Builds the objects for a battle's pickups, music and intro.</summary>
public static class BattleRules
{
    /// <summary>The music tracks that belong to no chapter.</summary>
    public static readonly string[] SharedTunes = ["Battle", "Battle 2", "Battle Late"];

    /// <param name="tunes">Names of the music tracks, which alternate.</param>
    /// <param name="startBar">See <see cref="BgMusicInGameController.startBar"/>.</param>
    public static SceneObject[] Build(string[] tunes, int startBar = 0) =>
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
            new BombBlast(),
        },
        BuildIntro(),
        new SceneObject("music")
        {
            new BgMusicInGameController
            {
                listSoundData = [.. tunes.Select(x => new SoundData("Music", x))], startBar = startBar,
            },
            new MuteAllSfxWhenPause(),
        },
    ];

    /// <summary>Builds streaks of light that fall past the ship as it flies in at full speed, and others that shoot up at the edges.</summary>
    private static SceneObject BuildIntro()
    {
        var (left, right, noise) = (SpeedLines.Build(0.1f, 30f, 0.9f), SpeedLines.Build(0.1f, 30f, 0.9f), SpeedLines.Build(7f, 26f, 0.35f));
        foreach (var line in new[] { left, right }) (line.Direction, line.Speed, line.Size) = (0f, (110f, 140f), (2.5f, 5f));
        // The falling streaks last until FxIntroInGame stops them.
        noise.Loop = true;
        noise.Object.At = new Vector2(0f, SpeedLines.AboveScreen);
        return new SceneObject("intro") { new FxIntroInGame { lineLeft = left, lineRight = right, noise = noise } }
            .With(left.Object, right.Object, noise.Object);
    }
}
