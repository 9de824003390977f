using HouseAds;
using Vantoria.Gallery;

namespace Game.Tests;

internal static class GameStart
{
    /// <summary>Installs what the program installs and loads an empty scene, so that the dispatcher and all that starts with the game exist.</summary>
    public static Host StartGame(this Host host)
    {
        Start.Install(typeof(GalleryPage).Assembly);
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Frame();
        return host;
    }

    /// <summary>For one frame.</summary>
    public static void Press(this Host host, string key)
    {
        Input.FeedKey(key, down: true);
        host.Frame();
        Input.FeedKey(key, down: false);
        host.Frame();
    }

    /// <summary>A finger touches this place for one frame.</summary>
    public static void Tap(this Host host, Vector2 place)
    {
        Input.FeedTouch(0, TouchPhase.Began, place);
        host.Frame();
        Input.FeedTouch(0, TouchPhase.Ended, place);
        host.Frame();
    }

    /// <summary>Whether the game has come to this scene. An ad that stands before it is closed as soon as that is possible.</summary>
    public static bool HasLedTo(string scene)
    {
        if (Scenes.Find<HouseAdView>() is { buttonClose.Object.ActiveInHierarchy: true } ad) ad.Close();
        return Scenes.Current.Name == scene;
    }
}
