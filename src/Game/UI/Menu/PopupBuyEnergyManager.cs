using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>Popup that sells energy for gems or for watching a video.</summary>
public sealed class PopupBuyEnergyManager : Component
{
    public const int maxBuyWithGemPerDay = 5;
    public const int maxBuyWithAdsPerDay = 5;
    public const int priceGem = 50;
    public const int energyReceiveWithGem = 50;
    public const int energyReceiveWithAds = 10;

    private const string Where = "popup buy energy";

    /// <summary>Save key for the number of times that the player got energy by watching an ad today.</summary>
    private const string AdsKey = "energy";

    /// <summary>Whether the rewards popup shows the energy after a purchase.</summary>
    private bool showEnergyReceived = true;

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonBuyWithGem { get; init; }
    public required Button buttonBuyWithAds { get; init; }
    public required GreyEffect buttonBuyWithGemGreyEffect { get; init; }
    public required GreyEffect buttonBuyWithAdsGreyEffect { get; init; }
    public required Label textPriceGem { get; init; }
    public required Label textEnergyReceiveWithGem { get; init; }
    public required Label textEnergyReceiveWithAds { get; init; }
    public required TextLabelLocalization textRemainingTodayBuyWithGem { get; init; }
    public required TextLabelLocalization textRemainingTodayBuyWithAds { get; init; }

    public ViewAnim ViewAnim => viewAnim;

    public static PopupBuyEnergyManager Show() => Show(showEnergyReceived: true);

    public static PopupBuyEnergyManager Show(bool showEnergyReceived)
    {
        var popup = ViewResources.Instance.Require<PopupBuyEnergyManager>(Where);
        // Do not change showEnergyReceived while the popup is open: closing it may start a battle, which the rewards popup must not cover.
        if (!popup.viewAnim.IsOpen) popup.showEnergyReceived = showEnergyReceived;
        popup.viewAnim.Open();
        return popup;
    }

    /// <summary>Runs an action that costs energy. If there is too little, offers more energy and then tries again.</summary>
    /// <param name="tryStart">Runs the action. Returns false if there is too little energy.</param>
    /// <param name="giveUp">Called if there is still too little energy when the offer closes.</param>
    public static void StartOrOffer(Func<bool> tryStart, Action? giveUp = null)
    {
        if (tryStart()) return;
        Show(showEnergyReceived: false).ViewAnim.ViewActionOnce.OnClose += _ =>
        {
            if (!tryStart()) giveUp?.Invoke();
        };
    }

    public void UpdateUI()
    {
        var (left, leftWithAds) = (LeftWithGem, LeftWithAds);
        buttonBuyWithGemGreyEffect.IsGrey = left <= 0;
        textPriceGem.Text = priceGem.ToString();
        textEnergyReceiveWithGem.Text = energyReceiveWithGem.ToString();
        textRemainingTodayBuyWithGem.SetParameters(left);
        buttonBuyWithAdsGreyEffect.IsGrey = leftWithAds <= 0;
        textEnergyReceiveWithAds.Text = energyReceiveWithAds.ToString();
        textRemainingTodayBuyWithAds.SetParameters(leftWithAds);
    }

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => UpdateUI());
        buttonBuyWithGem.Clicked.Add(BuyWithGem);
        buttonBuyWithAds.Clicked.Add(() => AsyncRoutine.Start(BuyWithAds, this));
        TimeOnlineDI.onResetDay.SubscribeUntilDestroy(UpdateUI, this);
    }

    private static int LeftWithGem => Math.Max(0, maxBuyWithGemPerDay - EnergyDI.GetNumberOfTimesBoughtWithGemToday());

    private static int LeftWithAds => Math.Max(0, maxBuyWithAdsPerDay - PriceAdsDI.GetNumberOfTimesPurchased(AdsKey));

    private void BuyWithGem()
    {
        if (!viewAnim.IsOpen) return;
        var isBought = SaveGame.Default.Change(() =>
        {
            if (LeftWithGem <= 0) return false;
            var payment = MoneyDI.MinusGem(priceGem, Where, "buy energy");
            if (payment.result != TransactionResult.Success)
            {
                ShopSounds.Refused.Play();
                MoneyDI.NotifyGemTransactionInfo(payment, notifyWhenSuccess: false);
                return false;
            }
            EnergyDI.PlusEnergy(energyReceiveWithGem);
            EnergyDI.IncreaseBoughtWithGemToday();
            return true;
        });
        if (!isBought) return;
        ShopSounds.Bought.Play();
        Finish(energyReceiveWithGem);
    }

    private async Task BuyWithAds()
    {
        if (!viewAnim.IsOpen || LeftWithAds <= 0) return;
        if (!await RewardedVideo.IsWatched(Where, "buy with ads")) return;
        var isGranted = SaveGame.Default.Change(() =>
        {
            if (LeftWithAds <= 0) return false;
            EnergyDI.PlusEnergy(energyReceiveWithAds);
            PriceAdsDI.IncreaseNumberOfTimesPurchased(AdsKey, 1);
            return true;
        });
        if (isGranted) Finish(energyReceiveWithAds);
    }

    private void Finish(int energy)
    {
        if (showEnergyReceived) PopupRewardsReceivedManager.Instance.Show(EnergyDI.energyId, energy, canWatchAdsToX2: false);
        viewAnim.Close();
    }
}
