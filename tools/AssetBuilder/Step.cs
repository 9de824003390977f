using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Nimbrel.Engine;

namespace Vantoria.AssetBuilder;

/// <summary>Thrown if an asset cannot be built. Contains the file and what is wrong with it.</summary>
public sealed class AssetException(string file, string why) : Exception(why)
{
    public string File { get; } = file;

    /// <summary>The error in MSBuild's format, so that an IDE can open the file.</summary>
    public string Line => $"{File}: error ASSET: {Message}";
}

/// <summary>Builds one kind of asset. No other step writes into its output folder.</summary>
public abstract class Step(string name)
{
    public string Name { get; } = name;

    /// <summary>Returns the files that affect the result. By default, the step's whole folder.</summary>
    protected virtual IEnumerable<string> Inputs(string source) => FilesBelow(source, Name);

    protected static IEnumerable<string> FilesBelow(string source, string folder) =>
        Directory.Exists(Path.Combine(source, folder))
            ? Directory.EnumerateFiles(Path.Combine(source, folder), "*", SearchOption.AllDirectories)
            : [];

    /// <summary>Builds the assets into an empty folder.</summary>
    protected abstract void Build(string source, string into);

    /// <summary>Returns the temporary folder for new files. They replace the old ones when all are complete.</summary>
    public static string ScratchOf(string output) => output + ".new";

    public void RunIfChanged(string source, string output)
    {
        var into = Path.Combine(output, Name);
        var stampFile = BuiltFiles.GetStampPath(output, Name);
        var stamp = Stamp(source);
        if (File.Exists(stampFile) && File.ReadAllText(stampFile) == stamp + BuiltFiles.ListFiles(into)) return;

        var watch = System.Diagnostics.Stopwatch.StartNew();
        var built = Path.Combine(ScratchOf(output), Name);
        Directory.CreateDirectory(built);
        Build(source, built);

        // Delete the stamp first. If the process is killed before the end, the next build creates this folder again.
        File.Delete(stampFile);
        if (Directory.Exists(into)) Directory.Move(into, built + ".old");
        Directory.CreateDirectory(Path.GetDirectoryName(into)!);
        Directory.Move(built, into);
        File.WriteAllText(stampFile, stamp + BuiltFiles.ListFiles(into));
        Console.WriteLine($"Assets: {Name} built in {watch.Elapsed.TotalSeconds:0.0} s");
    }

    /// <summary>Returns a hash of the input files, the builder's code and its package versions.</summary>
    private string Stamp(string source)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(HashCode(""));
        foreach (var file in Inputs(source).Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetRelativePath(source, file)));
            hash.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// <summary>Returns a hash of the builder's C# files in a folder. An empty string stands for all folders.</summary>
    protected static byte[] HashCode(string folder)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var assembly = typeof(Step).Assembly;
        // Hash the embedded copies of the source files, because they always match the running code.
        var names = assembly.GetManifestResourceNames().Where(name => name.StartsWith(folder, StringComparison.Ordinal));
        foreach (var name in names.Order(StringComparer.Ordinal))
        {
            using var code = new BinaryReader(assembly.GetManifestResourceStream(name)!);
            hash.AppendData(code.ReadBytes((int)code.BaseStream.Length));
        }
        return hash.GetHashAndReset();
    }
}

/// <summary>Copies files that need no conversion. Reports invalid JSON.</summary>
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
