using System.Collections;

namespace Nimbrel.SoundSystem;

/// <summary>Plays a battle's tracks in an ever new order, from the moment the player sees the battle until it is decided.</summary>
public sealed class BgMusicInGameController : Component
{
    /// <summary>Most battles are decided sooner when their boss is gone, and then end with his music.</summary>
    private const float SecondsUntilBack = 5f;

    private readonly Disposables disposables = new();
    private readonly List<int> playList = [];
    private Routine? crMusicPlayerLoop;
    private bool isStopped;

    private const float LeaveSeconds = 0.5f;

    /// <summary>Its first beat is heard: the mixer lets loops slide in without a click.</summary>
    private const float AtOnce = 0f;

    /// <summary>Seconds.</summary>
    public float fadeDuration = 1f;

    public List<SoundData> listSoundData = [];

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

    /// <summary>Turns from the playlist to one piece, such as a boss's, which goes on until <see cref="TurnBack"/> or the battle's end.</summary>
    /// <param name="after">Seconds of real time for what announces it; what plays now leaves them free.</param>
    public void TurnTo(SoundData music, float after = 0f)
    {
        if (isStopped || !HasSoundManager()) return;
        SoundManager.FadeStopAllBackgroundMusic(MathF.Min(after, LeaveSeconds));
        Follow(PlayOne(music, after));
    }

    /// <summary>A battle that goes on has its own tracks again after a while.</summary>
    public void TurnBack()
    {
        if (!isStopped && HasSoundManager()) Follow(PlayOnAndOn(SecondsUntilBack, fadeDuration));
    }

    private void OnWin() => StopBgMusic(5f);

    private void OnLose() => StopBgMusic(1f);

    private void OnLoadSceneStart(string sceneName) => StopBgMusic(fadeDuration);

    private void OnTransitionEnd(string sceneName)
    {
        if (!isStopped && HasSoundManager()) Follow(PlayOnAndOn(delay: 0f, AtOnce));
    }

    private void Follow(IEnumerator music)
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

    private static IEnumerator PlayOne(SoundData music, float delay)
    {
        if (delay > 0f) yield return new WaitForSecondsUnscaledTime(delay);
        SoundManager.FadePlayBackgroundMusic(music, AtOnce);
    }

    private IEnumerator PlayOnAndOn(float delay, float fadeIn)
    {
        if (delay > 0f) yield return new WaitSeconds(delay);
        // A tune that is alone goes on by itself, on the beat; fading it into itself would make it stumble.
        if (listSoundData.Count == 1)
        {
            SoundManager.FadePlayBackgroundMusic(listSoundData[0], fadeIn);
            yield break;
        }
        while (true)
        {
            GeneratePlayList();
            var played = 0f;
            foreach (var track in playList.ToArray())
            {
                if (SoundManager.FadePlayBackgroundMusic(listSoundData[track], played > 0f ? fadeDuration : fadeIn) is not { } music) continue;
                // A track that is over before the next one has faded in is heard to its end.
                var wait = music.Length > fadeDuration ? music.Length - fadeDuration : music.Length;
                played += wait;
                yield return new WaitSeconds(wait);
                SoundManager.FadeStopBackgroundMusic(fadeDuration);
                Log.Info("Fade sang bản nhạc khác");
            }
            if (played <= 0f) yield break;
        }
    }

    /// <summary>All tracks in a random order that does not begin with the one that was heard last.</summary>
    private void GeneratePlayList()
    {
        var last = playList.Count > 1 ? playList[^1] : -1;
        playList.Clear();
        var pool = Enumerable.Range(0, listSoundData.Count).ToList();
        while (pool.Count > 0)
        {
            var at = Rng.Range(0, pool.Count);
            playList.Add(pool[at]);
            pool.RemoveAt(at);
        }
        if (playList.Count > 1 && playList[0] == last) (playList[0], playList[1]) = (playList[1], playList[0]);
    }
}
