using Nimbrel.Effect.Bloom;
using Nimbrel.SoundSystem.Template;
using Nimbrel.ViewTabSystem;
using Vantoria.Content.UI;
using Vantoria.Tutorial;

namespace Vantoria.Content;

/// <summary>The scene with all menus. It is shown between battles.</summary>
public static class MainMenu
{
    [Scene(MainMenuManager.SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var bloom = new MobileBloomORI { intensity = 0.6f };
        var tabs = Kit.ScreenTabs("main", MenuPlan.Home, [.. MenuPlan.Tabs.Where(HasView).Select(Page)]);
        return
        [
            new SceneObject("music")
            {
                new MenuMusic { tabs = tabs.Require<ViewTab>(), hangarTabId = MenuPlan.Hangar },
                new FadeStopBGMusicWhenSceneLoadStart { fadeDuration = 0.5f },
            },
            new SceneObject("camera") { new Camera(), bloom, new GUICameraBloomController { mobileBloom = bloom } },
            new SceneObject("menu")
            {
                new Canvas { Order = CanvasOrder.Screen, Space = CanvasSpace.Camera },
                new MainMenuManager { viewTab = tabs.Require<ViewTab>(), soundOnSwitchTab = new("UI", "Tab") },
                Sky.BuildStill("space_indigo"),
                new SceneObject("nebula") { UiRect.Center(720f, 1280f),
                    new Image { Sprite = Art.Sprite("background/nebula_violet"), BlocksTouches = false } },
                new SceneObject("stars") { UiRect.Fill(), new StarFlight(speedFactor: 0.35f, streakCount: 0) },
                tabs,
            },
            MainTopBarLook.View.Build(),
            new SceneObject("lessons") { new TutorialManager() },
        ];
    });

    private static bool HasView(MenuPlan.MenuTab tab) => Templates.Find($"View/{tab.View}") is not null;

    private static TabPage Page(MenuPlan.MenuTab tab) =>
        new(tab.Id, tab.Id, () => ViewResources.Instance.Require<ViewAnim>(tab.View).Object, tab.Icon, tab.InnerTabsId, tab.Dot);
}

/// <summary>Plays the menu's theme, or the hangar's theme while the hangar's tab is open.</summary>
internal sealed class MenuMusic : Component
{
    private const float FadeSeconds = 1f;
    private static readonly Theme AtHome = new("Menu", 0, 8, 16), InHangar = new("Hangar", 0, 8, 16, 24);

    private Theme? playing;
    private bool isMenuShown;

    public required ViewTab tabs;

    /// <summary>Id of the hangar's tab, which has its own music.</summary>
    public required string hangarTabId;

    protected override void OnWake() => SceneTransitioner.EventStaticOnce.onTransitionEnd += OnTransitionEnd;

    protected override void OnDestroyed() => SceneTransitioner.EventStaticOnce.onTransitionEnd -= OnTransitionEnd;

    protected override void OnUpdate()
    {
        if (!isMenuShown || SoundManager.Instance is null) return;
        var music = tabs.GetCurrentTabId() == hangarTabId ? InHangar : AtHome;
        if (music == playing) return;
        playing = music;
        music.Play();
    }

    private void OnTransitionEnd(string sceneName) => isMenuShown = true;

    /// <summary>A tune that starts at the next of its start bars each time, because players rarely stay until its later melodies.</summary>
    private sealed class Theme(string tune, params int[] startBars)
    {
        private readonly SoundData music = new("Music", tune);
        private int playCount;

        public void Play() => SoundManager.FadePlayBackgroundMusic(music, FadeSeconds, startBars[playCount++ % startBars.Length]);
    }
}
