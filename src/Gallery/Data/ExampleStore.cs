namespace Nimbrel.SaveGameObsSystem.Examples;

/// <summary>Sample data that the examples store and load.</summary>
public sealed class DataTest(string id, int age)
{
    public string id = id;
    public int age = age;

    public DataTest() : this("hello", 19) { }
}

/// <summary>Opens a legacy save in a separate folder, so that the examples never change the player's own save.</summary>
internal static class ExampleStore
{
    private const string Folder = "Examples/UserData";

    private static string? originalFolder;

    public static bool Login()
    {
        if (originalFolder is null)
        {
            if (SaveGameObs.IsLoggedIn()) SaveGameObs.Logout();
            (originalFolder, SaveGameObs.FolderPath) = (SaveGameObs.FolderPath, Folder);
        }
        return SaveGameObs.Login("guest", "2580", force: true);
    }

    public static void Logout()
    {
        if (originalFolder is null) return;
        SaveGameObs.Logout();
        SaveGameObs.FolderPath = originalFolder;
        originalFolder = null;
    }
}
