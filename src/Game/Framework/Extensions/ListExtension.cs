/*
 * Shuffles a list in place by swapping each position in turn with a randomly drawn one.
 */
namespace Vantoria.Framework;

public static class ListExtension
{
    /// <summary>Shuffles the list.</summary>
    public static void RandomIndex<T>(this IList<T> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            var j = Rng.Range(0, list.Count);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }
}
