using System.Globalization;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Pilot;

/// <summary>Hashes each branch of a save, so that two states can be compared.</summary>
public static class SaveMarks
{
    private const uint Start = 2166136261, Factor = 16777619;

    public static string Of(Database tree)
    {
        lock (tree)
        {
            var branches = tree.Select(branch => (branch.Key, Mark: Add(branch, Start))).Where(branch => branch.Mark != Start);
            return string.Join(' ', branches.Select(branch => $"{branch.Key}:{branch.Mark:x8}").Order(StringComparer.Ordinal));
        }
    }

    /// <summary>Compares two results of <see cref="Of"/>. Returns the names of top-level nodes that differ or are missing in the second.</summary>
    public static string[] Compare(string one, string other) => [.. one.Split(' ').Except(other.Split(' ')).Select(x => x.Split(':')[0])];

    private static uint Add(SGNode node, uint mark)
    {
        var named = Add(node.Key, mark);
        var below = node.NodeType switch
        {
            NodeType.Undefined => named,
            NodeType.Object => node.Aggregate(named, (sum, child) => Add(child, sum)),
            NodeType.String => Add($"\"{node.StringValue}", named),
            NodeType.Float => Add(node.FloatValue.ToString(CultureInfo.InvariantCulture), named),
            NodeType.Decimal => Add(node.DecimalValue.ToString(CultureInfo.InvariantCulture), named),
            _ => Add(node.LongValue.ToString(CultureInfo.InvariantCulture), named),
        };
        // Merely reading a node creates it, so leave the hash unchanged if the node has only a name and no value.
        return below == named ? mark : below;
    }

    private static uint Add(string text, uint mark)
    {
        foreach (var letter in text) mark = unchecked((mark ^ letter) * Factor);
        return unchecked((mark ^ '/') * Factor);
    }
}
