using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Counts today's ads and purchases for each item that is paid for by watching ads.</summary>
public static class PriceAdsDI
{
    public const string price_ads_key = "price_ads";
    public const string list_buy_with_ads_info_key = "list_buy_with_ads_info";
    public const string ads_watched_key = "ads_watched";
    public const string purchased_key = "purchased";

    private static SGNode Goods => SaveGame.Default["price_system"][price_ads_key][list_buy_with_ads_info_key];

    public static int GetNumberOfAdsWatched(string key) => Get(key, ads_watched_key);

    public static int GetNumberOfTimesPurchased(string key) => Get(key, purchased_key);

    /// <summary>Adds to the number of watched ads and returns the new number.</summary>
    public static int IncreaseNumberOfAdsWatched(string key, int amount) => Increase(key, ads_watched_key, amount);

    public static int IncreaseNumberOfTimesPurchased(string key, int amount) => Increase(key, purchased_key, amount);

    public static int IncreaseNumberOfTimesPurchased(string key, int amount, bool resetNumberOfAdsWatched)
    {
        lock (SaveGame.Default)
        {
            if (resetNumberOfAdsWatched) Goods[key][ads_watched_key].IntValue = 0;
            return IncreaseNumberOfTimesPurchased(key, amount);
        }
    }

    /// <summary>Resets each item's numbers of watched ads and of purchases. Called when a new day begins.</summary>
    public static void ResetAllBuyWithAdsInfo()
    {
        lock (SaveGame.Default)
            foreach (var goods in Goods)
                (goods[ads_watched_key].IntValue, goods[purchased_key].IntValue) = (0, 0);
    }

    private static int Get(string key, string counter) => Goods.TryGetChild(out var number, key, counter) ? number.IntValue : 0;

    private static int Increase(string key, string counter, int amount)
    {
        lock (SaveGame.Default) return Goods[key][counter].IntValue += amount;
    }
}
