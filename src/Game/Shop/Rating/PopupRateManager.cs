using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.UI;

namespace Vantoria.Shop;

/// <summary>Popup that asks the player to rate the game. Five stars earn a reward.</summary>
public sealed class PopupRateManager : Component
{
    public const int gemRate5Star = 20;

    private const string ViewName = "popup rate";
    private const float SecondsBeforeClose = 2f;

    static PopupRateManager() => Statics.OnReset(() => openStorePage = null);

    /// <summary>Opens the game's page in the store.</summary>
    public static Action? openStorePage { get; set; }

    public required ViewAnim viewAnim { get; init; }
    public required DisplayStarUseChild stars { get; init; }
    public required Button buttonRate { get; init; }
    public required Button buttonClose { get; init; }

    /// <summary>Localised text in which {0} is the number of gems for five stars.</summary>
    public required TextLabelLocalization textDescription { get; init; }

    public required Label textGemRate5StarSmall { get; init; }

    public bool IsClosed => viewAnim.IsClosed;

    public static PopupRateManager OpenStatic()
    {
        var popup = ViewResources.Instance.Require<PopupRateManager>(ViewName);
        popup.viewAnim.Open();
        return popup;
    }

    public void SetNumberStar(int count)
    {
        stars.SetStar(count);
        buttonRate.Object.Active = count > 0;
    }

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => OnViewOpen());
        buttonRate.Clicked.Add(Rate);
    }

    private static IEnumerator ShowGems(ViewAnim view)
    {
        yield return Shower.WaitUntilClosed(view);
        yield return WaitEndOfFrame.Instance;
        PopupRewardsReceivedManager.Instance.Show(GameItemIdCommon.gem, gemRate5Star, canWatchAdsToX2: false);
        Log.Info("Show reward");
    }

    private void OnViewOpen()
    {
        SetNumberStar(0);
        StartRoutine(LetCloseLater());
        textDescription.SetParameters(gemRate5Star);
        textGemRate5StarSmall.Text = $"+{gemRate5Star}";
        RateGameDI.IncreaseOpenCount();
    }

    private IEnumerator LetCloseLater()
    {
        buttonClose.Object.Active = false;
        yield return new WaitRealSeconds(SecondsBeforeClose);
        buttonClose.Object.Active = true;
    }

    private void Rate()
    {
        if (!viewAnim.IsOpen) return;
        var isBest = stars.NumberStarCurrent == stars.m_listStarImage.Count;
        SaveGame.Default.Change(() =>
        {
            RateGameDI.StarRated = stars.NumberStarCurrent;
            if (isBest) MoneyDI.PlusGem(gemRate5Star, ViewName, "rate 5 star");
        });
        openStorePage?.Invoke();
        viewAnim.Close();
        if (isBest) NimbrelRx.RunRoutine(ShowGems(viewAnim));
    }
}

/// <summary>Asks for a rating after campaign levels 4 and 20, unless the player has given one.</summary>
public static class PopupRateShower
{
    private static readonly Dictionary<int, int> openCountByLevel = new() { [4] = 0, [20] = 1 };

    /// <param name="campaignLevel">The level that was just won.</param>
    public static WaitToken CheckAndShow(int campaignLevel) => IsTime(campaignLevel) ? Shower.Run(Ask()) : WaitToken.CreateHasResulted();

    private static bool IsTime(int campaignLevel) => GameConfigLibrary.enablePopupRate && RateGameDI.StarRated <= 0
        && openCountByLevel.TryGetValue(campaignLevel, out var count) && RateGameDI.OpenCount == count;

    private static IEnumerator Ask()
    {
        yield return Shower.WaitUntilClosed(PopupRateManager.OpenStatic().viewAnim);
        yield return Shower.WaitUntilClosed("popup rewards received");
    }
}
