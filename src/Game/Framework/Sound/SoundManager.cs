namespace Nimbrel.SoundSystem;

/// <summary>Mixer channels whose volume the player can set.</summary>
public enum SoundType
{
    Music = 0,
    SFX = 1,
    UI = 2,
}

public enum FadeVolumeType
{
    None = 0,
    Play = 1,
    Pause = 2,
    Resume = 3,
}

/// <summary>Sets the volumes of the mixer channels and plays the background music.</summary>
public sealed class SoundManager : Singleton<SoundManager>
{
    private readonly HashSet<SoundClip> listAudioClipPlayInFrame = [];
    private readonly List<FadeVolumeProcess> listFadeStopProcess = [];
    private readonly FadeVolumeProcess fadeVolumeProcessOfPlaying = new();
    private FadeVolumeType fadeVolumeType;
    private SoundSource? bgMusicPlaying;
    private float bgMusicPlayingTargetVolume = 1f;

    public static SoundManager? Instance => InstanceOrNull;

    /// <summary>Default duration of a fade in seconds.</summary>
    public float fadeDurationDefault = 2f;

    public static float GetSoundVolume(SoundType type) => type switch
    {
        SoundType.Music => SoundSettingDI.MusicVolume,
        SoundType.SFX => SoundSettingDI.SFXVolume,
        SoundType.UI => SoundSettingDI.UIVolume,
        _ => LogUnknownType(type),
    };

    /// <summary>Sets the volume of a channel, from 0 to 1.</summary>
    public static void SetSoundVolume(SoundType type, float volume, bool alsoSave)
    {
        if (volume < 0.01) volume = 0f;
        else if (volume > 0.99) volume = 1f;
        if (!Enum.IsDefined(type))
        {
            LogUnknownType(type);
            return;
        }
        if (alsoSave) Save(type, volume);
        SetAudioMixerVolume(type.ToString(), volume);
    }

    public static void SetAudioMixerVolume(string volumeName, float volume)
    {
        if (Instance is null) return;
        Mixer.Main.Channel(volumeName).Level = volume > 0f ? Math.Clamp(volume, 0f, 1f) * 30f - 30f : Mixer.Silence;
    }

    /// <summary>Starts the sound, unless it has already started in this frame. Sounds with several clips always start, as clips can differ.</summary>
    public SoundController? PlayIfNotInFrame(SoundData? data)
    {
        if (data?.Reference?.Group is not { Clips.Count: > 0 } group) return null;
        if (group.Clips.Count == 1 && listAudioClipPlayInFrame.Contains(group.Clips[0])) return null;
        if (data.Play() is not { } controller) return null;
        if (controller.AudioSource is { } source) listAudioClipPlayInFrame.Add(source.Clip);
        return controller;
    }

    /// <summary>Returns the seconds until the first bar of the current music that starts after the given time; 0 if there is no music.</summary>
    public static float GetSecondsToBar(float after) => RequireInstance().bgMusicPlaying?.GetSecondsToBar(after) ?? 0f;

    public static SoundController? FadePlayBackgroundMusic(SoundData data) => FadePlayBackgroundMusic(data, RequireInstance().fadeDurationDefault);

    /// <summary>Crossfades from the current music to the given track, which then plays in a loop.</summary>
    /// <param name="startBar">Bar at which the track starts. A negative number counts from the track's end.</param>
    public static SoundController? FadePlayBackgroundMusic(SoundData data, float duration, int startBar = 0)
    {
        var music = RequireInstance().FadePlay(data, duration);
        if (startBar != 0) music?.AudioSource?.StartAtBar(startBar);
        return music;
    }

    public static WaitToken<SoundController?> FadePlayBackgroundMusic(SoundData data, float duration, float delay)
    {
        if (delay <= 0f) return WaitToken<SoundController?>.CreateHasResulted(FadePlayBackgroundMusic(data, duration));
        var token = new WaitToken<SoundController?>();
        NimbrelRx.RunActionDelay(() => token.SetResult(FadePlayBackgroundMusic(data, duration)), delay, useUnscaledTime: true);
        return token;
    }

    public static void FadeStopBackgroundMusic() => FadeStopBackgroundMusic(RequireInstance().fadeDurationDefault);
    public static void FadeStopBackgroundMusic(float duration, float delay = 0f) => RunAfter(manager => manager.FadeStop(duration), delay);

    public static void FadeStopAllBackgroundMusic() => FadeStopAllBackgroundMusic(RequireInstance().fadeDurationDefault);
    public static void FadeStopAllBackgroundMusic(float duration, float delay = 0f) => RunAfter(manager => manager.FadeStopAll(duration), delay);

    public static void FadePauseBackgroundMusic() => FadePauseBackgroundMusic(RequireInstance().fadeDurationDefault);
    public static void FadePauseBackgroundMusic(float duration, float delay = 0f) => RunAfter(manager => manager.FadePause(duration), delay);

    public static void FadeResumeBackgroundMusic() => FadeResumeBackgroundMusic(RequireInstance().fadeDurationDefault);
    public static void FadeResumeBackgroundMusic(float duration, float delay = 0f) => RunAfter(manager => manager.FadeResume(duration), delay);

    protected override void OnStart()
    {
        if (InstanceOrNull != this) return;
        foreach (var type in Enum.GetValues<SoundType>()) SetAudioMixerVolume(type.ToString(), GetSoundVolume(type));
        Log.Info("Load SoundSetting done!");
    }

    protected override void OnUpdate() => listAudioClipPlayInFrame.Clear();

    private static SoundManager RequireInstance() =>
        Instance ?? throw new InvalidOperationException("There is no SoundManager. The first scene must contain one.");

    private static void Save(SoundType type, float volume)
    {
        switch (type)
        {
            case SoundType.Music: SoundSettingDI.MusicVolume = volume; break;
            case SoundType.SFX: SoundSettingDI.SFXVolume = volume; break;
            case SoundType.UI: SoundSettingDI.UIVolume = volume; break;
        }
    }

    private static float LogUnknownType(SoundType type)
    {
        Log.Error($"Chưa code loại soundtype này: {type}");
        return 0f;
    }

    private static void RunAfter(Action<SoundManager> fade, float delay)
    {
        if (delay > 0f) NimbrelRx.RunActionDelay(() => fade(RequireInstance()), delay, useUnscaledTime: true);
        else fade(RequireInstance());
    }

    private SoundController? FadePlay(SoundData data, float duration)
    {
        FadeStop(duration);
        if (data.Play() is not { AudioSource: { } source } controller) return null;
        bgMusicPlaying = source;
        source.Loop = true;
        bgMusicPlayingTargetVolume = data.Reference?.Group?.Volume.Draw() ?? 1f;
        StartFade(FadeVolumeType.Play, 0f, bgMusicPlayingTargetVolume, duration);
        return controller;
    }

    private void FadeStop(float duration)
    {
        if (bgMusicPlaying is not { } source) return;
        fadeVolumeProcessOfPlaying.StopProcess();
        bgMusicPlaying = null;
        var process = new FadeVolumeProcess { audioSource = source };
        process.onFinished = () =>
        {
            listFadeStopProcess.Remove(process);
            source.Stop();
        };
        listFadeStopProcess.Add(process);
        process.StartProcess(source.Volume, 0f, duration);
    }

    private void FadeStopAll(float duration)
    {
        foreach (var process in listFadeStopProcess.ToArray())
            if (process.processTimeRemaining > duration) process.StartProcess(process.audioSource!.Volume, 0f, duration);
        FadeStop(duration);
    }

    private void FadePause(float duration)
    {
        if (bgMusicPlaying is not { } source || IsFadingAtLeastAsFast(FadeVolumeType.Pause, duration)) return;
        StartFade(FadeVolumeType.Pause, source.Volume, 0f, duration, source.Pause);
    }

    private void FadeResume(float duration)
    {
        if (bgMusicPlaying is not { } source || IsFadingAtLeastAsFast(FadeVolumeType.Resume, duration)) return;
        source.Resume();
        StartFade(FadeVolumeType.Resume, source.Volume, bgMusicPlayingTargetVolume, duration);
    }

    private bool IsFadingAtLeastAsFast(FadeVolumeType type, float duration) =>
        fadeVolumeType == type && fadeVolumeProcessOfPlaying.IsProcessRunning && fadeVolumeProcessOfPlaying.processTimeRemaining <= duration;

    private void StartFade(FadeVolumeType type, float from, float to, float duration, Action? atEnd = null)
    {
        fadeVolumeProcessOfPlaying.StopProcess();
        fadeVolumeType = type;
        fadeVolumeProcessOfPlaying.audioSource = bgMusicPlaying;
        fadeVolumeProcessOfPlaying.onFinished = () =>
        {
            atEnd?.Invoke();
            fadeVolumeType = FadeVolumeType.None;
        };
        fadeVolumeProcessOfPlaying.StartProcess(from, to, duration);
    }
}
