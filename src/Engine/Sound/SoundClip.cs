using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine;

/// <summary>A sound file. Its samples are only loaded when it is first played.</summary>
public sealed class SoundClip
{
    private const string WavExtension = ".wav";
    private const int HeaderSize = 44;

    private readonly int channels;

    public SoundClip(string path, string file, int sampleRate, int channels, int frames, int bars = 1)
    {
        this.channels = channels;
        Path = path;
        File = file;
        SampleRate = sampleRate;
        Frames = frames;
        Bars = bars;
        Length = (float)frames / sampleRate;
    }

    /// <summary>Resource path, such as "Sound/UI/Normal Click".</summary>
    public string Path { get; }

    public string File { get; }
    public int SampleRate { get; }
    public int Frames { get; }

    /// <summary>Number of bars of a tune; 1 for other sounds.</summary>
    public int Bars { get; }

    /// <summary>Length in seconds at normal pitch.</summary>
    public float Length { get; }

    public override string ToString() => Path;

    public Samples Load()
    {
        var samples = new short[Frames * channels];
        if (File.EndsWith(TuneCodec.Extension))
        {
            var file = System.IO.File.ReadAllBytes(File);
            if (TuneCodec.ReadHeader(file, file.Length) != (SampleRate, channels, Frames, Bars)) throw CreateDamagedException(File);
            TuneCodec.Decode(file, channels, samples);
            return new Samples(samples, channels);
        }
        using var stream = System.IO.File.OpenRead(File);
        if (stream.Length != HeaderSize + samples.Length * sizeof(short)) throw CreateDamagedException(File);
        stream.Position = HeaderSize;
        stream.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return new Samples(samples, channels);
    }

    /// <summary>Returns the file for a sound's resource path. Null if there is no such file.</summary>
    internal static string? FileOf(string path) => Resources.FileOf(path, WavExtension, TuneCodec.Extension);

    /// <summary>Returns the clip at a resource path. Null if there is no such file.</summary>
    internal static SoundClip? Open(string path)
    {
        if (FileOf(path) is not { } file) return null;
        Span<byte> header = stackalloc byte[HeaderSize];
        long size;
        using (var stream = System.IO.File.OpenRead(file))
        {
            stream.ReadAtLeast(header, HeaderSize, throwOnEndOfStream: false);
            size = stream.Length;
        }
        if (file.EndsWith(TuneCodec.Extension))
        {
            var (rate, channelCount, frames, bars) = TuneCodec.ReadHeader(header, size) ?? throw CreateDamagedException(file);
            return new SoundClip(path, file, rate, channelCount, frames, bars);
        }
        var channels = BinaryPrimitives.ReadInt16LittleEndian(header[22..]);
        var sampleRate = BinaryPrimitives.ReadInt32LittleEndian(header[24..]);
        var bytes = BinaryPrimitives.ReadInt32LittleEndian(header[40..]);
        var isPcm = header.StartsWith("RIFF"u8) && header[36..].StartsWith("data"u8) && BinaryPrimitives.ReadInt16LittleEndian(header[34..]) == 16;
        if (!isPcm || channels is < 1 or > 2 || sampleRate <= 0 || bytes <= 0) throw CreateDamagedException(file);
        return new SoundClip(path, file, sampleRate, channels, bytes / (channels * sizeof(short)));
    }

    private static InvalidDataException CreateDamagedException(string file) =>
        new($"{file} is not a sound file written by the asset builder; delete it and build the assets again.");
}

/// <summary>Samples of a clip, interleaved if there are two channels.</summary>
public sealed record Samples(short[] Data, int Channels);
