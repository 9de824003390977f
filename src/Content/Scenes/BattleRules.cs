using System.Collections;
using Vantoria.Content.Effects;

namespace Vantoria.Content;

/// <summary>What every battle that counts has besides its world: pickups and music.</summary>
public static class BattleRules
{
    private static readonly string[] Tunes = ["Battle", "Battle 2", "Battle Late"];

    /// <param name="tune">Alone, or all that belong to no chapter take turns.</param>
    public static SceneObject[] Build(string? tune = null) =>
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
        Intro(),
        new SceneObject("music")
        {
            new BgMusicInGameController { listSoundData = [.. (tune is null ? Tunes : [tune]).Select(x => new SoundData("Music", x))] },
            new ResultsMusic(),
            new MuteAllSfxWhenPause(),
        },
    ];

    /// <summary>Streaks of light fall past a ship that comes in at full speed.</summary>
    private static SceneObject Intro()
    {
        var (left, right, noise) = (SpeedLines.Build(0.1f, 9f, 0.9f), SpeedLines.Build(0.1f, 9f, 0.9f), SpeedLines.Build(7f, 26f, 0.35f));
        noise.Object.At = new Vector2(0f, SpeedLines.AboveScreen);
        return new SceneObject("intro") { new FxIntroInGame { lineLeft = left, lineRight = right, noise = noise, linesBelow = -SpeedLines.AboveScreen } }
            .With(left.Object, right.Object, noise.Object);
    }
}

/// <summary>Quiet music for whoever stays with the result of a battle. Like the battle's, it ends with the scene.</summary>
public sealed class ResultsMusic : Component
{
    /// <summary>The battle's music has faded by then, and the jingle is over.</summary>
    private const float Delay = 6f;

    private const float FadeSeconds = 2f;

    protected override void OnWake()
    {
        GlobalStream.Battle.onWin.SubscribeUntilDestroy(PlayLater, this);
        GlobalStream.Battle.onLose.SubscribeUntilDestroy(PlayLater, this);
    }

    private void PlayLater() => StartRoutine(Play());

    private static IEnumerator Play()
    {
        yield return new WaitForSecondsUnscaledTime(Delay);
        if (SoundManager.Instance is not null) SoundManager.FadePlayBackgroundMusic(new SoundData("Music", "Results"), FadeSeconds);
    }
}
