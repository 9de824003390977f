namespace Vantoria.Player;

/// <summary>Defines the items granted for buying a premium pass. The premium pass of each chapter is a separate product.</summary>
public static class PassProducts
{
    public static ProductGoods? GoodsOf(string productId) => CampaignPassChapterTable.GetRowByPremiumIapId(productId) is { } row
        ? new([.. row.ListBonus.Select(item => item.Clone())], "popup campaign pass", "bonus reward")
        {
            name = "campaign_pass", icon = row.Icon, isOwned = CampaignPassDI.GetPassUrDM(row.Chapter).premiumUnlocked,
            mark = () => CampaignPassDI.UnlockPremium(row.Chapter),
        }
        : null;
}
