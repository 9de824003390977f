namespace Vantoria.Framework;

public static class RandomExtension
{
    /// <summary>Returns a random key. The values are probabilities in percent. The default value gets the remaining probability.</summary>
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
