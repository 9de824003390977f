using System.Buffers.Binary;

namespace Nimbrel.Engine;

/// <summary>One built sound file. Its length is known without a sound device; its samples load when it is first heard.</summary>
public sealed class SoundClip
{
    private const int HeaderSize = 16;

    public SoundClip(string path, string file, int sampleRate, int frames)
    {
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

    /// <summary>The clip at a resource path, or none.</summary>
    internal static SoundClip? Open(string path)
    {
        if (Resources.FileOf(path, ".qoa") is not { } file) return null;
        // "qoaf" and the number of frames, then the first block's channels and sample rate.
        Span<byte> header = stackalloc byte[HeaderSize];
        using (var stream = System.IO.File.OpenRead(file)) stream.ReadAtLeast(header, HeaderSize, throwOnEndOfStream: false);
        var frames = BinaryPrimitives.ReadInt32BigEndian(header[4..]);
        var sampleRate = BinaryPrimitives.ReadInt32BigEndian(header[8..]) & 0xffffff;
        if (!header.StartsWith("qoaf"u8) || frames <= 0 || sampleRate == 0)
            throw new InvalidDataException($"{file} is no sound file that the asset builder wrote; delete it and build again.");
        return new SoundClip(path, file, sampleRate, frames);
    }
}
