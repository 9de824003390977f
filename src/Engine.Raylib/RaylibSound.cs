using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Plays the game's sounds on the default audio device. Without a device, the game runs in silence.</summary>
public sealed unsafe class RaylibSound : ISoundBackend, IDisposable
{
    // Gain that Raylib's mixer applies to a stream panned to the centre.
    private const float CentreGain = 0.6875f;

    /// <summary>Time limit for closing the audio device on exit. A hanging sound server must not prevent the final save.</summary>
    private static readonly TimeSpan DeviceTimeout = TimeSpan.FromSeconds(2);

    private static VoiceMixer? activeMixer;

    private readonly VoiceMixer mixer = new();
    private readonly Thread loadThread;
    private volatile bool isClosing;
    private volatile bool isSilent;
    private bool isOpen;

    /// <summary>Starts a thread that opens the audio device and loads the clips.</summary>
    public RaylibSound()
    {
        loadThread = new Thread(OpenAndPreload) { IsBackground = true, Name = "sound", Priority = ThreadPriority.BelowNormal };
        loadThread.Start();
    }

    public void Play(SoundSource source)
    {
        // The mixer queues sounds until the device is open. If there is no device, drop them.
        if (!isSilent) mixer.Play(source);
    }

    public void Prepare(SoundClip music)
    {
        if (!isSilent) mixer.Prepare(music);
    }

    public void Dispose()
    {
        isClosing = true;
        if (!loadThread.Join(DeviceTimeout) || !isOpen) return;
        isOpen = false;
        var closeThread = new Thread(Raylib.CloseAudioDevice) { IsBackground = true, Name = "sound's end" };
        closeThread.Start();
        closeThread.Join(DeviceTimeout);
        activeMixer = null;
    }

    private void OpenAndPreload()
    {
        try
        {
            SuppressAlsaMessages();
            // A missing device is logged below, so Raylib's own warnings about it are suppressed.
            Raylib.SetTraceLogLevel(TraceLogLevel.Error);
            Raylib.InitAudioDevice();
            Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
            if (!Raylib.IsAudioDeviceReady())
            {
                isSilent = true;
                Log.Warning("There is no sound device, so the game runs in silence.");
                return;
            }
            isOpen = true;
            activeMixer = mixer;
            var stream = Raylib.LoadAudioStream(VoiceMixer.SampleRate, 32, 2);
            Raylib.SetAudioStreamVolume(stream, 1f / CentreGain);
            Raylib.SetAudioStreamCallback(stream, &Fill);
            Raylib.PlayAudioStream(stream);

            foreach (var path in Resources.List("Sound"))
            {
                if (isClosing) return;
                if (Resources.Load<SoundClip>(path) is { } clip) mixer.Preload(clip);
            }
        }
        catch (Exception error)
        {
            isSilent = true;
            Log.Error($"Cannot start the sound, so the game runs in silence: {error.Message}");
        }
    }

    // On Linux, ALSA prints a line to the console for each device that it cannot find.
    private static void SuppressAlsaMessages()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = snd_lib_error_set_handler(&Ignore);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Without ALSA, there are no messages to suppress.
        }
    }

    [DllImport("libasound.so.2")]
    private static extern int snd_lib_error_set_handler(delegate* unmanaged[Cdecl]<void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore() { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        var output = new Span<float>(buffer, (int)frames * 2);
        try
        {
            if (activeMixer is { } mixer) mixer.Mix(output);
            else output.Clear();
        }
        catch (Exception error)
        {
            // An unhandled exception on the audio thread would end the process. The game continues without sound instead.
            activeMixer = null;
            output.Clear();
            Log.Exception(error);
        }
    }
}
