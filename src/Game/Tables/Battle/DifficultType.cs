namespace GameDataTable;

/// <summary>The screen says Normal, Hard and Insane.</summary>
public enum DifficultType { Easy, Medium, Hard }

internal static class DifficultTypeExtension
{
    /// <param name="each">From easy to hard.</param>
    /// <returns>Nothing, and a line in the log, for what is no difficulty.</returns>
    public static T? ChooseFrom<T>(this DifficultType difficult, ReadOnlySpan<T> each, string complaint)
    {
        if (difficult >= 0 && (int)difficult < each.Length) return each[(int)difficult];
        Log.Error(complaint + difficult);
        return default;
    }
}
