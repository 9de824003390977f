namespace Game.Tests;

internal static class Ears
{
    /// <summary>All that was heard since the last time, in one line.</summary>
    public static string TakeAll(this List<string> heard, string separator = " ")
    {
        var text = string.Join(separator, heard);
        heard.Clear();
        return text;
    }
}
