namespace Vantoria.Player;

/// <summary>The premium passes as store products, one for each chapter.</summary>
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
