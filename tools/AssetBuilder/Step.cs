using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Nimbrel.Engine;

namespace Vantoria.AssetBuilder;

/// <summary>An asset that cannot be built: the file and what is wrong with it.</summary>
public sealed class AssetException(string file, string why) : Exception(why)
{
    public string File { get; } = file;

    /// <summary>The form that the build shows as an error with its place.</summary>
    public string Line => $"{File}: error ASSET: {Message}";
}

/// <summary>One kind of asset. Its output folder belongs to it alone.</summary>
public abstract class Step(string name)
{
    public string Name { get; } = name;

    /// <summary>The files that decide the result, by default all below the source folder of the same name.</summary>
    protected virtual IEnumerable<string> Inputs(string source) => FilesBelow(source, Name);

    protected static IEnumerable<string> FilesBelow(string source, string folder) =>
        Directory.Exists(Path.Combine(source, folder))
            ? Directory.EnumerateFiles(Path.Combine(source, folder), "*", SearchOption.AllDirectories)
            : [];

    /// <summary>Builds into an empty folder.</summary>
    protected abstract void Build(string source, string into);

    public void RunIfChanged(string source, string output)
    {
        var into = Path.Combine(output, Name);
        var stampFile = BuiltFiles.StampOf(output, Name);
        var stamp = Stamp(source);
        if (File.Exists(stampFile) && File.ReadAllText(stampFile) == stamp + BuiltFiles.ListOf(into)) return;

        Directory.CreateDirectory(output);
        // A build that is cut off leaves no stamp, so the next one starts over.
        File.Delete(stampFile);
        if (Directory.Exists(into)) Directory.Delete(into, recursive: true);
        Directory.CreateDirectory(into);
        var watch = System.Diagnostics.Stopwatch.StartNew();
        Build(source, into);
        File.WriteAllText(stampFile, stamp + BuiltFiles.ListOf(into));
        Console.WriteLine($"Assets: {Name} built in {watch.Elapsed.TotalSeconds:0.0} s");
    }

    private string Stamp(string source)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes(GetType().Assembly.ManifestModule.ModuleVersionId.ToString()));
        foreach (var file in Inputs(source).Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetRelativePath(source, file)));
            hash.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexString(hash.GetHashAndReset());
    }
}

/// <summary>Assets that the game reads as they are. Data files must be readable.</summary>
public class CopyStep(string name) : Step(name)
{
    protected override void Build(string source, string into)
    {
        var faults = new List<AssetException>();
        foreach (var file in FilesBelow(source, Name))
        {
            if (Path.GetExtension(file) == ".json") Check(file, faults);
            var target = Path.Combine(into, Path.GetRelativePath(Path.Combine(source, Name), file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
        if (faults.Count > 0) throw new AggregateException(faults);
    }

    private static void Check(string file, List<AssetException> faults)
    {
        try
        {
            JsonElement.Parse(File.ReadAllText(file), JsonText.DataFile);
        }
        catch (JsonException error)
        {
            faults.Add(new AssetException($"{file}({error.LineNumber + 1})", error.Explain()));
        }
    }
}
