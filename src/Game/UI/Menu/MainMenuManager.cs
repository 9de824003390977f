using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;
using Nimbrel.ViewTabSystem;

namespace Vantoria.UI;

/// <summary>The main menu: its tabs, and what the back key does when nothing lies above them.</summary>
public sealed class MainMenuManager : Singleton<MainMenuManager>, IBackable
{
    public const string SceneName = "Main Menu";

    private const string HomeTab = "home";

    /// <summary>Views that are always ready; the others only as far as the time for it lasts.</summary>
    private const int AlwaysWarm = 2;

    private static readonly TimeSpan WarmUpTime = TimeSpan.FromSeconds(2.5);

    private static readonly string[] Views =
    [
        "Home", "campaign level selector", "Shop", "Daily Mission", "Achievement", "Gacha", "Upgrade Ship", "Upgrade Drone", "Upgrade",
        "boss mode selector", ViewIdLibrary.gameModeSelector, "popup vip",
    ];

    private bool opensAtAskedTab;

    static MainMenuManager() => Statics.OnReset(() =>
    {
        tabPathToOpenWhenSceneLoaded = null;
        showers.Clear();
    });

    /// <summary>Opened when the menu next starts.</summary>
    public static string? tabPathToOpenWhenSceneLoaded { get; set; }

    /// <summary>
    /// What may greet the player who comes to the menu, one after another, each to its end: see <see cref="Shower"/>.
    /// </summary>
    public static List<Func<WaitTokenBase?>> showers { get; } = [];

    public static MainMenuManager? Instance => InstanceOrNull;

    public required ViewTab viewTab { get; init; }
    public required SoundData soundOnSwitchTab { get; init; }

    /// <summary>The player came for a certain tab, or asked for one since, and shall find it free of what he did not ask for.</summary>
    public static bool IsOpenAtAskedTab => InstanceOrNull is { opensAtAskedTab: true };

    /// <summary>Whoever wanted to greet the player has done so, and the menu is his.</summary>
    public bool HasGreeted { get; private set; }

    public static void OpenTabPathWhenSceneLoaded(string tabPath) => tabPathToOpenWhenSceneLoaded = tabPath;

    /// <summary>Opens a tab, and closes all that lies above the menu.</summary>
    public static void OpenTabByPath(string path)
    {
        if (InstanceOrNull is not { } menu) return;
        menu.opensAtAskedTab = true;
        menu.viewTab.Open(path);
        menu.BackAllToMainMenu();
    }

    /// <summary>The tab behind which an item is used.</summary>
    public static UiRect? PlaceOf(string itemId) => InstanceOrNull?.viewTab.GetTab(GameItemTable.GetType(itemId) switch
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
        opensAtAskedTab = !string.IsNullOrEmpty(tabPathToOpenWhenSceneLoaded);
        WarmUp();
        SceneTransitioner.EventStaticOnce.onTransitionEnd += Greet;
    }

    protected override void OnStart() => StartRoutine(OpenRememberedTab());

    protected override void OnDestroyed()
    {
        SceneTransitioner.EventStaticOnce.onTransitionEnd -= Greet;
        base.OnDestroyed();
    }

    private static void WarmUp()
    {
        ShipPreviewer.PreLoad();
        DronePreviewer.PreLoad();
        var start = Clock.Source.GetTimestamp();
        for (var i = 0; i < Views.Length; i++)
        {
            if (i >= AlwaysWarm && Clock.Source.GetElapsedTime(start) > WarmUpTime) return;
            ViewResources.Instance.PreLoadViewForce(Views[i]);
        }
    }

    private void Greet(string scene) => StartRoutine(GreetInTurn());

    private IEnumerator GreetInTurn()
    {
        yield return StartRoutine(Shower.RunInOrder(showers));
        HasGreeted = true;
    }

    private IEnumerator OpenRememberedTab()
    {
        yield return WaitEndOfFrame.Instance;
        yield return WaitEndOfFrame.Instance;
        if (string.IsNullOrEmpty(tabPathToOpenWhenSceneLoaded)) yield break;
        viewTab.Open(tabPathToOpenWhenSceneLoaded);
        tabPathToOpenWhenSceneLoaded = null;
    }

    /// <summary>Each goes its own way back, and the next one only when the one above it is gone.</summary>
    private IEnumerator DismissAllAbove()
    {
        while (Ui.TopmostAt(Ui.ScreenCenter) is { } top && top.GetInParents<IBackable>() is { } above && above is not MainMenuManager)
        {
            above.Back();
            while (Ui.TopmostAt(Ui.ScreenCenter) == top) yield return WaitEndOfFrame.Instance;
        }
    }
}
