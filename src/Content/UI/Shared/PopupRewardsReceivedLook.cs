using Vantoria.Content.Effects;

namespace Vantoria.Content.UI;

/// <summary>Screen that reveals the rewards that the player has just received. A click anywhere closes the screen.</summary>
public static class PopupRewardsReceivedLook
{
    private static readonly SoundData OpenSound = new("UI", "Reward");

    private static readonly Template<RewardItemUI> Item = new(() =>
    {
        var picture = Kit.Picture((Sprite?)null, UiRect.At(Align.Top, 0f, -6f, 124f, 124f));
        var amount = Kit.Text("", 42f, UiRect.Along(Align.Bottom, 50f, inset: 8f));
        return Frame("slot_violet", UiRect.Center(154f, 184f), picture, amount,
            new RewardItemUI { imageIcon = picture.Require<Image>(), textAmount = amount.Require<Label>() }, new PopIn());
    });

    [Template("View/popup rewards received")]
    public static readonly Template<PopupRewardsReceivedManager> View = new(() =>
    {
        var grid = new GridLayout { CellSize = new(154f, 184f), Spacing = new(14f, 26f), Align = Align.Center, CenterLastRow = true };
        var items = Kit.Group("items", UiRect.Center(680f, 620f), grid);
        var title = Kit.Text("", 62f, UiRect.Fill(70f, 24f, 70f, 4f));
        // Away from the previous screen's button, so that a double click does not start a video ad.
        var doubleButton = Kit.AdsButton("collect x2", at: UiRect.At(Align.Bottom, 0f, 300f, 400f, 108f), size: 42f);
        var view = Kit.HiddenView(0.25f, 0.2f);
        view.ViewEvent.OnOpen.Add(_ => OpenSound.Play());
        view.ViewEvent.OnOpen.Add(_ => FitCells(grid));
        var close = new Button { PressedScale = 1f, Colors = null, Clicked = { view.Close } };
        var shade = new SceneObject("shade") { UiRect.Fill(-20f), new Image { Color = Color.Hex("#05081ef6") }, close };
        var popup = new PopupRewardsReceivedManager
        {
            viewAnim = view,
            itemUiContainer = items,
            itemUiTemplate = Item,
            buttonWatchAdsToX2 = doubleButton.Require<Button>(),
            textTitle = title.Require<Label>(),
        };
        return Kit.Cover("rewards received", CanvasOrder.Popup, view,
            new RegisterViewQueue(),
            popup, new RewardFlight { popup = popup },
            shade,
            Kit.Picture("fx/rays", UiRect.Center(1300f, 1300f), Color.Hex("#9a7dff48")).With(new Turn { degreesPerSecond = 8f }),
            Frame("ribbon_violet", UiRect.At(Align.Top, 0f, -190f, 560f, 118f), new Landing(), title),
            items, doubleButton,
            Kit.Text("tap to continue", 32f, UiRect.At(Align.Bottom, 0f, 130f, 500f, 50f), Kit.Soft).With(new Pulse()),
            new BackableTriggerButtonBack { buttonBack = close });
    });

    /// <summary>Shrinks the rewards if there are too many for their normal size.</summary>
    private static void FitCells(GridLayout grid)
    {
        const float MinColumns = 4f, RowHeight = 210f, AvailableHeight = 680f;
        var (items, count) = (grid.Object, grid.Object.Children.Count);
        grid.Columns = (int)MinColumns;
        while (MathF.Ceiling((float)count / grid.Columns) * RowHeight * MinColumns / grid.Columns > AvailableHeight) grid.Columns++;
        var scale = MinColumns / grid.Columns;
        items.Transform.LocalScale = new Vector2(scale);
        items.Rect!.Size = new Vector2(680f, 620f) / scale;
    }

    /// <summary>Returns a frame that ignores touches, since a click anywhere must close the screen.</summary>
    private static SceneObject Frame(string art, UiRect at, params ReadOnlySpan<EngineObject?> parts) =>
        new SceneObject(art) { at, new Image { Sprite = Art.Sprite($"ui/{art}"), BlocksTouches = false } }.With(parts);

    /// <summary>Makes the rewards appear one after another, each with a sound.</summary>
    private sealed class PopIn : Component
    {
        private static readonly SoundData LandSound = new("UI", "Reward Land");

        protected override void OnStart()
        {
            var size = Transform.LocalScale;
            Transform.LocalScale = Vector2.Zero;
            Transform.DoScale(size, 0.3f).SetEase(Ease.OutBack).SetDelay(0.2f + 0.12f * Object.SiblingIndex).SetUnscaled()
                .OnComplete(() => LandSound.PlayIfNotInFrame());
        }
    }
}
