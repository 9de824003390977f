using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Nimbrel.Engine;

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
            var key = Key(recipe);
            for (var take = 0; take < recipe.Takes; take++)
            {
                var finished = Path.Combine(kept, $"{key}-{take + 1}.wav");
                if (!File.Exists(finished))
                {
                    WaveFile.Write(finished + ".new", Render(file, recipe, take));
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

    // What a sound is made from: its recipe, borrowed instruments, and the code in this folder, which the project embeds for this.
    private static string Key(Recipe recipe)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Code.Value);
        hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(recipe.Files[0])));
        hash.AppendData(File.ReadAllBytes(recipe.Files[0]));
        foreach (var lender in recipe.Files.Skip(1))
            hash.AppendData(Encoding.UTF8.GetBytes(JsonElement.Parse(File.ReadAllText(lender), JsonText.DataFile).GetProperty("instruments").GetRawText()));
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
