using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json;

namespace Vantoria.Pilot;

/// <summary>Runs autopilots in parallel. Each needs its own process, because a process has only one engine.</summary>
internal static class PilotProcesses
{
    public const string WorkerArgument = "on-duty";

    /// <summary>Main loop of an autopilot's process. Plays the battles that it reads from standard input.</summary>
    public static void Serve()
    {
        while (Console.ReadLine() is { } line)
        {
            var order = JsonSerializer.Deserialize<Order>(line)!;
            Outcome outcome;
            try
            {
                outcome = Flight.Fly(order);
            }
            catch (Exception error) when (error is not OutOfMemoryException)
            {
                outcome = new Outcome([], [], 1, 0f, [], 0, 0.0, error.ToString().ReplaceLineEndings(" "));
            }
            Console.WriteLine(JsonSerializer.Serialize(outcome));
        }
    }

    /// <summary>Plays all battles, and calls <paramref name="report"/> for each as soon as it is over.</summary>
    public static void Fly(IEnumerable<Order> orders, int pilots, Action<Order, Outcome> report)
    {
        var waiting = new ConcurrentQueue<Order>(orders);
        var threads = Enumerable.Range(0, Math.Min(pilots, waiting.Count)).Select(_ => new Thread(() => RunProcess(waiting, report))).ToList();
        threads.ForEach(x => x.Start());
        threads.ForEach(x => x.Join());
    }

    private static void RunProcess(ConcurrentQueue<Order> waiting, Action<Order, Outcome> report)
    {
        var program = new ProcessStartInfo(Environment.ProcessPath!, Arguments()) { RedirectStandardInput = true, RedirectStandardOutput = true };
        using var pilot = Process.Start(program)!;
        while (waiting.TryDequeue(out var order))
        {
            pilot.StandardInput.WriteLine(JsonSerializer.Serialize(order));
            var answer = pilot.StandardOutput.ReadLine() ?? throw new InvalidOperationException($"The autopilot's process exited during {order}.");
            lock (waiting) report(order, JsonSerializer.Deserialize<Outcome>(answer)!);
        }
        pilot.StandardInput.Close();
        pilot.WaitForExit();
    }

    /// <summary>Returns the arguments for starting another process of this program.</summary>
    private static string[] Arguments() =>
        // "dotnet" needs the path of Pilot.dll as its first argument.
        Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [typeof(PilotProcesses).Assembly.Location, WorkerArgument]
            : [WorkerArgument];
}
