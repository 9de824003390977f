namespace Game.Tests;

internal static class Threads
{
    /// <summary>Runs the action on another thread and waits until it has finished.</summary>
    public static void RunOnOtherThread(Action act)
    {
        var thread = new Thread(() => act());
        thread.Start();
        Assert.True(thread.Join(60_000), "The other thread is stuck.");
    }
}
