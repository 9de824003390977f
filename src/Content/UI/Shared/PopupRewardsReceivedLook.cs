using Vantoria.Content.Effects;

namespace Vantoria.Content.UI;

/// <summary>Builds the screen that reveals the rewards that the player has just received. A click anywhere closes the screen.</summary>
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
        var title = Kit.Title("", 60f, UiRect.Fill(70f, 24f, 70f, 4f));
        // Placed away from the previous screen's button, so that a double click there does not start a video ad.
        var doubleButton = Kit.AdsButton("collect x2", at: UiRect.At(Align.Bottom, 0f, 300f, 400f, 108f), size: 42f);
        var burst = new LightBurst { Color = Color.Hex("#c9a2ff"), Reach = 420f, Sparks = 30 };
        var view = Kit.HiddenView(0.25f, 0.2f);
        view.ViewEvent.OnOpen.Add(_ => OpenSound.Play());
        view.ViewEvent.OnOpened.Add(_ => burst.Play());
        var close = new Button { PressedScale = 1f, Colors = null, Clicked = { view.Close } };
        var shade = new SceneObject("shade") { UiRect.Fill(-20f), new Image { Color = Color.Hex("#150a3cf8") }, close };
        var popup = new PopupRewardsReceivedManager
        {
            viewAnim = view,
            itemUiContainer = items,
            itemUiTemplate = Item,
            buttonWatchAdsToX2 = doubleButton.Require<Button>(),
            textTitle = title.Require<Label>(),
        };
        popup.ListShown.Add(() => FitCells(grid));
        return Kit.Cover("rewards received", CanvasOrder.Popup, view,
            new RegisterViewQueue(),
            popup, new RewardFlight { popup = popup },
            shade,
            Kit.Light("glow", UiRect.Center(1500f, 1500f), Color.Hex("#7a3cf0c0")),
            Kit.Light("rays", UiRect.Center(1700f, 1700f), Color.Hex("#a884ff70"), 8f),
            Kit.Light("rays", UiRect.Center(1250f, 1250f), Color.Hex("#ffd98040"), -5f),
            Kit.Light("glow", UiRect.Center(760f, 760f), Color.Hex("#b88cff90")),
            Kit.Group("burst", UiRect.Center(), burst),
            Frame("ribbon_violet", UiRect.At(Align.Top, 0f, -190f, 560f, 118f), new Landing(), title),
            items, doubleButton,
            Kit.Text("tap to continue", 32f, UiRect.At(Align.Bottom, 0f, 130f, 500f, 50f), Kit.Soft).With(new Pulse()),
            new BackableTriggerButtonBack { buttonBack = close });
    });

    /// <summary>Arranges the rewards so that they are as large as possible: a few are enlarged, many are shrunk.</summary>
    private static void FitCells(GridLayout grid)
    {
        const float AvailableWidth = 690f;
        var (items, count) = (grid.Object, Math.Max(grid.Object.Children.Count, 1));
        // PopupRewardsReceived already enlarges a single reward, so scale it less here.
        var maxScale = count == 1 ? 1.25f : 1.5f;
        var cell = grid.CellSize + grid.Spacing;
        // Keep space free for the button that doubles the rewards. Only short lists can be doubled.
        var availableHeight = count <= 8 ? 440f : 680f;
        var scale = 0f;
        for (var columns = 1; columns <= count; columns++)
        {
            var rows = (count + columns - 1) / columns;
            var fitting = MathF.Min(maxScale, MathF.Min(AvailableWidth / (columns * cell.X), availableHeight / (rows * cell.Y)));
            if (fitting > scale) (scale, grid.Columns) = (fitting, columns);
        }
        items.Transform.LocalScale = new Vector2(scale);
        items.Rect!.Size = new Vector2(720f, 680f) / scale;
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
