namespace Game.Tests;

internal static class Threads
{
    /// <summary>Runs something to its end on a thread of its own.</summary>
    public static void Elsewhere(Action act)
    {
        var thread = new Thread(() => act());
        thread.Start();
        Assert.True(thread.Join(60_000), "The other thread is stuck.");
    }
}
