using System.Reflection;
using Nimbrel.LocalizationSystem.LocalizationComponents;

namespace Vantoria.Gallery;

/// <summary>The gallery's start page: the game's logo above a card for each page.</summary>
public static class GalleryList
{
    public const string SceneName = "Gallery";

    [Scene(SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        Sky.Build(),
        new SceneObject("music") { new MusicPlayer { Sound = "Menu" } },
        new SceneObject("screen")
        {
            new Canvas(),
            Kit.Picture("ui/logo", UiRect.At(Align.Top, 0f, -52f, 560f, 220f)).With(new Sway()),
            Kit.List(UiRect.Fill(20f, 0f, 20f, 300f),
                new GridLayout
                {
                    Columns = 3, CellSize = new(212f, 212f), Spacing = new(10f, 12f), Padding = new Padding(12f, 24f), Align = Align.Top,
                },
                [.. Pages().Select(Card)]),
        },
    ]);

    private static IEnumerable<(string Scene, TileAttribute Tile)> Pages()
    {
        var tiles = new Dictionary<string, TileAttribute>();
        foreach (var type in typeof(GalleryList).Assembly.GetTypes())
            foreach (var field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.DeclaredOnly))
                if (field.GetCustomAttribute<TileAttribute>() is { } tile && field.GetCustomAttribute<SceneAttribute>() is { } scene)
                    tiles[scene.Name] = tile;
        var plain = new TileAttribute("icon/play", GalleryPart.Engine);
        return GalleryPage.SceneNames.Select(name => (name, tiles.GetValueOrDefault(name, plain))).OrderBy(page => page.Item2.Part)
            .ThenBy(page => page.name, StringComparer.Ordinal);
    }

    private static SceneObject Card((string Scene, TileAttribute Tile) page, int number)
    {
        var color = page.Tile.Part switch
        {
            GalleryPart.Battle => "red",
            GalleryPart.Screens => "violet",
            GalleryPart.Engine => "blue",
            _ => "green"
        };
        var text = Kit.Text($"{TextLocalization.UpperCaseFirstChar(GalleryPage.NameOf(page.Scene))}", 28f,
            UiRect.Along(Align.Bottom, 44f, inset: 20f, margin: 14f));
        return Kit.Panel($"card_{color}", new UiRect(),
            new Button { Clicked = { () => Scenes.Load(page.Scene) } }, new Arrival { Delay = number * 0.03f },
            Kit.Picture(page.Tile.Picture, UiRect.Fill(34f, 76f, 34f, 24f)), text);
    }
}

/// <summary>Makes a card grow to its full size after a delay.</summary>
internal sealed class Arrival : Component
{
    public required float Delay;

    protected override void OnStart()
    {
        Transform.LocalScale = Vector2.Zero;
        Transform.DoScale(1f, 0.35f).SetEase(Ease.OutBack).SetDelay(Delay).SetUnscaled();
    }
}

/// <summary>Fades music in when its scene starts, and out when the scene ends.</summary>
public sealed class MusicPlayer : Component
{
    public required string Sound { get; init; }

    protected override void OnWake()
    {
        if (SoundManager.Instance is null) Scenes.Persistent.Add(new SceneObject("Sound Manager") { new SoundManager() });
    }

    protected override void OnStart() => SoundManager.FadePlayBackgroundMusic(new SoundData("Music", Sound));

    protected override void OnDestroyed()
    {
        if (SoundManager.Instance is not null) SoundManager.FadeStopBackgroundMusic();
    }
}

/// <summary>Moves the logo gently up and down.</summary>
internal sealed class Sway : Component
{
    protected override void OnStart() =>
        Object.Rect!.DoAnchorMoveY(-66f, 2.2f).SetEase(Ease.InOutSine).SetLoops(-1, LoopKind.BackAndForth).SetUnscaled();
}
