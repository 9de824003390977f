using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

/// <summary>The banner of a pack in the shop. Hidden once the pack, or a ship in it, belongs to the player.</summary>
public class BannerShopIap(PackOfferParts parts) : PackOffer(parts)
{
    public required Button buttonOpen { get; init; }

    protected override string NeverOfferedMessage => "Ủa sao mở được banner mà dataModel lại null...: " + packId;

    protected override void OnWake()
    {
        buttonOpen.Clicked.Add(ButtonOpen_OnClick);
        ShopPackIapDI.onPackPurchased.SubscribeUntilDestroy(OnPackPurchased, this);
        GlobalStream.Store.onPurchase.SubscribeUntilDestroy(OnAfterPurchased, this);
        ShipDI.onUnlockShip.SubscribeUntilDestroy(OnUnlockShip, this);
    }

    protected override void OnStart() => UpdateUI();

    protected override void HideOffer() => Object.Active = false;

    protected virtual void ButtonOpen_OnClick() => ShopPackIapTable.GetRowByIdWithLog(packId)?.OpenPopup();

    private void OnPackPurchased(string id)
    {
        if (id == packId) HideOffer();
    }

    private void OnAfterPurchased(PurchaseInfo purchase)
    {
        if (purchase.success && ShopPackIapTable.GetRowByIdWithLog(packId)?.UserTarget == UserTarget.NonPayer) HideOffer();
    }

    private void OnUnlockShip(string shipId)
    {
        if (ShopPackIapTable.GetRowByIdWithLog(packId)?.ListItem.Exists(item => item.id == shipId) == true) HideOffer();
    }
}

/// <summary>Spawns the banner of the pack currently on offer, and starts the offer's countdown.</summary>
public abstract class PackBannerShower(PackGroup group) : Component
{
    public required SceneObject bannerContainer { get; init; }

    public void SpawnBanner()
    {
        if (group.Available is { } row) Spawn(row);
    }

    /// <summary>Spawns the banners of all packs in the group, including those not on offer.</summary>
    public void SpawnAllBanner()
    {
        foreach (var row in ShopPackIapTable.GetListPackByGroup(group.Id)) Spawn(row);
    }

    protected override void OnStart() => SpawnBanner();

    private void Spawn(ShopPackIapRow row)
    {
        if (row.BannerTemplate is not { } template)
        {
            Log.Error("Không có banner: " + row.PackId);
            return;
        }
        ShopPackIapDI.StartPackIfNotRunning(row.PackId);
        template.CreateObject(parent: bannerContainer).Require<BannerShopIap>().packId = row.PackId;
    }
}

public sealed class StarterPackBannerShower() : PackBannerShower(PackGroup.Starter);

public sealed class SalePackBannerShower() : PackBannerShower(PackGroup.Sale);

public sealed class HotSaleBannerShower() : PackBannerShower(PackGroup.HotSale);

/// <summary>The banner of a subscription in the shop.</summary>
public class BannerShopPackSubscription : Component
{
    /// <summary>Id of the subscription. Must be set before the banner's first frame.</summary>
    public string packId = "pack_subs....";

    public required TextLabelLocalization textTitle { get; init; }
    public required Button buttonOpen { get; init; }

    public virtual void UpdateUI()
    {
        textTitle.SetKey(packId, TextGroup.Name);
        Object.Refresh();
    }

    protected override void OnWake() => buttonOpen.Clicked.Add(ButtonOpen_OnClick);

    protected override void OnStart() => UpdateUI();

    protected virtual void ButtonOpen_OnClick() => ShopPackSubscriptionTable.GetRowByIdWithLog(packId)?.OpenPopup();
}

/// <summary>Spawns a banner for every subscription.</summary>
public sealed class ShopPackSubscriptionBannerShower : Component
{
    public required SceneObject bannerContainer { get; init; }

    public void SpawnBanners()
    {
        foreach (var row in ShopPackSubscriptionTable.Rows)
            if (row.BannerTemplate is { } template)
                template.CreateObject(parent: bannerContainer).Require<BannerShopPackSubscription>().packId = row.Id;
    }

    protected override void OnStart() => SpawnBanners();
}
