namespace Vantoria.Content;

/// <summary>The first scene. It shows the game's logo among stars until the game is ready.</summary>
public static class Boot
{
    public const string SceneName = "Boot";

    [Scene(SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // Inactive until the player has answered the privacy questions, because the social network collects personal data.
        var social = new SceneObject("social network") { new FacebookManager() };
        social.Active = false;
        return
        [
            social,
            new SceneObject("boot") { new BootGame { listSceneObjectEnableAfterAskATT = [social] } },
            Screen(),
        ];
    });

    /// <summary>Builds the boot screen, which is shown before anything else is loaded.</summary>
    public static SceneObject Screen() => new("screen")
    {
        new Canvas(),
        Sky.BuildStill("space_indigo"),
        new SceneObject("stars") { UiRect.Fill(), new StarFlight() },
        Kit.Picture("ui/logo", UiRect.At(Align.Top, 0f, -90f, 560f, 233f)),
    };
}
