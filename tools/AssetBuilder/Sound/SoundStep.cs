using System.Collections.Concurrent;
using System.Security.Cryptography;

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
            var finished = Path.Combine(kept, Key(file, recipe.BandFile(file)) + ".qoa");
            if (!File.Exists(finished))
            {
                File.WriteAllBytes(finished + ".new", Render(file, recipe));
                File.Move(finished + ".new", finished, overwrite: true);
            }
            File.Copy(finished, Path.ChangeExtension(target, ".qoa"));
            lock (used) used.Add(Path.GetFileName(finished));
        });
        foreach (var old in Directory.EnumerateFiles(kept))
            if (!used.Contains(Path.GetFileName(old))) File.Delete(old);
    }

    private static byte[] Render(string file, Recipe recipe)
    {
        try
        {
            return Qoa.Encode(Make(recipe), Tone.Rate);
        }
        catch (Exception error) when (error.GetBaseException() is FormatException reason)
        {
            throw new AssetException(file, reason.Message);
        }
    }

    /// <summary>The finished samples: two channels for a tune, one for an effect.</summary>
    internal static float[][] Make(Recipe recipe)
    {
        var isTune = recipe.Instruments.Count > 0;
        var sound = isTune ? new Song(recipe).Play() : Effect.Play(recipe);
        Master.Finish(sound, recipe, isTune && recipe.Endless);
        if (!recipe.Endless) sound = Effect.Trim(sound, recipe);
        return isTune ? [sound.Left, sound.Right] : [sound.Left];
    }

    // What a sound is made from: its recipes, and the code in this folder, which the project embeds for this.
    private static string Key(string file, string? band)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Code.Value);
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
