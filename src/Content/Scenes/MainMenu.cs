using Nimbrel.SoundSystem.Template;
using Nimbrel.ViewTabSystem;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene between the battles.</summary>
public static class MainMenu
{
    private const string Hangar = "upgrade";

    [Scene(MainMenuManager.SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var tabs = Kit.ScreenTabs("main", "home", [.. Pages()]);
        return
        [
            new SceneObject("music")
            {
                new MenuMusic { tabs = tabs.Need<ViewTab>(), hangar = Hangar },
                new FadeStopBGMusicWhenSceneLoadStart { fadeDuration = 0.5f },
            },
            new SceneObject("menu")
            {
                new Canvas { Order = CanvasOrder.Screen },
                new MainMenuManager { viewTab = tabs.Need<ViewTab>(), soundOnSwitchTab = new("UI", "Tab") },
                new SceneObject("space") { UiRect.Center(720f, 1440f), new Image { Sprite = Art.Sprite("background/space_indigo") } },
                new SceneObject("nebula") { UiRect.Center(720f, 1280f),
                    new Image { Sprite = Art.Sprite("background/nebula_violet"), TakesTouches = false } },
                new SceneObject("stars") { UiRect.Fill(), new StarFlight(pace: 0.35f, streakCount: 3) },
                tabs,
            },
            MainTopBar.View.Build(),
        ];
    });

    /// <summary>A page appears as soon as its view exists.</summary>
    private static IEnumerable<TabPage> Pages()
    {
        yield return new TabPage("home", "home", () => View("Home"), "item/home");
        if (Templates.Find("View/upgrade") is not null)
            yield return new TabPage(Hangar, "upgrade", () => View("Upgrade"), "item/ships", Inner: "upgrade");
    }

    private static SceneObject View(string name) => ViewResources.Instance.Need<ViewAnim>(name).Object;
}

/// <summary>The menu's theme, which finds its feet in the hangar.</summary>
internal sealed class MenuMusic : Component
{
    private const float FadeSeconds = 1f;
    private static readonly SoundData AtHome = new("Music", "Menu"), InHangar = new("Music", "Hangar");

    private SoundData? playing;
    private bool isSeen;

    public required ViewTab tabs;

    /// <summary>The id of its tab.</summary>
    public required string hangar;

    protected override void OnWake() => SceneTransitioner.EventStaticOnce.onTransitionEnd += Begin;

    protected override void OnDestroyed() => SceneTransitioner.EventStaticOnce.onTransitionEnd -= Begin;

    protected override void OnUpdate()
    {
        if (!isSeen || SoundManager.Instance is null) return;
        var wanted = tabs.GetCurrentTabId() == hangar ? InHangar : AtHome;
        if (wanted == playing) return;
        playing = wanted;
        SoundManager.FadePlayBackgroundMusic(wanted, FadeSeconds);
    }

    private void Begin(string sceneName) => isSeen = true;
}
