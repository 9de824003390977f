using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine;

/// <summary>One built sound file. Its length is known without a sound device; its samples load when it is first heard.</summary>
public sealed class SoundClip
{
    private const string Plain = ".wav";
    private const int HeaderSize = 44;

    private readonly int channels;

    public SoundClip(string path, string file, int sampleRate, int channels, int frames)
    {
        this.channels = channels;
        Path = path;
        File = file;
        SampleRate = sampleRate;
        Frames = frames;
        Length = (float)frames / sampleRate;
    }

    /// <summary>The resource path, such as "Sound/UI/Normal Click".</summary>
    public string Path { get; }

    public string File { get; }
    public int SampleRate { get; }
    public int Frames { get; }

    /// <summary>In seconds, at normal pitch.</summary>
    public float Length { get; }

    public override string ToString() => Path;

    public Samples Load()
    {
        var samples = new short[Frames * channels];
        if (File.EndsWith(TuneCodec.Extension))
        {
            var file = System.IO.File.ReadAllBytes(File);
            if (TuneCodec.ReadHeader(file, file.Length) != (SampleRate, channels, Frames)) throw Damaged(File);
            TuneCodec.Decode(file, channels, samples);
            return new Samples(samples, channels);
        }
        using var stream = System.IO.File.OpenRead(File);
        if (stream.Length != HeaderSize + samples.Length * sizeof(short)) throw Damaged(File);
        stream.Position = HeaderSize;
        stream.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return new Samples(samples, channels);
    }

    /// <summary>Where a sound of this resource path lies, or none.</summary>
    internal static string? FileOf(string path) => Resources.FileOf(path, Plain, TuneCodec.Extension);

    /// <summary>The clip at a resource path, or none.</summary>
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
            var (rate, sides, frames) = TuneCodec.ReadHeader(header, size) ?? throw Damaged(file);
            return new SoundClip(path, file, rate, sides, frames);
        }
        var channels = BinaryPrimitives.ReadInt16LittleEndian(header[22..]);
        var sampleRate = BinaryPrimitives.ReadInt32LittleEndian(header[24..]);
        var bytes = BinaryPrimitives.ReadInt32LittleEndian(header[40..]);
        var isPlain = header.StartsWith("RIFF"u8) && header[36..].StartsWith("data"u8) && BinaryPrimitives.ReadInt16LittleEndian(header[34..]) == 16;
        if (!isPlain || channels is < 1 or > 2 || sampleRate <= 0 || bytes <= 0) throw Damaged(file);
        return new SoundClip(path, file, sampleRate, channels, bytes / (channels * sizeof(short)));
    }

    private static InvalidDataException Damaged(string file) =>
        new($"{file} is no sound file that the asset builder wrote; delete it and build again.");
}

/// <summary>The samples of a clip, interleaved when there are two channels.</summary>
public sealed record Samples(short[] Data, int Channels);
