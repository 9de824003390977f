using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>
/// Renders the recipes below assets/Sound and copies the databases that lie directly in it. Finished sounds are kept
/// beside the output by what they were made from, so that a change costs only the sounds it touches.
/// </summary>
public sealed class SoundStep() : Step("Sound")
{
    protected override void Build(string source, string into)
    {
        var folder = Path.Combine(source, Name);
        var kept = Directory.CreateDirectory(Path.Combine(into, "..", "..", "sound-cache")).FullName;
        var used = new HashSet<string>();
        // The longest ones first, since they decide how long it all takes.
        var files = Inputs(source).Where(f => f.EndsWith(".json")).OrderByDescending(f => new FileInfo(f).Length).ToList();
        Parallel.ForEach(Partitioner.Create(files, loadBalance: true), file =>
        {
            var target = Path.Combine(into, Path.GetRelativePath(folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            if (Path.GetDirectoryName(file) == folder)
            {
                File.Copy(file, target);
                return;
            }
            var recipe = Recipe.Read(file);
            var key = Key(file, recipe.BandFile(file));
            for (var take = 0; take < recipe.Takes; take++)
            {
                var finished = Path.Combine(kept, $"{key}-{take + 1}.wav");
                if (!File.Exists(finished))
                {
                    Write(finished + ".new", Render(file, recipe, take));
                    File.Move(finished + ".new", finished, overwrite: true);
                }
                File.Copy(finished, Path.ChangeExtension(target, null) + (take == 0 ? ".wav" : $"~{take + 1}.wav"));
                lock (used) used.Add(Path.GetFileName(finished));
            }
        });
        foreach (var old in Directory.EnumerateFiles(kept))
            if (!used.Contains(Path.GetFileName(old))) File.Delete(old);
    }

    private static Stereo Render(string file, Recipe recipe, int take)
    {
        try
        {
            return Make(recipe, take);
        }
        catch (Exception error) when (error.GetBaseException() is FormatException reason)
        {
            throw new AssetException(file, reason.Message);
        }
    }

    internal static Stereo Make(Recipe recipe, int take)
    {
        var isTune = recipe.Instruments.Count > 0;
        var sound = isTune ? new Song(recipe).Play() : Effect.Play(recipe, take);
        Master.Finish(sound, recipe, isTune && recipe.Endless);
        return recipe.Endless ? sound : Effect.Trim(sound, recipe);
    }

    // Plain 16-bit samples; one channel where both sides are the same.
    private static void Write(string file, Stereo sound)
    {
        var isWide = !sound.Left.AsSpan().SequenceEqual(sound.Right);
        var channels = isWide ? 2 : 1;
        using var output = new BinaryWriter(File.Create(file));
        var bytes = sound.Length * channels * sizeof(short);
        output.Write("RIFF"u8);
        output.Write(36 + bytes);
        output.Write("WAVEfmt "u8);
        output.Write(16);
        output.Write((short)1);
        output.Write((short)channels);
        output.Write(Tone.Rate);
        output.Write(Tone.Rate * channels * sizeof(short));
        output.Write((short)(channels * sizeof(short)));
        output.Write((short)16);
        output.Write("data"u8);
        output.Write(bytes);
        for (var i = 0; i < sound.Length; i++)
        {
            output.Write(Sample(sound.Left[i]));
            if (isWide) output.Write(Sample(sound.Right[i]));
        }
    }

    private static short Sample(float value) => (short)Math.Clamp(MathF.Round(value * 32767f), -32768f, 32767f);

    // What a sound is made from: its recipes, and the code in this folder, which the project embeds for this.
    private static string Key(string file, string? band)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Code.Value);
        hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(file)));
        hash.AppendData(File.ReadAllBytes(file));
        if (band is not null) hash.AppendData(File.ReadAllBytes(band));
        return Convert.ToHexString(hash.GetHashAndReset())[..32];
    }

    private static readonly Lazy<byte[]> Code = new(() =>
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var assembly = typeof(SoundStep).Assembly;
        foreach (var name in assembly.GetManifestResourceNames().Where(n => n.StartsWith("Sound/")).Order(StringComparer.Ordinal))
        {
            using var code = new BinaryReader(assembly.GetManifestResourceStream(name)!);
            hash.AppendData(code.ReadBytes((int)code.BaseStream.Length));
        }
        return hash.GetHashAndReset();
    });
}
