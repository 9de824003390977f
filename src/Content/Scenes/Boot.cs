namespace Vantoria.Content;

/// <summary>The first scene: the game's name among the stars, for the moment until the game is ready.</summary>
public static class Boot
{
    public const string SceneName = "Boot";

    [Scene(SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // It would collect who the player is.
        var social = new SceneObject("social network") { new FacebookManager() };
        social.Active = false;
        return
        [
            social,
            new SceneObject("boot") { new BootGame { listSceneObjectEnableAfterAskATT = [social] } },
            Screen(),
        ];
    });

    /// <summary>All that there is to see before anything is loaded.</summary>
    public static SceneObject Screen() => new("screen")
    {
        new Canvas(),
        Sky.Behind("space_indigo"),
        new SceneObject("stars") { UiRect.Fill(), new StarFlight() },
        Kit.Picture("ui/logo", UiRect.At(Align.Top, 0f, -90f, 560f, 233f)),
    };
}
