namespace Vantoria.OldSaves;

/// <summary>Number of times an item was bought with ads, and number of ads watched towards the next purchase.</summary>
public sealed class BuyWithAdsInfo
{
    public string key = "";
    public int adsWatched;
    public int purchased;
}

public sealed class PriceAdsDM
{
    public List<BuyWithAdsInfo> listBuyWithAdsInfo = [];

    /// <summary>Returns the entry with the given key, or creates it if it is missing. Keys are case-sensitive.</summary>
    public BuyWithAdsInfo GetBuyWithAdsInfoForce(string key)
    {
        if (Find(key) is { } existing) return existing;
        var created = new BuyWithAdsInfo { key = key };
        listBuyWithAdsInfo.Add(created);
        return created;
    }

    public int GetNumberOfAdsWatched(string key) => Find(key)?.adsWatched ?? 0;

    public int GetNumberOfTimesPurchased(string key) => Find(key)?.purchased ?? 0;

    public int IncreaseNumberOfAdsWatched(string key, int amount) => GetBuyWithAdsInfoForce(key).adsWatched += amount;

    public int IncreaseNumberOfTimesPurchased(string key, int amount) => GetBuyWithAdsInfoForce(key).purchased += amount;

    public void SetBuyWithAdsInfo(string key, int numberOfTimePurchased, int numberAdsWatched)
    {
        var info = GetBuyWithAdsInfoForce(key);
        (info.purchased, info.adsWatched) = (numberOfTimePurchased, numberAdsWatched);
    }

    private BuyWithAdsInfo? Find(string key) => listBuyWithAdsInfo.Find(info => info.key == key);
}

/// <summary>Reads and writes the legacy records of items bought by watching ads.</summary>
public static class PriceAdsDI_OBS
{
    public const string udPath = "price_system/price_ads";

    private static readonly OldDocument<PriceAdsDM> Document = new(udPath, CreateDefaultData);

    public static PriceAdsDM Load() => Document.Load();

    public static void Save(PriceAdsDM dataModel) => Document.Save(dataModel);

    public static PriceAdsDM CreateDefaultData() => new();

    public static int GetNumberOfAdsWatched(string key) => Load().GetNumberOfAdsWatched(key);

    public static int GetNumberOfTimesPurchased(string key) => Load().GetNumberOfTimesPurchased(key);

    /// <summary>Increases the number of watched ads and returns the new number.</summary>
    public static int IncreaseNumberOfAdsWatched(string key, int amount) =>
        Document.Change(data => data.IncreaseNumberOfAdsWatched(key, amount)).GetNumberOfAdsWatched(key);

    public static int IncreaseNumberOfTimesPurchased(string key, int amount) => IncreaseNumberOfTimesPurchased(key, amount, false);

    public static int IncreaseNumberOfTimesPurchased(string key, int amount, bool resetNumberOfAdsWatched) => Document.Change(data =>
    {
        data.IncreaseNumberOfTimesPurchased(key, amount);
        if (resetNumberOfAdsWatched) data.GetBuyWithAdsInfoForce(key).adsWatched = 0;
    }).GetNumberOfTimesPurchased(key);

    public static void ResetAllBuyWithAdsInfo() => Save(new());
}
