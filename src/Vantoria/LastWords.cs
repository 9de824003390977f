using System.Runtime.InteropServices;

namespace Vantoria.Desktop;

/// <summary>Tells the player why there is no game, also when he started it without a console.</summary>
internal static partial class LastWords
{
    private const int ParentProcess = -1;
    private const uint ErrorSign = 0x10;

    /// <summary>Windows gives a windowed program no console, not even that of the prompt where somebody typed its name.</summary>
    public static void FindConsole()
    {
        if (OperatingSystem.IsWindows()) _ = AttachConsole(ParentProcess);
    }

    /// <summary>The console, if there is one, has the text already. On Windows this returns when the player has closed the message.</summary>
    public static void WriteLine(string text)
    {
        if (!OperatingSystem.IsWindows())
        {
            if (Console.IsErrorRedirected) Services.Desktop.Current.Notify("Vantoria", text);
        }
        else if (Console.OpenStandardError() == Stream.Null) _ = MessageBox(0, text, "Vantoria", ErrorSign);
    }

    [LibraryImport("kernel32")]
    private static partial int AttachConsole(int process);

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);
}
