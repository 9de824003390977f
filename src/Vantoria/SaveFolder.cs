namespace Vantoria.Desktop;

/// <summary>The game's data folder: the player's own, or a temporary one for tools such as the gallery.</summary>
internal sealed class SaveFolder : IDisposable
{
    private readonly bool isTemporary;

    public SaveFolder(GameOptions options)
    {
        var isGallery = options.Gallery is not null;
        var endsByItself = options.Pictures is not null || options.Film is not null || (isGallery && options.Shot is not null);
        isTemporary = options.DataFolder is null && endsByItself;
        Folder = options.DataFolder ?? (isTemporary
            ? Path.Combine(Path.GetTempPath(), "vantoria-" + Path.GetRandomFileName())
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
                isGallery ? "vantoria-gallery" : "vantoria"));
    }

    public string Folder { get; }

    public void Dispose()
    {
        if (!isTemporary || !Directory.Exists(Folder)) return;
        try
        {
            Directory.Delete(Folder, recursive: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Cannot delete the temporary folder {Folder}: {error.Message}");
        }
    }
}
