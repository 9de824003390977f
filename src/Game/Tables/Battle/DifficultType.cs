namespace GameDataTable;

/// <summary>Difficulty of a battle. The UI calls the three values Normal, Hard and Insane.</summary>
public enum DifficultType { Easy, Medium, Hard }

internal static class DifficultTypeExtension
{
    /// <param name="each">Values in the order from easy to hard.</param>
    /// <returns>The value for the difficulty. The default value, with a log entry, if the difficulty is unknown.</returns>
    public static T? ChooseFrom<T>(this DifficultType difficult, ReadOnlySpan<T> each, string complaint)
    {
        if (difficult >= 0 && (int)difficult < each.Length) return each[(int)difficult];
        Log.Error(complaint + difficult);
        return default;
    }
}
