namespace Vantoria.Framework;

public static class RandomExtension
{
    /// <summary>
    /// Picks a random key by its probability in percent. If the probabilities add up to less than 100, the default value gets the remainder.
    /// </summary>
    public static T RandomFromBangTiLe<T>(this IEnumerable<KeyValuePair<T, float>> rates, T defaultValue)
    {
        var roll = Rng.Range(0f, 100f);
        var sum = 0f;
        foreach (var (key, rate) in rates)
        {
            sum += rate;
            if (roll < sum) return key;
        }
        return defaultValue;
    }
}
