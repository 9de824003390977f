using System.Runtime.InteropServices;

namespace Vantoria.Desktop;

/// <summary>Tells the player why the game cannot run, even if it was started without a console.</summary>
internal static partial class FatalErrorMessage
{
    private const int ParentProcess = -1;
    private const uint ErrorIcon = 0x10;

    /// <summary>Attaches the console from which the program was started, since a windowed program has none on Windows.</summary>
    public static void AttachParentConsole()
    {
        if (OperatingSystem.IsWindows()) _ = AttachConsole(ParentProcess);
    }

    /// <summary>
    /// Shows the message if there is no console, which already has the text. On Windows, this returns when the player has closed the message.
    /// </summary>
    public static void Show(string text)
    {
        if (!OperatingSystem.IsWindows())
        {
            if (Console.IsErrorRedirected) Services.Desktop.Current.Notify("Vantoria", text);
        }
        else if (Console.OpenStandardError() == Stream.Null) _ = MessageBox(0, text, "Vantoria", ErrorIcon);
    }

    [LibraryImport("kernel32")]
    private static partial int AttachConsole(int process);

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);
}
