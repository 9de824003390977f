using System.Collections;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Gallery;

/// <summary>Gallery page with a button for every screen and popup of the game.</summary>
public static class ScreensPage
{
    public const string SceneName = "Gallery/screens";

    [Scene(SceneName), Tile("item/home", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage { About = "Choose a screen of the game. The arrow at the left edge leads back here." },
        },
        Shelf.Of("space_indigo", Shelf.Section("Screens", Shelf.Grid(3, 92f, [.. PictureTour.Stops.Select(StopButton)]))),
    ]);

    /// <summary>Returns the screen with this name, ignoring case. Null if there is none.</summary>
    public static PictureStop? Find(string name) =>
        Array.Find(PictureTour.Stops, stop => stop.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>True while a requested screen is still opening.</summary>
    public static bool IsOpening => Scenes.Find<ScreenTrial>() is { IsOpening: true };

    /// <param name="hasBackButton">False for screenshots, to hide the button that leads back to the gallery.</param>
    public static void Show(PictureStop stop, bool hasBackButton = true) =>
        Scenes.Persistent.Add(new SceneObject("screen trial") { new ScreenTrial { Stop = stop, HasWayBack = hasBackButton } });

    private static SceneObject StopButton(PictureStop stop) =>
        Kit.Button($"{stop.Name}", () => Show(stop), stop.Scene != MainMenuManager.SceneName ? Tone.Red : Tone.Blue,
            UiRect.Center(200f, 92f), size: 28f);

    /// <summary>Uses a separate save with enough progress for every screen, until the user returns to the gallery.</summary>
    private sealed class ScreenTrial : Component
    {
        private const string PlayerId = "screens player";

        private readonly SceneObject back = new("back to the gallery")
        {
            new Canvas { Order = CanvasOrder.Loading - 1 },
            Kit.RoundButton("icon/back", () => Scenes.Load(SceneName), at: UiRect.At(Align.Left, 4f, -300f, 60f, 63f)),
        };

        private Routine? opening;

        public required PictureStop Stop { get; init; }
        public required bool HasWayBack { get; init; }
        public bool IsOpening => opening is not { IsDone: true };

        protected override void OnWake()
        {
            SaveGame.Login(PlayerId);
            SaveGame.SetDefaultDatabase(PlayerId);
            SaveGame.Default.DeleteAllChild();
            PictureTour.GrantSampleProgress();
        }

        protected override void OnStart()
        {
            Scenes.Loaded += EndInGallery;
            opening = StartRoutine(Open());
        }

        protected override void OnDestroyed()
        {
            Scenes.Loaded -= EndInGallery;
            if (back.IsAlive()) back.DestroyNow();
            SaveGame.Logout(PlayerId);
        }

        private IEnumerator Open()
        {
            yield return PictureTour.Visit(Stop);
            if (HasWayBack) Scenes.Persistent.Add(back);
        }

        private void EndInGallery(Scene scene)
        {
            if (scene.Name.StartsWith(GalleryList.SceneName, StringComparison.Ordinal)) Object.DestroyNow();
        }
    }
}
