namespace Vantoria.Framework;

public static class RandomExtension
{
    /// <summary>Picks a key by its rate in percent. What the rates leave of 100 is the chance of the default.</summary>
    public static T RandomFromBangTiLe<T>(this IEnumerable<KeyValuePair<T, float>> rates, T defaultValue)
    {
        var draw = Rng.Range(0f, 100f);
        var sum = 0f;
        foreach (var (key, rate) in rates)
        {
            sum += rate;
            if (draw < sum) return key;
        }
        return defaultValue;
    }
}
