using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Plays the game's sounds on the machine's sound device; without one the game runs in silence.</summary>
public sealed unsafe class RaylibSound : ISoundBackend, IDisposable
{
    // The device's own mixer pans every stream to the middle at this factor.
    private const float MiddleGain = 0.6875f;

    /// <summary>A sound server that hangs or has ended may never answer, and the end of the game still has to save.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    private static VoiceMixer? playing;

    private readonly VoiceMixer mixer = new();
    private readonly Thread opening;
    private volatile bool closing;
    private volatile bool isSilent;
    private bool isOpen;

    /// <summary>Returns at once: the device opens and the effects load on a thread of their own.</summary>
    public RaylibSound()
    {
        opening = new Thread(OpenAndPreload) { IsBackground = true, Name = "sound", Priority = ThreadPriority.BelowNormal };
        opening.Start();
    }

    public void Play(SoundSource source)
    {
        // What starts before the device is open waits for it; without a device nothing must pile up.
        if (!isSilent) mixer.Play(source);
    }

    public void Dispose()
    {
        closing = true;
        if (!opening.Join(Patience) || !isOpen) return;
        isOpen = false;
        var end = new Thread(Raylib.CloseAudioDevice) { IsBackground = true, Name = "sound's end" };
        end.Start();
        end.Join(Patience);
        playing = null;
    }

    private void OpenAndPreload()
    {
        try
        {
            HushAlsa();
            // What goes wrong is told below, in the player's words.
            Raylib.SetTraceLogLevel(TraceLogLevel.Error);
            Raylib.InitAudioDevice();
            Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
            if (!Raylib.IsAudioDeviceReady())
            {
                isSilent = true;
                Log.Warning("No sound device: the game runs in silence.");
                return;
            }
            isOpen = true;
            playing = mixer;
            var stream = Raylib.LoadAudioStream(VoiceMixer.SampleRate, 32, 2);
            Raylib.SetAudioStreamVolume(stream, 1f / MiddleGain);
            Raylib.SetAudioStreamCallback(stream, &Fill);
            Raylib.PlayAudioStream(stream);

            foreach (var path in Resources.List("Sound"))
            {
                if (closing) return;
                if (Resources.Load<SoundClip>(path) is { } clip) mixer.Preload(clip);
            }
        }
        catch (Exception error)
        {
            isSilent = true;
            Log.Error($"The game runs in silence: {error.Message}");
        }
    }

    // On Linux the sound library fills the console with a line for each device that it cannot find.
    private static void HushAlsa()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = snd_lib_error_set_handler(&Ignore);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // A machine without that library has nothing to say either.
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
            if (playing is { } mixer) mixer.Mix(output);
            else output.Clear();
        }
        catch (Exception error)
        {
            // An exception must not leave through the device's thread.
            playing = null;
            output.Clear();
            Log.Exception(error);
        }
    }
}
