namespace Game.Tests;

internal static class EventRecording
{
    /// <summary>Returns all entries as one line, and clears the list.</summary>
    public static string TakeAll(this List<string> heard, string separator = " ")
    {
        var text = string.Join(separator, heard);
        heard.Clear();
        return text;
    }

    /// <summary>Subscribes until the host is disposed, since streams outlive a test.</summary>
    public static void Listen<T>(this Host host, Observable<T> stream, Action<T> heard) =>
        stream.SubscribeUntilDestroy(heard, host.Add(new SceneObject("ear")));
}
