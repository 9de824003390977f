using Nimbrel.RemoteConfigSystem;
using Vantoria.Missions;

namespace Vantoria.Content;

/// <summary>
/// The one list of what lives for the whole run, for the program, the gallery and the tests. Whoever needs the save waits by itself until
/// the player is logged in.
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
        Advertising.Need();
    }

    /// <summary>Ahead of the others for who meets the player before them. How loud he wants it stands in his save.</summary>
    public static void InstallSound()
    {
        if (SoundManager.Instance is null) Scenes.Persistent.Add(new SceneObject("sound") { new SoundManager() });
    }
}
