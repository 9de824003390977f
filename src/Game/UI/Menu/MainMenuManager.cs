using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;
using Nimbrel.ViewTabSystem;

namespace Vantoria.UI;

/// <summary>The main menu with its tabs. The back key returns to the home tab.</summary>
public sealed class MainMenuManager : Singleton<MainMenuManager>, IBackable
{
    public const string SceneName = "Main Menu";

    private const string HomeTab = "home";

    /// <summary>Number of views that are always preloaded. Others are skipped once preloading has taken <see cref="PreloadTime"/>.</summary>
    private const int AlwaysPreloadedCount = 2;

    private static readonly TimeSpan PreloadTime = TimeSpan.FromSeconds(2.5);

    private static readonly string[] Views =
    [
        "Home", "campaign level selector", "Shop", "Daily Mission", "Achievement", "Gacha", "Upgrade Ship", "Upgrade Drone", "Upgrade",
        "boss mode selector", ViewIdLibrary.gameModeSelector, "popup vip",
    ];

    static MainMenuManager() => Statics.OnReset(() =>
    {
        tabPathToOpenWhenSceneLoaded = null;
        showers.Clear();
    });

    /// <summary>Path of the tab to open when the menu's scene is next loaded.</summary>
    public static string? tabPathToOpenWhenSceneLoaded { get; set; }

    /// <summary>Called one after another when the player enters the menu. Each may open a popup.</summary>
    public static List<Func<WaitTokenBase?>> showers { get; } = [];

    public static MainMenuManager? Instance => InstanceOrNull;

    public required ViewTab viewTab { get; init; }
    public required SoundData soundOnSwitchTab { get; init; }

    /// <summary>True once all popups that open automatically have been closed.</summary>
    public bool HasShownPopups { get; private set; }

    public static void OpenTabPathWhenSceneLoaded(string tabPath) => tabPathToOpenWhenSceneLoaded = tabPath;

    /// <summary>Opens a tab and closes all views in front of the menu.</summary>
    public static void OpenTabByPath(string path)
    {
        if (InstanceOrNull is not { } menu) return;
        menu.viewTab.Open(path);
        menu.BackAllToMainMenu();
    }

    /// <summary>Returns the rectangle of the tab button that leads to an item's screen.</summary>
    public static UiRect? GetTabRect(string itemId) => InstanceOrNull?.viewTab.GetTab(GameItemTable.GetType(itemId) switch
    {
        GameItemType.Ship or GameItemType.Drone or GameItemType.EvolutionStone => "upgrade",
        GameItemType.Normal when itemId is GameItemIdCommon.fragment or GameItemIdCommon.droneTicket => "upgrade",
        GameItemType.Chest => "chests",
        _ => HomeTab,
    })?.button?.Object.Rect;

    public void BackAllToMainMenu() => StartRoutine(DismissAllAbove());

    public void Back()
    {
        if (viewTab.GetCurrentTabId() != HomeTab)
        {
            viewTab.Open(HomeTab);
            soundOnSwitchTab.Play();
            return;
        }
        PopupYesNo.Default.Show_L("ban co muon thoat khong", App.Quit, TextGroup.UI, null);
    }

    protected override bool IsPersistent => false;

    protected override void OnSingletonWake()
    {
        PreloadViews();
        SceneTransitioner.EventStaticOnce.onTransitionEnd += ShowPopups;
    }

    protected override void OnStart() => StartRoutine(OpenRequestedTab());

    protected override void OnDestroyed()
    {
        SceneTransitioner.EventStaticOnce.onTransitionEnd -= ShowPopups;
        base.OnDestroyed();
    }

    private static void PreloadViews()
    {
        ShipPreviewer.PreLoad();
        DronePreviewer.PreLoad();
        var start = Clock.Source.GetTimestamp();
        for (var i = 0; i < Views.Length; i++)
        {
            if (i >= AlwaysPreloadedCount && Clock.Source.GetElapsedTime(start) > PreloadTime) return;
            ViewResources.Instance.PreLoadViewForce(Views[i]);
        }
    }

    private void ShowPopups(string scene) => StartRoutine(ShowPopupsInOrder());

    private IEnumerator ShowPopupsInOrder()
    {
        yield return StartRoutine(Shower.RunInOrder(showers));
        HasShownPopups = true;
    }

    private IEnumerator OpenRequestedTab()
    {
        yield return WaitEndOfFrame.Instance;
        yield return WaitEndOfFrame.Instance;
        if (string.IsNullOrEmpty(tabPathToOpenWhenSceneLoaded)) yield break;
        viewTab.Open(tabPathToOpenWhenSceneLoaded);
        tabPathToOpenWhenSceneLoaded = null;
    }

    /// <summary>Closes all views in front of the menu, topmost first.</summary>
    private IEnumerator DismissAllAbove()
    {
        while (Ui.TopmostAt(Ui.ScreenCenter) is { } top && top.GetInParents<IBackable>() is { } view && view is not MainMenuManager)
        {
            view.Back();
            while (Ui.TopmostAt(Ui.ScreenCenter) == top) yield return WaitEndOfFrame.Instance;
        }
    }
}
