namespace Game.Tests;

internal static class Ears
{
    /// <summary>All that was heard since the last time, in one line.</summary>
    public static string TakeAll(this List<string> heard, string separator = " ")
    {
        var text = string.Join(separator, heard);
        heard.Clear();
        return text;
    }

    /// <summary>Streams outlast a test; the one who listens here does not.</summary>
    public static void Listen<T>(this Host host, Observable<T> stream, Action<T> heard) =>
        stream.SubscribeUntilDestroy(heard, host.Add(new SceneObject("ear")));
}
