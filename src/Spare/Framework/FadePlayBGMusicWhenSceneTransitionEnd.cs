namespace Nimbrel.SoundSystem.Template;

/// <summary>Fades in a scene's music when the transition to the scene ends.</summary>
public sealed class FadePlayBGMusicWhenSceneTransitionEnd : Component
{
    public float fadeDuration = 2f;
    public float delay;
    public required SoundData soundData;

    protected override void OnWake() => SceneTransitioner.EventStaticOnce.onTransitionEnd += Play;

    protected override void OnDestroyed() => SceneTransitioner.EventStaticOnce.onTransitionEnd -= Play;

    private void Play(string sceneName)
    {
        if (SoundManager.Instance is null) Log.Info("<color=red>Không hoạt động vì SoundManager chưa có Instance");
        else SoundManager.FadePlayBackgroundMusic(soundData, fadeDuration, delay);
    }
}
