namespace Nimbrel.SaveGameObsSystem.Examples;

/// <summary>The record that the examples save.</summary>
public sealed class DataTest(string id, int age)
{
    public string id = id;
    public int age = age;

    public DataTest() : this("hello", 19) { }
}

/// <summary>Opens the legacy store in a folder of its own, since the examples delete it if its file cannot be read.</summary>
internal static class ExampleStore
{
    private const string Folder = "Examples/UserData";

    private static string? folderOfGame;

    public static bool Login()
    {
        if (folderOfGame is null)
        {
            if (SaveGameObs.IsLoggedIn()) SaveGameObs.Logout();
            (folderOfGame, SaveGameObs.FolderPath) = (SaveGameObs.FolderPath, Folder);
        }
        return SaveGameObs.Login("guest", "2580", force: true);
    }

    public static void Logout()
    {
        if (folderOfGame is null) return;
        SaveGameObs.Logout();
        SaveGameObs.FolderPath = folderOfGame;
        folderOfGame = null;
    }
}
