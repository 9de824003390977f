using Nimbrel.LocalizationSystem;
using UI.ConvertSaveGame;

namespace Vantoria.Content.OldSaves;

/// <summary>Builds the popup that migrates a legacy save.</summary>
public static class PopupConvertSaveGameLook
{
    public const string SceneName = "Old save";
    private const float ShipDistance = 480f;

    private static readonly SoundData ArrivalSound = new("UI", "Reward Land");

    /// <summary>First scene for a player with a legacy save. It looks like the boot scene.</summary>
    [Scene(SceneName)]
    public static readonly SceneTemplate Scene = new(() => [Boot.Screen()]);

    [Template("View/popup convert save game")]
    public static readonly Template<PopupConvertSaveGame> View = new(() =>
    {
        var house = Kit.Group("house", UiRect.Center(240f, 240f, y: -26f), Gable(), Kit.Picture("item/home", UiRect.Fill()));
        List<SceneObject> goods =
        [
            Goods("item/coin_3", -236f, -56f, 108f), Goods("item/trophy", -200f, 74f, 88f), Goods("item/chest_3", -96f, 142f, 88f),
            Goods("item/ships", 96f, 142f, 92f), Goods("item/star", 200f, 74f, 88f), Goods("item/gem_3", 236f, -56f, 108f),
        ];
        var words = Kit.Text("old save text", 31f, UiRect.Along(Align.Top, 190f, inset: 524f, margin: 44f), Color.Hex("#cfdaff"), Align.Top);
        var fill = new Image { Sprite = Art.Sprite("ui/bar_fill_amber"), BlocksTouches = false };
        var percent = Kit.Text("", 36f);
        var ship = Kit.Picture("item/ships", new UiRect { Anchor = new Vector2(0f, 0.5f), Size = new Vector2(100f) });
        ship.Transform.LocalRotation = -90f;
        var bar = Kit.Group("progress", UiRect.At(Align.Top, 0f, -590f, ShipDistance + 16f, 60f),
            Kit.Mark("bar_back"), new SceneObject("fill") { UiRect.Fill(6f), fill },
            Kit.Picture("item/home", UiRect.At(Align.Right, 56f, 2f, 88f, 88f)), ship, percent);
        var (startButton, continueButton) = (BigButton("old save start"), BigButton("ok"));
        var popup = Kit.Popup("old save title", 664f, 908f, hasClose: false,
            Kit.Showcase(UiRect.Along(Align.Top, 408f, inset: 102f, margin: 20f), Color.Hex("#2f7dff"), [.. goods, house]),
            words, bar, startButton, continueButton);
        // There is no dark overlay, so that the sky and the logo above the popup stay bright.
        popup.Find("shade")!.Active = false;
        popup.Find("content")!.Rect!.AnchoredPosition = new Vector2(0f, -146f);
        var convert = new PopupConvertSaveGame
        {
            viewAnim = popup.Require<ViewAnim>(),
            buttonStartConvert = startButton.Require<Button>(), buttonContinue = continueButton.Require<Button>(),
            progressContainer = bar, imageProgressFill = fill, textProgress = percent.Require<Label>(),
            textDescription = words.Require<TextLabelLocalization>(),
            textTitle = popup.Find("content/title")!.Require<TextLabelLocalization>(),
            loggedIn = PersistentObjects.InstallSound,
        };
        convert.ProgressChanged.Add(progress =>
        {
            ship.Rect!.AnchoredPosition = new Vector2(-14f + progress / 100f * ShipDistance, 0f);
            // With a small save, the progress jumps from 67 % to the end. Start moving all goods into the house icon before that.
            while (goods.Count > 0 && progress > 58f - goods.Count * 8f) MoveIn(goods, house);
        });
        return popup.With(convert);
    });

    /// <summary>Returns a wall to put behind the house icon, whose gable is transparent.</summary>
    private static SceneObject Gable()
    {
        var wall = new SceneObject("gable") { UiRect.Center(34f, 34f, y: 20f), new Image { Color = Color.Hex("#eef5ff"), BlocksTouches = false } };
        wall.Transform.LocalRotation = 45f;
        return wall;
    }

    private static SceneObject BigButton(UiText words) => Kit.Button(words, at: UiRect.At(Align.Bottom, 0f, 50f, 500f, 146f), size: 64f);

    private static SceneObject Goods(string art, float x, float y, float size) =>
        Kit.Picture(art, UiRect.Center(size, size, x, y)).With(new Hover { Amplitude = 7f, Speed = 1.6f, Phase = x * 0.02f });

    private static void MoveIn(List<SceneObject> goods, SceneObject house)
    {
        var item = goods[0];
        goods.RemoveAt(0);
        item.Get<Hover>()?.Destroy();
        item.Rect!.DoAnchorMove(house.Rect!.AnchoredPosition, 0.35f).SetEase(Ease.InQuad).SetUnscaled();
        item.Transform.DoScale(0.1f, 0.35f).SetEase(Ease.InQuad).SetUnscaled().OnComplete(() =>
        {
            item.Active = false;
            ArrivalSound.PlayIfNotInFrame();
            house.Transform.KillTweens();
            house.Transform.LocalScale = Vector2.One;
            house.Transform.DoPunchScale(new Vector2(0.1f), 0.3f, 4).SetUnscaled();
        });
    }
}
