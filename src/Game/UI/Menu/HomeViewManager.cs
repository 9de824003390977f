namespace Vantoria.UI;

/// <summary>The home tab of the menu, with the button that opens the game mode menu.</summary>
public sealed class HomeViewManager : Component
{
    static HomeViewManager() => Statics.OnReset(() => openGameModeWhenOpen = false);

    /// <summary>True to open the game mode menu when the home tab next opens.</summary>
    public static bool openGameModeWhenOpen { get; set; }

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonPlay { get; init; }

    public static void SetOpenGameModeWhenOpen(bool value) => openGameModeWhenOpen = value;

    public void OpenGameModeView() => ViewResources.Instance.OpenViewForce(ViewIdLibrary.gameModeSelector);

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => OpenGameModeIfRequested());
        buttonPlay.Clicked.Add(OpenGameModeView);
    }

    private void OpenGameModeIfRequested()
    {
        if (!openGameModeWhenOpen) return;
        openGameModeWhenOpen = false;
        OpenGameModeView();
    }
}
