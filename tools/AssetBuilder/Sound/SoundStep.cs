using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Nimbrel.Engine;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>Renders the recipes in the subfolders of assets/Sound. Unchanged sounds come from a cache.</summary>
public sealed class SoundStep() : Step("Sound")
{
    /// <summary>Free memory in megabytes needed to render three tunes in parallel: 450 MB for each, and a reserve.</summary>
    private const int MegabytesOfThreeTunes = 2000;

    protected override void Build(string source, string into)
    {
        var folder = Path.Combine(source, Name);
        var kept = Directory.CreateDirectory(Path.Combine(into, "..", "..", "sound-cache")).FullName;
        var used = new HashSet<string>();
        // Files are rendered in parallel. Start with the largest, so that none of them is still running alone at the end.
        var files = Inputs(source).Where(f => f.EndsWith(".json")).OrderByDescending(f => new FileInfo(f).Length).ToList();
        foreach (var database in files.Where(f => Path.GetDirectoryName(f) == folder))
            File.Copy(database, Path.Combine(into, Path.GetFileName(database)));
        var recipes = files.Where(f => Path.GetDirectoryName(f) != folder).Select(file => (File: file, Recipe: Recipe.Read(file))).ToList();
        // More than three tunes at once would not be faster, because their notes are rendered in parallel, too.
        var tunes = FreeMegabytes() > MegabytesOfThreeTunes ? 3 : 1;
        Parallel.Invoke(
            () => Parallel.ForEach(Partitioner.Create(recipes.FindAll(x => x.Recipe.IsTune), loadBalance: true),
                new() { MaxDegreeOfParallelism = tunes }, Finish),
            () => Parallel.ForEach(Partitioner.Create(recipes.FindAll(x => !x.Recipe.IsTune), loadBalance: true), Finish));
        foreach (var old in Directory.EnumerateFiles(kept))
            if (!used.Contains(Path.GetFileName(old))) File.Delete(old);

        void Finish((string File, Recipe Recipe) one)
        {
            var (file, recipe) = one;
            var target = Path.Combine(into, Path.GetRelativePath(folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            var key = Key(recipe);
            var extension = recipe.IsTune ? TuneCodec.Extension : ".wav";
            for (var number = 0; number < recipe.Versions * recipe.Takes; number++)
            {
                var (version, take) = (number / recipe.Takes + 1, number % recipe.Takes);
                var finished = Path.Combine(kept, $"{key}-{number + 1}{extension}");
                if (!File.Exists(finished))
                {
                    var sound = Render(file, recipe.ForVersion(version), take);
                    if (recipe.IsTune)
                    {
                        var bars = (int)Math.Round(sound.Length / (recipe.BarSeconds * Stereo.Rate));
                        File.WriteAllBytes(finished + ".new", WaveFile.Pack(sound, bars));
                    }
                    else WaveFile.Write(finished + ".new", sound);
                    File.Move(finished + ".new", finished, overwrite: true);
                }
                var name = Path.ChangeExtension(target, null) + (version == 1 ? "" : $" {version}") + (take == 0 ? "" : $"~{take + 1}");
                File.Copy(finished, name + extension);
                lock (used) used.Add(Path.GetFileName(finished));
            }
        }
    }

    /// <summary>Returns the free memory of the machine, or of the container in which this process runs.</summary>
    private static long FreeMegabytes()
    {
        // The memory information is only updated by a garbage collection.
        GC.Collect();
        var memory = GC.GetGCMemoryInfo();
        return (memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes) >> 20;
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
        var sound = recipe.IsTune ? new Song(recipe).Play() : Effect.Play(recipe, take);
        Master.Finish(sound, recipe, recipe.IsTune && recipe.Endless);
        return recipe.Endless ? sound : Effect.Trim(sound, recipe);
    }

    // Hashes everything that affects a sound: its recipe, the instruments from other recipes, and the rendering code.
    private static string Key(Recipe recipe)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Code.Value);
        hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(recipe.Files[0])));
        hash.AppendData(File.ReadAllBytes(recipe.Files[0]));
        foreach (var lender in recipe.Files.Skip(1))
            hash.AppendData(Encoding.UTF8.GetBytes(JsonElement.Parse(File.ReadAllText(lender), JsonText.DataFile).GetProperty("instruments")
                .GetRawText()));
        return Convert.ToHexString(hash.GetHashAndReset())[..32];
    }

    private static readonly Lazy<byte[]> Code = new(() => HashCode("Sound/"));
}
