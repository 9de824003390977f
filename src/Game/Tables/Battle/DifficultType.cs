namespace GameDataTable;

/// <summary>Difficulty of a battle. The UI calls the three values Normal, Hard and Insane.</summary>
public enum DifficultType { Easy, Medium, Hard }

internal static class DifficultTypeExtension
{
    /// <param name="values">Values from easy to hard.</param>
    /// <returns>The value for the difficulty. The type's default if the difficulty is unknown.</returns>
    public static T? ChooseFrom<T>(this DifficultType difficult, ReadOnlySpan<T> values, string errorMessage)
    {
        if (difficult >= 0 && (int)difficult < values.Length) return values[(int)difficult];
        Log.Error(errorMessage + difficult);
        return default;
    }
}
