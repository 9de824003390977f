using System.Collections;
using System.Globalization;
using Nimbrel.Globalization;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>Popup that offers to revive the destroyed ship. The offer expires after a few seconds.</summary>
public sealed class PopupRevive : Component, IPopupRevive
{
    private const int timeOut = 5, LastSeconds = 3;
    private static readonly SoundData Ticks = new("UI", "Countdown");

    private BattleStatus battleStatus = new();
    private MoneyObject moneyObject = new();
    private WaitToken<DecideType>? twWaitDecide;
    private Routine? crTimer;
    private float remainingTime = timeOut;
    private bool decided;

    public required ViewAnim viewAnim;
    public required Label textTimer;
    public required Image imageFillTimer;
    public required ProgressBar levelProgress;
    public required Button buttonClose;
    public required Button buttonReviveWithAds;
    public required Button buttonReviveFree;
    public required Button buttonReviveWithCoin;
    public required Button buttonReviveWithGem;
    public required Label textPriceCoin;
    public required Label textPriceGem;

    /// <summary>Effects that grey out unaffordable prices. Their buttons stay enabled: a click then offers to sell coins or gems.</summary>
    public required IReadOnlyList<GreyEffect> priceGreyEffects;

    public Action? revive { get; set; }
    public Action? notRevive { get; set; }

    public ReviveBy LastReviveBy { get; private set; }
    public bool IsWaitingDecide => twWaitDecide is not null;

    public WaitToken<DecideType> Open(BattleStatus battleStatus, MoneyObject price) => Open(battleStatus, price, isFree: false);

    public WaitToken<DecideType> OpenFree(BattleStatus battleStatus) =>
        Open(battleStatus, new MoneyObject { moneyType = MoneyType.Null }, isFree: true);

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpened.Add(_ =>
        {
            levelProgress.MoveToProgress(battleStatus.levelProgress);
            StartTimer();
        });
        buttonReviveFree.Clicked.Add(() => Decide(ReviveBy.Free));
        buttonClose.Clicked.Add(() => Decide(ReviveBy.None));
        buttonReviveWithCoin.Clicked.Add(() => Pay(MoneyType.Coin, ReviveBy.Coin, "revive with coin"));
        buttonReviveWithGem.Clicked.Add(() => Pay(MoneyType.Gem, ReviveBy.Gem, "revive with gem"));
        buttonReviveWithAds.Clicked.Add(() => AsyncRoutine.Start(WatchVideo, this));
    }

    private WaitToken<DecideType> Open(BattleStatus status, MoneyObject price, bool isFree)
    {
        if (twWaitDecide is not null)
        {
            Log.Error("Đang show rồi!!", this);
            return WaitToken<DecideType>.CreateFaulted(new InvalidOperationException("Another showing..."));
        }
        var token = twWaitDecide = new WaitToken<DecideType>();
        (battleStatus, moneyObject, decided, remainingTime, LastReviveBy) = (status, price, false, timeOut, ReviveBy.None);
        levelProgress.Progress = 0f;
        ShowTime();
        textPriceCoin.Text = textPriceGem.Text = StringFormat.Amount(price.amount);
        buttonReviveFree.Object.Active = isFree;
        buttonReviveWithCoin.Object.Active = price.moneyType == MoneyType.Coin;
        buttonReviveWithGem.Object.Active = price.moneyType == MoneyType.Gem;
        buttonReviveWithAds.Object.Active = !isFree;
        ShowWhetherAffordable();
        viewAnim.Open();
        return token;
    }

    private void StartTimer()
    {
        StopTimer();
        crTimer = StartRoutine(CountDown());
    }

    private void ShowWhetherAffordable()
    {
        if (moneyObject.moneyType == MoneyType.Null) return;
        var isGrey = !MoneyDI.IsEnoughMoney(moneyObject.moneyType, moneyObject.amount);
        foreach (var effect in priceGreyEffects) effect.IsGrey = isGrey;
    }

    private void StopTimer()
    {
        crTimer?.Stop();
        crTimer = null;
    }

    private IEnumerator CountDown()
    {
        while (remainingTime >= 0f)
        {
            ShowTime();
            yield return WaitEndOfFrame.Instance;
            remainingTime -= Time.CappedUnscaledDelta;
        }
        crTimer = null;
        Decide(ReviveBy.None);
    }

    private void ShowTime()
    {
        var seconds = MathF.Ceiling(remainingTime).ToString(CultureInfo.InvariantCulture);
        if (seconds != textTimer.Text && remainingTime is > 0f and <= LastSeconds) Ticks.Play();
        textTimer.Text = seconds;
        imageFillTimer.FillAmount = remainingTime / timeOut;
    }

    /// <param name="by">How the player pays for the revive, or <see cref="ReviveBy.None"/> to give up.</param>
    private void Decide(ReviveBy by)
    {
        if (decided) return;
        decided = true;
        StopTimer();
        ReportDecision(by);
        viewAnim.Close();
    }

    private void ReportDecision(ReviveBy by)
    {
        var isRevived = by != ReviveBy.None;
        if (isRevived) LastReviveBy = by;
        if ((isRevived ? revive : notRevive) is { } callback) SafeCall.Run(callback, this);
        var token = twWaitDecide;
        twWaitDecide = null;
        SafeCall.Run(() => token?.SetResult(isRevived ? DecideType.Revive : DecideType.NotRevive), this);
        if (isRevived) GlobalStream.Battle.onRevive.Emit();
    }

    private void Pay(MoneyType type, ReviveBy by, string reason)
    {
        if (decided) return;
        if (MoneyDI.MinusMoney(type, moneyObject.amount, Scenes.Current.Name, reason).result == TransactionResult.Success) Decide(by);
        else StartRoutine(OfferMoney(type));
    }

    private IEnumerator OfferMoney(MoneyType type)
    {
        StopTimer();
        if (PopupAskGetMore.ShowForMoney(type) is { } offer)
            while (offer.viewAnim.IsAlive() && !offer.viewAnim.IsClosed) yield return null;
        // The offer may have opened another screen, such as the shop. Wait until the player returns.
        while (Ui.TopmostAt(Ui.ScreenCenter) is { } top && top.GetInParents<PopupRevive>() != this) yield return WaitEndOfFrame.Instance;
        ShowWhetherAffordable();
        if (!decided) StartTimer();
    }

    private async Task WatchVideo()
    {
        if (decided) return;
        decided = true;
        StopTimer();
        var isWatched = await WaitFor(RewardedVideo.IsWatched(Scenes.Current.Name, "revive with ads"));
        decided = false;
        if (isWatched) Decide(ReviveBy.Ads);
        else StartTimer();
    }
}
