using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

/// <summary>What is written of a pack wherever it is offered.</summary>
public record PackOfferParts
{
    public required TextLabelLocalization textTitle { get; init; }
    public required ExpirationTimeDisplayer expirationTimeDisplayer { get; init; }
    public required Label textPrice { get; init; }
    public required Label textPriceSale { get; init; }
}

/// <summary>A pack for sale: its name, the time that is left, the old price and the one that is asked. It goes when its time is over.</summary>
public abstract class PackOffer(PackOfferParts parts) : Component
{
    /// <summary>To be set before the offer is first seen.</summary>
    public string packId { get; set; } = "pack_starter";

    public Label textPrice => parts.textPrice;
    public Label textPriceSale => parts.textPriceSale;
    protected ExpirationTimeDisplayer expirationTimeDisplayer => parts.expirationTimeDisplayer;

    /// <summary>What the log says of a pack that was never offered.</summary>
    protected abstract string Complaint { get; }

    /// <summary>Answers the pack's record; none when the offer went, since the pack was never offered.</summary>
    public virtual PackSgData? UpdateUI()
    {
        var (row, pack) = (ShopPackIapTable.GetRowByIdWithLog(packId), ShopPackIapDI.GetPackSgData(packId));
        if (row is null || pack is null)
        {
            Log.Error(Complaint);
            Leave();
            return null;
        }
        parts.textTitle.SetKey(packId, TextGroup.Name);
        expirationTimeDisplayer.SetExpirationTime(pack.StartTime, row.Duration);
        expirationTimeDisplayer.StartDisplay();
        textPrice.Text = ProductTable.GetPriceTextByProductId(row.IapId);
        textPriceSale.Text = ProductTable.GetPriceTextByProductId(row.IapIdSale);
        Object.Refresh();
        return pack;
    }

    protected override void OnWake() => expirationTimeDisplayer.onExpired = Leave;

    protected abstract void Leave();
}
