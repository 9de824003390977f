using System.Text;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Pilot;

/// <summary>Tells states of a save apart: a short mark for each of its branches, which changes with everything below.</summary>
public static class SaveMarks
{
    private const uint Start = 2166136261, Factor = 16777619;

    public static string Of(Database tree)
    {
        lock (tree)
        {
            var branches = tree.Where(branch => branch.NodeType == NodeType.Object).Select(branch => $"{branch.Key}:{Below(branch, Start):x8}");
            return string.Join(' ', branches.Order(StringComparer.Ordinal).Prepend($"values:{Add(tree, Start):x8}"));
        }
    }

    /// <summary>The branches of the one that are not so in the other.</summary>
    public static string[] Compare(string one, string other) => [.. one.Split(' ').Except(other.Split(' ')).Select(x => x[..x.IndexOf(':')])];

    private static uint Below(SGNode node, uint mark) =>
        node.Where(child => child.NodeType == NodeType.Object).Aggregate(Add(node, mark), (sum, child) => Below(child, sum));

    private static uint Add(NodeHolder holder, uint mark)
    {
        foreach (var letter in Encoding.UTF8.GetBytes(holder.ToJson())) mark = unchecked((mark ^ letter) * Factor);
        return mark;
    }
}
