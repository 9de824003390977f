using System.Collections;

namespace Nimbrel.SoundSystem;

/// <summary>Plays a battle's tracks in random order until the battle is won or lost.</summary>
public sealed class BgMusicInGameController : Component
{
    /// <summary>Seconds from a boss's death until the playlist resumes. Usually, the battle ends before that.</summary>
    private const float ResumeDelaySeconds = 5f;

    private readonly Disposables disposables = new();
    private readonly List<int> playList = [];
    private Routine? crMusicPlayerLoop;
    private bool isStopped;

    private const float MaxFadeOutSeconds = 0.5f;

    /// <summary>Seconds allowed for loading a track. If the next bar starts earlier, a switch waits for the bar after that.</summary>
    private const float LoadSeconds = 0.25f;

    /// <summary>Duration in seconds of the playlist's crossfades, and of the fade-out when the scene changes.</summary>
    public float fadeDuration = 1f;

    public List<SoundData> listSoundData = [];

    /// <summary>Bar at which the playlist's first track starts. A negative number counts from the track's end.</summary>
    public int startBar;

    protected override void OnWake()
    {
        SceneTransitioner.EventStaticOnce.onLoadStart += OnLoadSceneStart;
        SceneTransitioner.EventStaticOnce.onTransitionEnd += OnTransitionEnd;
        GlobalStream.Battle.onWin.Subscribe(OnWin).AddTo(disposables);
        GlobalStream.Battle.onLose.Subscribe(OnLose).AddTo(disposables);
    }

    protected override void OnDestroyed()
    {
        SceneTransitioner.EventStaticOnce.onLoadStart -= OnLoadSceneStart;
        SceneTransitioner.EventStaticOnce.onTransitionEnd -= OnTransitionEnd;
        disposables.Dispose();
    }

    /// <summary>Replaces the playlist with one track until <see cref="ResumePlaylist"/> is called.</summary>
    /// <param name="startBar">Bar at which the track starts.</param>
    /// <param name="after">Seconds of real time before the track starts.</param>
    public void SwitchToTrack(SoundData music, int startBar, float after)
    {
        if (isStopped || !HasSoundManager()) return;
        music.Prepare();
        SoundManager.FadeStopAllBackgroundMusic(MathF.Min(after, MaxFadeOutSeconds));
        SwitchTo(PlayTrack(music, startBar, after));
    }

    /// <summary>Like <see cref="SwitchToTrack"/>, but waits until the current music reaches its next bar, so that the beat continues.</summary>
    public void SwitchToTrackOnBar(SoundData music, int startBar)
    {
        if (isStopped || !HasSoundManager()) return;
        music.Prepare();
        SwitchTo(PlayTrack(music, startBar, SoundManager.GetSecondsToBar(LoadSeconds)));
    }

    /// <summary>Resumes the playlist after a delay. Does nothing if the battle has already been decided.</summary>
    public void ResumePlaylist()
    {
        if (!isStopped && HasSoundManager()) SwitchTo(PlayPlaylist(ResumeDelaySeconds));
    }

    private void OnWin() => StopBgMusic(5f);

    private void OnLose() => StopBgMusic(1f);

    private void OnLoadSceneStart(string sceneName) => StopBgMusic(fadeDuration);

    private void OnTransitionEnd(string sceneName)
    {
        if (!isStopped && HasSoundManager()) SwitchTo(PlayPlaylist(delay: 0f));
    }

    private void SwitchTo(IEnumerator music)
    {
        crMusicPlayerLoop?.Stop();
        crMusicPlayerLoop = StartRoutine(music);
    }

    private void StopBgMusic(float duration)
    {
        isStopped = true;
        crMusicPlayerLoop?.Stop();
        if (HasSoundManager()) SoundManager.FadeStopBackgroundMusic(duration);
    }

    private static bool HasSoundManager()
    {
        if (SoundManager.Instance is not null) return true;
        Log.Info("<color=red>Không hoạt động vì BackgroundMusicController chưa có Instance</color>");
        return false;
    }

    private static IEnumerator PlayTrack(SoundData music, int startBar, float delay)
    {
        if (delay > 0f) yield return new WaitForSecondsUnscaledTime(delay);
        // Without a fade-in, so that the first beat is audible. The sound mixer prevents a crackle at the start.
        SoundManager.FadePlayBackgroundMusic(music, duration: 0f, startBar);
    }

    private IEnumerator PlayPlaylist(float delay)
    {
        if (delay > 0f) yield return new WaitSeconds(delay);
        // Music continues during pauses and slow motion, so the next crossfade is a point in real time. Null before the first track.
        double? crossfadeTime = null;
        while (true)
        {
            GeneratePlayList();
            var hasPlayed = false;
            foreach (var track in playList.ToArray())
            {
                var next = listSoundData[track];
                if (crossfadeTime is { } time)
                {
                    next.Prepare();
                    yield return new WaitRealSeconds((float)(time - Time.ExactUnscaledNow));
                    SoundManager.FadeStopBackgroundMusic(fadeDuration);
                    Log.Info("Fade sang bản nhạc khác");
                }
                var bar = crossfadeTime is null ? startBar : 0;
                if (SoundManager.FadePlayBackgroundMusic(next, fadeDuration, bar)?.AudioSource is not { } music) continue;
                hasPlayed = true;
                var seconds = music.Length - music.Position - fadeDuration;
                crossfadeTime = Time.ExactUnscaledNow + seconds;
                yield return new WaitRealSeconds(seconds - LoadSeconds);
            }
            if (!hasPlayed) yield break;
        }
    }

    /// <summary>Shuffles all tracks, and makes sure that the last one played does not come first.</summary>
    private void GeneratePlayList()
    {
        var last = playList.Count > 1 ? playList[^1] : -1;
        playList.Clear();
        var remaining = Enumerable.Range(0, listSoundData.Count).ToList();
        while (remaining.Count > 0)
        {
            var index = Rng.Range(0, remaining.Count);
            playList.Add(remaining[index]);
            remaining.RemoveAt(index);
        }
        if (playList.Count > 1 && playList[0] == last) (playList[0], playList[1]) = (playList[1], playList[0]);
    }
}
