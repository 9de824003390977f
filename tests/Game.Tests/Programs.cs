using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Game.Tests;

/// <summary>Starts other programs of this solution with the test's own dotnet runtime.</summary>
internal static class Programs
{
    private static readonly string Dotnet = Path.GetFullPath(Path.Combine(RuntimeEnvironment.GetRuntimeDirectory(), "..", "..", "..", "dotnet"));

    public static Process Start(string program, params string[] arguments) => Process.Start(Command(program, arguments))!;

    public static ProcessStartInfo Command(string program, params string[] arguments) => new(Dotnet, [program, .. arguments])
    {
        RedirectStandardOutput = true,
        // Disable the debugger sockets, which a killed program would leave in the temporary folder.
        Environment = { ["DOTNET_EnableDiagnostics"] = "0" },
    };
}
