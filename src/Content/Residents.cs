using Nimbrel.RemoteConfigSystem;
using Vantoria.Missions;

namespace Vantoria.Content;

/// <summary>
/// The one list of what lives for the whole run, for the program, the gallery and the tests. Whoever needs the save waits by itself until
/// the player is logged in.
/// </summary>
public static class Residents
{
    public static void Install()
    {
        InstallSound();
        Scenes.Kept.Add(new SceneObject("configuration") { new RemoteConfigManager() });
        Scenes.Kept.Add(GameServices.Create());
        Scenes.Kept.Add(new SceneObject("time online") { new TimeOnlineManager() });
        Scenes.Kept.Add(new SceneObject("energy") { new EnergyManager() });
        Scenes.Kept.Add(new SceneObject("special mission") { new SpecialMissionManager() });
        Scenes.Kept.Add(new SceneObject("reward reminder") { new NotificationSchedulerHasRewardCanReceive() });
        Scenes.Kept.Add(SaveNotice.Build());
        Advertising.Need();
    }

    /// <summary>Ahead of the others for who meets the player before them. How loud he wants it stands in his save.</summary>
    public static void InstallSound()
    {
        if (SoundManager.Instance is null) Scenes.Kept.Add(new SceneObject("sound") { new SoundManager() });
    }
}
