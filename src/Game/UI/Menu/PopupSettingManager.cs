using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Settings popup, with buttons for support and privacy. Also leads to the developer tools.</summary>
public sealed class PopupSettingManager : Component
{
    private const int TapsToEnableCheat = 5;
    private const string MailFormat = "mailto:{0}?subject={1}";
    private const string MailSubject = "Feedback to Vantoria";

    private int clickedButtonEnableCheat;

    public required Label textVersion { get; init; }

    /// <summary>An invisible button that asks for the developer pass phrase after several taps.</summary>
    public required Button buttonEnableCheat { get; init; }

    public required Button buttonContactUs { get; init; }

    /// <summary>Lets the player change the consent to personalised ads.</summary>
    public required Button buttonRevokeConsent { get; init; }

    public required Func<WaitToken> showConsentForm { get; init; }

    /// <summary>Opens a link with the system's default program.</summary>
    public required Action<string> openLink { get; init; }

    protected override void OnWake()
    {
        buttonContactUs.Clicked.Add(ButtonContactUs_OnClick);
        buttonRevokeConsent.Clicked.Add(ButtonRevokeConsent_OnClick);
    }

    protected override void OnStart()
    {
        textVersion.Text = App.Version;
        buttonEnableCheat.Clicked.Add(ButtonEnableCheat_OnClick);
    }

    private void ButtonRevokeConsent_OnClick()
    {
        var loadingPopup = PopupLoading.OpenStatic(TextOf("Loading form..."));
        showConsentForm().OnFinish(_ => loadingPopup?.Close());
    }

    private void ButtonContactUs_OnClick() =>
        openLink(string.Format(MailFormat, SupportSetting.Current.feedbackAddress, MailSubject.Replace(" ", "%20")));

    private static string TextOf(string key) => LocalizationManager.GetText(key, TextGroup.UI) ?? key;

    private void ButtonEnableCheat_OnClick()
    {
        if (++clickedButtonEnableCheat >= TapsToEnableCheat) ViewResources.Instance.OpenViewForce("popup enable cheat");
    }
}

/// <summary>The address for feedback from players. Loaded from "Settings/Support".</summary>
internal sealed class SupportSetting
{
    public required string feedbackAddress;

    public static SupportSetting Current => Resources.Load<SupportSetting>("Settings/Support")
        ?? throw new FileNotFoundException("\"Settings/Support\" is missing: build the assets");
}

/// <summary>The bloom setting, with two toggles of which exactly one is on.</summary>
public sealed class BloomSettingUI : Component
{
    /// <summary>True while code sets the toggles, so that their events are ignored.</summary>
    private bool updatingUI;

    public required Toggle toggleOff { get; init; }
    public required Toggle toggleOn { get; init; }

    public void UpdateUI(bool isBloom)
    {
        updatingUI = true;
        toggleOff.IsOn = !isBloom;
        toggleOn.IsOn = isBloom;
        updatingUI = false;
    }

    public void OnToggleOn_ValueChanged(bool value)
    {
        if (updatingUI) return;
        SettingDI.SetIsBloom(value);
        UpdateUI(value);
        GlobalStream.Setting.onBloomChanged.Emit(value);
    }

    protected override void OnWake() => toggleOn.Changed.Add(OnToggleOn_ValueChanged);

    protected override void OnEnabled() => UpdateUI(SettingDI.IsBloom());
}
