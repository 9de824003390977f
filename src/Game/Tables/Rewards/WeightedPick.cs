namespace GameDataTable;

/// <summary>Picks by weight, so that an entry of twice the weight comes up twice as often.</summary>
internal static class WeightedPick
{
    /// <summary>The position of the picked entry, -1 when none has a weight.</summary>
    public static int Draw<T>(List<T> entries, Func<T, float> weightOf)
    {
        var draw = Rng.Value * entries.Sum(weightOf);
        var last = -1;
        for (var i = 0; i < entries.Count; i++)
        {
            var weight = weightOf(entries[i]);
            if (weight <= 0f) continue;
            if (draw < weight) return i;
            draw -= weight;
            last = i;
        }
        // The draw reached the total, or rounding left a little of it.
        return last;
    }
}
