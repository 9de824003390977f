namespace Vantoria.Desktop;

/// <summary>
/// Where a start saves. Only the game itself does so in the player's own folder: the gallery, which pays and takes as it likes, has one beside
/// it, and what ends by itself begins in an empty one that goes with it.
/// </summary>
internal sealed class SavePlace : IDisposable
{
    private readonly bool isPassing;

    public SavePlace(GameOptions options)
    {
        var isGallery = options.Gallery is not null;
        var endsByItself = options.Pictures is not null || options.Film is not null || (isGallery && options.Shot is not null);
        isPassing = options.DataFolder is null && endsByItself;
        Folder = options.DataFolder ?? (isPassing
            ? Path.Combine(Path.GetTempPath(), "vantoria-" + Path.GetRandomFileName())
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
                isGallery ? "vantoria-gallery" : "vantoria"));
    }

    public string Folder { get; }

    public void Dispose()
    {
        if (!isPassing || !Directory.Exists(Folder)) return;
        try
        {
            Directory.Delete(Folder, recursive: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{Folder} is no longer needed, but could not be removed: {error.Message}");
        }
    }
}
