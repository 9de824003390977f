namespace Vantoria.Content.Shop;

/// <summary>Dialog of the test store, which charges no real money.</summary>
public static class TestStoreLook
{
    /// <summary>Images for products that have none of their own, by product id or category.</summary>
    private static readonly Dictionary<string, string> Pictures = new()
    {
        [RemoveAdsProduct.Id] = "item/no_ads", [NewbieGiftProduct.Id] = "item/newbie_gift"
    };

    [Template("View/popup test store")]
    public static readonly Template<PopupTestStore> View = new(() =>
    {
        var picture = Kit.Picture((Sprite?)null, UiRect.Fill(12f));
        var name = Kit.Text("", 46f, UiRect.At(Align.TopLeft, 248f, -148f, 390f, 60f), align: Align.Left);
        var price = Kit.Text("", 76f, UiRect.At(Align.TopLeft, 248f, -216f, 390f, 94f), Kit.Gold, Align.Left);
        var cancel = Kit.Button("cancel", tone: Tone.Blue, at: UiRect.At(Align.BottomLeft, 32f, 40f, 220f, 122f), size: 42f);
        var buy = Kit.Button("buy", tone: Tone.Green, at: UiRect.At(Align.BottomRight, -32f, 40f, 372f, 122f), size: 64f);
        var fail = Kit.Button($"Fail", tone: Tone.Red, at: UiRect.At(Align.BottomRight, -32f, 176f, 130f, 56f), size: 26f);
        var popup = Kit.Popup(Kit.PopupView(), Kit.Panel("panel", UiRect.Center(672f, 576f),
            Kit.Picture("item/cart", UiRect.At(Align.TopLeft, 32f, -32f, 54f, 54f)),
            Kit.Text("test store", 38f, UiRect.At(Align.TopLeft, 96f, -32f, 280f, 54f), align: Align.Left),
            Stamp(),
            Kit.Panel("divider", UiRect.Along(Align.Top, 8f, inset: 108f, margin: 30f)),
            Kit.Panel("panel_inner", UiRect.At(Align.TopLeft, 32f, -136f, 188f, 188f),
                Kit.Picture("fx/rays", UiRect.Fill(-10f), Color.Hex("#ffe9a850")), picture),
            name, price,
            Kit.Note("no real money", 30f, UiRect.Along(Align.Top, 40f, inset: 344f, margin: 40f), Align.Center),
            cancel, buy, fail));
        popup.Require<Canvas>().Order = CanvasOrder.Question;
        return popup.BackTaps(cancel).With(new PopupTestStore
        {
            viewAnim = popup.Require<ViewAnim>(),
            imageProduct = picture.Require<Image>(),
            textName = name.Require<Label>(),
            textPrice = price.Require<Label>(),
            buttonBuy = buy.Require<Button>(),
            buttonCancel = cancel.Require<Button>(),
            buttonFail = fail.Require<Button>(),
            getSprite = FindPicture,
        });
    });

    private static SceneObject Stamp()
    {
        var at = UiRect.At(Align.TopRight, -28f, -27f, 248f, 66f);
        var stamp = new SceneObject("stamp")
        {
            at, new Image { Sprite = Art.Sprite("ui/stamp"), BlocksTouches = false },
            Kit.Text("play money", 33f, UiRect.Fill(14f, 6f, 14f, 6f), Color.Hex("#8dff6a")),
        };
        stamp.Transform.LocalRotation = 3f;
        return stamp;
    }

    private static Sprite? FindPicture(ProductRow product) =>
        (Pictures.GetValueOrDefault(product.ProductId) ?? Pictures.GetValueOrDefault(product.ProductCategory)) is { } art ? Art.Sprite(art) : null;
}
