using Nimbrel.LocalizationSystem;
using Nimbrel.RemoteConfigSystem;

namespace Game.Tests.Shop;

/// <summary>The question how the player likes the game.</summary>
public sealed class RateTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private int visits;

    public RateTests()
    {
        LocalizationManager.SetLanguage("en");
        PopupRateManager.openStorePage = () => visits++;
    }

    public void Dispose() => host.Dispose();

    private static List<Button> Stars(PopupRateManager popup) => popup.stars.Object.GetAllInChildren<Button>();

    [Theory]
    [InlineData(4, 0f)]
    [InlineData(5, 20f)]
    public void Any_star_leads_to_the_store_and_five_are_rewarded_once(int stars, float gems)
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
        Assert.Equal((stars, 1, gems), (RateGameDI.StarRated, visits, MoneyDI.Gem));
        Assert.False(PopupRewardsReceivedManager.Instance.viewAnim.IsOpen);
        host.Run(0.5);
        Assert.Equal(gems > 0f, PopupRewardsReceivedManager.Instance.viewAnim.IsOpen);
    }

    [Theory]
    [InlineData("4 20 20", "4 20")]
    [InlineData("3 4 4", "4")]
    [InlineData("20 4", "4")]
    public void It_is_asked_twice_at_most(string levelsWon, string asked)
    {
        File.WriteAllText(Path.Combine(App.DataFolder, "remote-config.json"), """{"enable_popup_rate": 1}""");
        host.Add(new SceneObject("configuration") { new RemoteConfigManager() });
        Assert.True(host.RunUntilDone(() => GameConfigLibrary.enablePopupRate));
        var heard = new List<string>();
        foreach (var level in levelsWon.Split(' '))
        {
            var shower = PopupRateShower.CheckAndShow(int.Parse(level));
            if (!shower.IsFinished) heard.Add(level);
            host.Run(3);
            ViewResources.Instance.CloseView("popup rate");
            host.Run(0.5);
            Assert.True(shower.IsFinished);
        }
        Assert.Equal(asked, heard.TakeAll());
    }
}
