namespace Vantoria.Services;

public static class AppInfo
{
    /// <summary>The name under which stores know the game.</summary>
    public static string Identifier => "com.nimbrel.vantoria";
}

/// <summary>Opens pages outside the game.</summary>
public static class OpenAppCrossPlatform
{
    /// <summary>The page of a game in the store.</summary>
    public static void OpenAppMarket(string id)
    {
        var link = "market://details?id=" + id;
        Log.Info("Url: " + link);
        Desktop.Current.OpenLink(link);
    }

    /// <summary>A text message, ready to be sent.</summary>
    public static void OpenSMS(string mobile_num, string message) =>
        Desktop.Current.OpenLink($"sms:{mobile_num}?body={Uri.EscapeDataString(message)}");
}
