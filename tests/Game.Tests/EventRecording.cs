namespace Game.Tests;

internal static class EventRecording
{
    /// <summary>Returns all entries as one line, and clears the list.</summary>
    public static string TakeAll(this List<string> entries, string separator = " ")
    {
        var text = string.Join(separator, entries);
        entries.Clear();
        return text;
    }

    /// <summary>Subscribes the handler until the host is disposed. Otherwise, later tests would call it, because streams are static.</summary>
    public static void Listen<T>(this Host host, Observable<T> stream, Action<T> handler) =>
        stream.SubscribeUntilDestroy(handler, host.Add(new SceneObject("ear")));
}
