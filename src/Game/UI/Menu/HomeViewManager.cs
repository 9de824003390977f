namespace Vantoria.UI;

/// <summary>The first page of the menu. Its button leads to the battles.</summary>
public sealed class HomeViewManager : Component
{
    static HomeViewManager() => Statics.OnReset(() => openGameModeWhenOpen = false);

    /// <summary>For who comes back from a battle: the next opening goes straight on to where battles are chosen.</summary>
    public static bool openGameModeWhenOpen { get; set; }

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonPlay { get; init; }

    public static void SetOpenGameModeWhenOpen(bool value) => openGameModeWhenOpen = value;

    public void OpenGameModeView() => ViewResources.Instance.OpenViewForce(ViewIdLibrary.gameModeSelector);

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => GoOnToBattles());
        buttonPlay.Clicked.Add(OpenGameModeView);
    }

    private void GoOnToBattles()
    {
        // The menu opens home first, even when it is about to open another tab.
        if (!openGameModeWhenOpen || !string.IsNullOrEmpty(MainMenuManager.tabPathToOpenWhenSceneLoaded)) return;
        openGameModeWhenOpen = false;
        OpenGameModeView();
    }
}
