using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

/// <summary>Setting that selects the payment provider. Loaded from "Settings/Store".</summary>
public sealed class StoreSetting
{
    private static readonly Dictionary<string, Func<IStore>> Stores = new() { ["test"] = () => new TestStore() };

    public required string store { get; init; }

    internal static IStore Choose()
    {
        var name = Resources.Load<StoreSetting>("Settings/Store")?.store
            ?? throw new FileNotFoundException("\"Settings/Store\" is missing: build the assets");
        return Stores.TryGetValue(name, out var create) ? create()
            : throw new InvalidDataException($"\"Settings/Store\" names the store \"{name}\", but there is only {string.Join(", ", Stores.Keys)}.");
    }
}

/// <summary>A test store without real payments: confirming a dialog counts as paying.</summary>
public sealed class TestStore : IStore
{
    public WaitToken<PurchaseStatus> Pay(ProductRow product, ProductGoods goods) =>
        ViewResources.Instance.Require<PopupTestStore>(PopupTestStore.ViewName).Ask(product, goods);
}

/// <summary>The dialog of the test store. Closing it without a choice cancels the purchase.</summary>
public sealed class PopupTestStore : Component
{
    public const string ViewName = "popup test store";

    private WaitToken<PurchaseStatus>? answer;

    public required ViewAnim viewAnim { get; init; }
    public required Image imageProduct { get; init; }
    public required Label textName { get; init; }
    public required Label textPrice { get; init; }

    public required Button buttonBuy { get; init; }
    public required Button buttonCancel { get; init; }

    /// <summary>Simulates a failed payment.</summary>
    public required Button buttonFail { get; init; }

    /// <summary>Returns a sprite for a product that has no icon of its own.</summary>
    public required Func<ProductRow, Sprite?> getSprite { get; init; }

    public WaitToken<PurchaseStatus> Ask(ProductRow product, ProductGoods goods)
    {
        var first = goods.items.FirstOrDefault();
        imageProduct.Sprite = goods.icon ?? getSprite(product) ?? (first is null ? null : GameItemTable.GetIcon(first.id));
        textName.Text = goods.name is { } name ? LocalizationManager.GetText(name, TextGroup.Name) ?? name
            : first is null ? product.ProductId : $"{first.amount:#,##0} {GameItemTable.GetName(first.id)}";
        textPrice.Text = ProductTable.GetPriceText(product.Price);
        if (goods.days > 0) textName.Text += $", {DayCount.ToText(goods.days)}";
        buttonFail.Object.Active = GameConfigLibrary.enableCheat;
        var asked = answer = new WaitToken<PurchaseStatus>();
        viewAnim.Open();
        viewAnim.WaitClose().OnFinish(_ => SetAnswer(asked, PurchaseStatus.Cancelled));
        return asked;
    }

    protected override void OnWake()
    {
        // The dialog can open just where the player has clicked on a price.
        buttonBuy.InputDelaySeconds = StoreHooks.PurchaseDelaySeconds;
        buttonBuy.Clicked.Add(() => Choose(PurchaseStatus.Bought));
        buttonCancel.Clicked.Add(() => Choose(PurchaseStatus.Cancelled));
        buttonFail.Clicked.Add(() => Choose(PurchaseStatus.Failed));
    }

    private void Choose(PurchaseStatus status)
    {
        if (answer is not { } asked) return;
        // Set the result first, because closing the popup counts as cancelling.
        SetAnswer(asked, status);
        viewAnim.Close();
    }

    /// <summary>Finishes the purchase. Only the first call has an effect.</summary>
    private void SetAnswer(WaitToken<PurchaseStatus> asked, PurchaseStatus status)
    {
        if (answer != asked) return;
        answer = null;
        asked.SetResult(status);
    }
}
