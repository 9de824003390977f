using CheatSystem;
using HouseAds;
using Nimbrel.LocalizationSystem;

namespace Game.Tests.UI;

/// <summary>Tests that the developer tools work, and that players cannot reach them.</summary>
public sealed class CheatTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public CheatTests() => LocalizationManager.SetLanguage("en");

    public void Dispose() => host.Dispose();

    [Fact]
    public void Only_the_exact_passphrase_enables_the_developer_tools()
    {
        var setting = Resources.Load<CheatSetting>("Settings/Cheat")!;
        var phrase = setting.passPhrase;
        var view = ViewResources.Instance.GetViewForce("popup enable cheat")!;
        view.Open();
        host.Run(0.5);
        var popup = view.Object.Require<PopupEnableCheat>();
        foreach (var wrong in new[] { "", phrase + " ", phrase.ToUpperInvariant() }) Assert.False(Enables(wrong), wrong);
        setting.passPhrase = "";
        Assert.False(Enables(""));
        setting.passPhrase = phrase;
        Assert.True(Enables(phrase));
        Assert.True(popup.buttonOpenPopupCheat.Object.Active);

        bool Enables(string typed)
        {
            popup.ipfPassword.Text = typed;
            popup.buttonEnable.Click();
            return GameConfigLibrary.enableCheat;
        }
    }

    [Fact]
    public void The_developer_tools_show_the_state_of_the_ad_network()
    {
        GameConfigLibrary.enableCheat = true;
        var cheats = ViewResources.Instance.GetViewForce(PopupCheatManager.ViewName)!;
        cheats.Open();
        host.Run(0.5);
        var inspect = cheats.Object.GetInChildren<ButtonCheat_OpenAdmobAdInspector>()!.button;
        HouseNetwork.Faults = HouseFaults.NoFill;
        cheats.Object.GetInChildren<ButtonCheat_ShowAdmobAdapterStatus>()!.button.Click();
        inspect.Click();
        host.Run(1.5);
        Assert.Contains(host.Logs, x => x.Text == "1234 Adapter: HouseAds.HouseAdapter not ready.");
        Assert.Contains("Rewarded   NoFill", Scenes.Find<HouseInspector>()!.textResponses.Text);

        HouseNetwork.Faults = HouseFaults.None;
        Assert.Empty(host.Errors);
        inspect.Click();
        host.Run(1);
        Assert.StartsWith("Open Admob TestSuite error: InspectorIsOpen - ", Assert.Single(host.Errors));
    }
}
