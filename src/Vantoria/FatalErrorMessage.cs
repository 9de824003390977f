using System.Runtime.InteropServices;

namespace Vantoria.Desktop;

/// <summary>Tells the player why the game cannot run, even if it was started without a console.</summary>
internal static partial class FatalErrorMessage
{
    private const int ParentProcess = -1;
    private const uint ErrorIcon = 0x10;

    /// <summary>Connects the program to the console that started it. Only necessary on Windows.</summary>
    public static void AttachParentConsole()
    {
        if (OperatingSystem.IsWindows()) _ = AttachConsole(ParentProcess);
    }

    /// <summary>Shows the message in a notification or message box, unless a console already shows it.</summary>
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
