namespace Vantoria.Shop;

/// <summary>A list of offers in the currency shop, in the order of <see cref="ShopCurrencyTable"/>.</summary>
public abstract class ShopCurrencyManager<TItemUI> : Component where TItemUI : ShopCurrencyItemUI
{
    public required SceneObject itemUiContainer { get; init; }
    public required Template<TItemUI> itemUiTemplate { get; init; }
    public List<TItemUI> listItemUI { get; } = [];

    protected abstract string Category { get; }

    public void SpawnListItemUI()
    {
        itemUiContainer.Transform.DestroyAllChildImmediate();
        listItemUI.Clear();
        foreach (var row in ShopCurrencyTable.GetListRowByCategory(Category))
        {
            var (container, template) = GetContainerAndTemplate(row);
            var item = template.Create(parent: container);
            item.packId = row.PackId;
            listItemUI.Add(item);
        }
    }

    public void UpdateListItemUI()
    {
        foreach (var item in listItemUI) item.UpdateUI();
    }

    protected virtual (SceneObject Container, Template<TItemUI> Template) GetContainerAndTemplate(ShopCurrencyRow row) =>
        (itemUiContainer, itemUiTemplate);

    protected override void OnWake() => SpawnListItemUI();

    protected override void OnEnabled() => UpdateListItemUI();
}

/// <summary>The list of coin offers, paid for with gems.</summary>
public sealed class ShopCurrencyCoinManager : ShopCurrencyManager<ShopCurrencyCoinItemUI>
{
    protected override string Category => "coin";
}

/// <summary>The list of gem offers, paid for with real money or by watching a video.</summary>
public sealed class ShopCurrencyGemManager : ShopCurrencyManager<ShopCurrencyGemItemUI>
{
    public required SceneObject itemForAdsContainer { get; init; }
    public required Template<ShopCurrencyGemItemUI> itemForAdsTemplate { get; init; }

    protected override string Category => "gem";

    protected override (SceneObject Container, Template<ShopCurrencyGemItemUI> Template) GetContainerAndTemplate(ShopCurrencyRow row) =>
        row.Price is PriceData_Ads ? (itemForAdsContainer, itemForAdsTemplate) : base.GetContainerAndTemplate(row);
}
