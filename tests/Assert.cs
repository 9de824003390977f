using System.Collections;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using Xunit.Sdk;

/// <summary>xUnit's assertions with clearer failure messages.</summary>
[StackTraceHidden]
public class Assert : Xunit.Assert
{
    public static void Empty(IEnumerable collection, [CallerArgumentExpression(nameof(collection))] string code = "")
    {
        var entries = collection.Cast<object?>().Select(x => x as string ?? ArgumentFormatter.Format(x)).ToList();
        if (entries.Count > 0) Fail($"{code} must be empty, but has {entries.Count}:\n{string.Join('\n', entries)}");
    }

    public static void Equal<A, B>((A, B) expected, (A, B) actual, [CallerArgumentExpression(nameof(actual))] string code = "") =>
        Compare(expected, actual, code);

    public static void Equal<A, B, C>((A, B, C) expected, (A, B, C) actual, [CallerArgumentExpression(nameof(actual))] string code = "") =>
        Compare(expected, actual, code);

    public static void Equal<A, B, C, D>((A, B, C, D) expected, (A, B, C, D) actual, [CallerArgumentExpression(nameof(actual))] string code = "") =>
        Compare(expected, actual, code);

    private static void Compare(ITuple expected, ITuple actual, string code)
    {
        if (expected.Equals(actual)) return;
        var names = ItemsOf(code);
        if (names.Count != actual.Length) names = [.. Enumerable.Range(1, actual.Length).Select(i => $"Item {i} of {code}")];
        Fail(string.Join('\n', Enumerable.Range(0, actual.Length).Where(i => !object.Equals(expected[i], actual[i])).Select(i =>
            $"{names[i]} is {ArgumentFormatter.Format(actual[i])}, not {ArgumentFormatter.Format(expected[i])}")));
    }

    /// <summary>Splits "(a, b(c, d))" into "a" and "b(c, d)".</summary>
    private static List<string> ItemsOf(string tuple)
    {
        List<string> items = [""];
        var (depth, isQuoted) = (0, false);
        foreach (var c in tuple[1..^1])
        {
            if (c == '"') isQuoted = !isQuoted;
            if (!isQuoted && "([{".Contains(c)) depth++;
            if (!isQuoted && ")]}".Contains(c)) depth--;
            if (c == ',' && depth == 0 && !isQuoted) items.Add("");
            else items[^1] += c;
        }
        return [.. items.Select(item => item.Trim())];
    }
}
