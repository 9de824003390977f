namespace Vantoria.Framework;

public static class RandomExtension
{
    /// <summary>Returns a random key by its percentage. <paramref name="defaultValue"/> gets the rest up to 100.</summary>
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
