using HouseAds;
using Vantoria.Gallery;

namespace Game.Tests;

internal static class GameStart
{
    /// <summary>Initialises the game as its executable does, and loads an empty scene.</summary>
    public static Host StartGame(this Host host)
    {
        Start.Install(typeof(GalleryPage).Assembly);
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Frame();
        return host;
    }

    /// <summary>Presses a key for one frame.</summary>
    public static void Press(this Host host, string key)
    {
        Input.FeedKey(key, down: true);
        host.Frame();
        Input.FeedKey(key, down: false);
        host.Frame();
    }

    /// <summary>Touches a position on the screen for one frame.</summary>
    public static void Tap(this Host host, Vector2 position)
    {
        Input.FeedTouch(0, TouchPhase.Began, position);
        host.Frame();
        Input.FeedTouch(0, TouchPhase.Ended, position);
        host.Frame();
    }

    /// <summary>Closes any ad that blocks the game, and returns true if the given scene is loaded.</summary>
    public static bool HasReachedScene(string scene)
    {
        if (Scenes.Find<HouseAdView>() is { buttonClose.Object.ActiveInHierarchy: true } ad) ad.Close();
        return Scenes.Current.Name == scene;
    }
}
