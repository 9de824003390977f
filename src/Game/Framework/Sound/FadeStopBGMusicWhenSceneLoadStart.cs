namespace Nimbrel.SoundSystem.Template;

/// <summary>Fades the background music out when the next scene starts to load.</summary>
public sealed class FadeStopBGMusicWhenSceneLoadStart : Component
{
    public float fadeDuration = 2f;
    public float delay;

    protected override void OnWake() => SceneTransitioner.EventStaticOnce.onLoadStart += Stop;

    protected override void OnDestroyed() => SceneTransitioner.EventStaticOnce.onLoadStart -= Stop;

    private void Stop(string sceneName)
    {
        if (SoundManager.Instance is null) Log.Info("<color=red>Không hoạt động vì BackgroundMusicController chưa có Instance</color>");
        else SoundManager.FadeStopBackgroundMusic(fadeDuration, delay);
    }
}
