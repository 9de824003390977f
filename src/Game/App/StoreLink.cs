namespace Vantoria.Services;

public static class AppInfo
{
    /// <summary>Id of the game in app stores.</summary>
    public static string Identifier => "com.nimbrel.vantoria";
}

/// <summary>Opens links outside the game.</summary>
public static class OpenAppCrossPlatform
{
    /// <summary>Opens a game's page in the app store.</summary>
    public static void OpenAppMarket(string id)
    {
        var link = "market://details?id=" + id;
        Log.Info("Url: " + link);
        Desktop.Current.OpenLink(link);
    }

    /// <summary>Opens the messaging application with a new text message to the given number.</summary>
    public static void OpenSMS(string mobile_num, string message) =>
        Desktop.Current.OpenLink($"sms:{mobile_num}?body={Uri.EscapeDataString(message)}");
}
