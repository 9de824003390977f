using Nimbrel.RemoteConfigSystem;
using Vantoria.Missions;

namespace Vantoria.Content;

/// <summary>
/// Installs the objects that exist until the process exits, for the game, the gallery and the tests. Objects that need the save wait until the player
/// is logged in.
/// </summary>
public static class PersistentObjects
{
    public static void Install()
    {
        InstallSound();
        Scenes.Persistent.Add(new SceneObject("configuration") { new RemoteConfigManager() });
        Scenes.Persistent.Add(GameServices.Create());
        Scenes.Persistent.Add(new SceneObject("time online") { new TimeOnlineManager() });
        Scenes.Persistent.Add(new SceneObject("energy") { new EnergyManager() });
        Scenes.Persistent.Add(new SceneObject("special mission") { new SpecialMissionManager() });
        Scenes.Persistent.Add(new SceneObject("reward reminder") { new NotificationSchedulerHasRewardCanReceive() });
        Scenes.Persistent.Add(SaveNotice.Build());
        Advertising.GetOrCreate();
    }

    /// <summary>
    /// Installs only the sound, for screens that are shown before <see cref="Install"/> runs. The player must be logged in, because the volume is
    /// stored in the save.
    /// </summary>
    public static void InstallSound()
    {
        if (SoundManager.Instance is null) Scenes.Persistent.Add(new SceneObject("sound") { new SoundManager() });
    }
}
