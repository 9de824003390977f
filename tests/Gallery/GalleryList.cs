using Vantoria.Content.Views;

namespace Vantoria.Gallery;

/// <summary>The way into the gallery: the game's name over moving stars, and all pages to walk through.</summary>
public static class GalleryList
{
    public const string SceneName = "Gallery";

    [Scene(SceneName)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        Sky(),
        new SceneObject("music") { new MusicPlayer { Sound = "Menu" } },
        new SceneObject("screen")
        {
            new Canvas(),
            new SceneObject("logo")
            {
                UiRect.At(Align.Top, 0f, 60f, 560f, 220f),
                new Image { Sprite = Art.Sprite("ui/logo"), KeepsAspect = true, TakesTouches = false },
                new Sway(),
            },
            Kit.List(UiRect.Fill(60f, 40f, 60f, 330f), new VerticalLayout { Spacing = 16f, Padding = new Padding(10f, 20f), ChildWidth = ChildSize.Expand },
                [.. GalleryPage.SceneNames.Select(PageButton)]),
        },
    ]);

    /// <summary>Endless space in three depths.</summary>
    public static SceneObject Sky(string space = "space_indigo") => new("sky")
    {
        Layer("background/" + space, 0.02f, -30),
        Layer("background/stars_far", 0.06f, -29),
        Layer("background/stars_near", 0.14f, -28),
    };

    private static SceneObject Layer(string art, float speed, int order)
    {
        var sprite = Art.Sprite(art);
        return new SceneObject(art)
        {
            new ScrollingBackground { Sprite = sprite, Order = order, Speed = new(0f, speed), Tiling = new Vector2(7.2f, Camera.PlayHeight) / sprite.Size },
        };
    }

    private static SceneObject PageButton(string scene)
    {
        var name = scene[GalleryPage.ScenePrefix.Length..];
        return Kit.Button(char.ToUpperInvariant(name[0]) + name[1..], () => Scenes.Load(scene), Tone.Blue, UiRect.Center(580f, 92f));
    }
}

/// <summary>Fades a piece of music in, and out again when its scene ends: the next scene's fades in meanwhile.</summary>
public sealed class MusicPlayer : Component
{
    public required string Sound { get; init; }

    protected override void OnWake()
    {
        if (SoundManager.Instance is null) Scenes.Kept.Add(new SceneObject("Sound Manager") { new SoundManager() });
    }

    protected override void OnStart() => SoundManager.FadePlayBackgroundMusic(new SoundData("Music", Sound));

    protected override void OnDestroyed()
    {
        if (SoundManager.Instance is not null) SoundManager.FadeStopBackgroundMusic();
    }
}

/// <summary>Floats gently up and down.</summary>
internal sealed class Sway : Component
{
    protected override void OnStart() =>
        Object.Rect!.DoAnchorMoveY(-74f, 2.2f).SetEase(Ease.InOutSine).SetLoops(-1, LoopKind.BackAndForth).SetUnscaled();
}
