namespace GameDataTable;

/// <summary>Picks random entries in proportion to their weights.</summary>
internal static class WeightedPick
{
    /// <summary>Picks a random entry by weight. Returns its index, or -1 if all weights are 0.</summary>
    public static int Draw<T>(List<T> entries, Func<T, float> weightOf)
    {
        var remaining = Rng.Value * entries.Sum(weightOf);
        var last = -1;
        for (var i = 0; i < entries.Count; i++)
        {
            var weight = weightOf(entries[i]);
            if (weight <= 0f) continue;
            if (remaining < weight) return i;
            remaining -= weight;
            last = i;
        }
        // Reached if the random number equals the total weight, or after rounding errors.
        return last;
    }
}
