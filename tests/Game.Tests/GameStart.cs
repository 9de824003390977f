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
}
