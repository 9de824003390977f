using Nimbrel.SoundSystem.Template;
using Nimbrel.ViewTabSystem;
using Vantoria.Content.UI;

namespace Vantoria.Content;

/// <summary>The scene between the battles.</summary>
public static class MainMenu
{
    private static readonly SoundData Music = new("Music", "Menu");

    [Scene(MainMenuManager.SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var tabs = Kit.ScreenTabs("main", "home", [.. Pages()]);
        return
        [
            new SceneObject("music")
            {
                new FadePlayBGMusicWhenSceneTransitionEnd { soundData = Music, fadeDuration = 1f },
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
            TopBar.View.Build(),
        ];
    });

    /// <summary>A page appears as soon as its view exists.</summary>
    private static IEnumerable<TabPage> Pages()
    {
        yield return new TabPage("home", "home", () => View("Home"), "item/home");
        if (Templates.Find("View/upgrade") is not null)
            yield return new TabPage("upgrade", "upgrade", () => View("Upgrade"), "item/ships", Inner: "upgrade");
    }

    private static SceneObject View(string name) => ViewResources.Instance.Need<ViewAnim>(name).Object;
}
