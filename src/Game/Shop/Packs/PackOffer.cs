using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

/// <summary>The widgets of a pack's offer, both in the shop and in the pack's popup.</summary>
public record PackOfferParts
{
    public required TextLabelLocalization textTitle { get; init; }
    public required ExpirationTimeDisplayer expirationTimeDisplayer { get; init; }
    public required Label textPrice { get; init; }
    public required Label textPriceSale { get; init; }
}

/// <summary>A pack on offer, with its name, remaining time and prices.</summary>
public abstract class PackOffer(PackOfferParts parts) : Component
{
    /// <summary>Id of the pack. Unless it is the starter pack, set this before the offer is first shown.</summary>
    public string packId { get; set; } = "pack_starter";

    public Label textPrice => parts.textPrice;
    public Label textPriceSale => parts.textPriceSale;

    /// <summary>Log message for a pack that was never offered.</summary>
    protected abstract string NeverOfferedMessage { get; }

    /// <summary>Updates the display of the offer and returns the pack's record, or null if the pack was never offered.</summary>
    public virtual PackSgData? UpdateUI()
    {
        var (row, pack) = (ShopPackIapTable.GetRowByIdWithLog(packId), ShopPackIapDI.GetPackSgData(packId));
        if (row is null || pack is null)
        {
            Log.Error(NeverOfferedMessage);
            HideOffer();
            return null;
        }
        parts.textTitle.SetKey(packId, TextGroup.Name);
        parts.expirationTimeDisplayer.SetExpirationTime(pack.StartTime, row.Duration);
        parts.expirationTimeDisplayer.StartDisplay();
        textPrice.Text = ProductTable.GetPriceTextByProductId(row.IapId);
        textPriceSale.Text = ProductTable.GetPriceTextByProductId(row.IapIdSale);
        Object.Refresh();
        return pack;
    }

    protected abstract void HideOffer();
}
