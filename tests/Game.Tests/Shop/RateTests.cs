using Nimbrel.LocalizationSystem;
using Nimbrel.RemoteConfigSystem;

namespace Game.Tests.Shop;

/// <summary>Tests the popup that asks for a rating.</summary>
public sealed class RateTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private int storeVisits;

    public RateTests()
    {
        LocalizationManager.SetLanguage("en");
        PopupRateManager.openStorePage = () => storeVisits++;
    }

    public void Dispose() => host.Dispose();

    private static List<Button> Stars(PopupRateManager popup) => popup.stars.Object.GetAllInChildren<Button>();

    [Theory]
    [InlineData(4, 0f)]
    [InlineData(5, 20f)]
    public void Any_rating_opens_the_store_page_but_only_five_stars_earn_gems(int stars, float gems)
    {
        var popup = PopupRateManager.OpenStatic();
        host.Run(1.5);
        Assert.Equal((false, false), (popup.buttonRate.Object.Active, popup.buttonClose.Object.Active));
        Stars(popup)[0].Click();
        Stars(popup)[stars - 1].Click();
        host.Run(1);
        Assert.Equal((true, true), (popup.buttonRate.Object.Active, popup.buttonClose.Object.Active));
        popup.buttonRate.Click();
        popup.buttonRate.Click();
        Assert.Equal((stars, 1, gems), (RateGameDI.StarRated, storeVisits, MoneyDI.Gem));
        Assert.False(PopupRewardsReceivedManager.Instance.viewAnim.IsOpen);
        host.Run(0.5);
        Assert.Equal(gems > 0f, PopupRewardsReceivedManager.Instance.viewAnim.IsOpen);
    }

    [Theory]
    [InlineData("4 20 20", "4 20")]
    [InlineData("3 4 4", "4")]
    [InlineData("20 4", "4")]
    public void The_player_is_asked_for_a_rating_at_most_twice(string levelsWon, string asked)
    {
        File.WriteAllText(Path.Combine(App.DataFolder, "remote-config.json"), """{"enable_popup_rate": 1}""");
        host.Add(new SceneObject("configuration") { new RemoteConfigManager() });
        Assert.True(host.RunUntilDone(() => GameConfigLibrary.enablePopupRate));
        var levelsAsked = new List<string>();
        foreach (var level in levelsWon.Split(' '))
        {
            var shower = PopupRateShower.CheckAndShow(int.Parse(level));
            if (!shower.IsFinished) levelsAsked.Add(level);
            host.Run(3);
            ViewResources.Instance.CloseView("popup rate");
            host.Run(0.5);
            Assert.True(shower.IsFinished);
        }
        Assert.Equal(asked, levelsAsked.TakeAll());
    }
}
