using Nimbrel.RemoteConfigSystem;
using Vantoria.Missions;

namespace Vantoria.Content;

/// <summary>Creates the objects that exist until the process exits.</summary>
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

    /// <summary>Creates the sound manager. The player must be logged in, because the save contains the volume.</summary>
    public static void InstallSound()
    {
        if (SoundManager.Instance is null) Scenes.Persistent.Add(new SceneObject("sound") { new SoundManager() });
    }
}
