using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Settings of the developer tools, loaded from "Settings/Cheat".</summary>
internal sealed class CheatSetting
{
    /// <summary>Phrase that enables the developer tools. If it is empty, they cannot be enabled.</summary>
    public string passPhrase = "";

    public static CheatSetting? Current => Resources.Load<CheatSetting>("Settings/Cheat");

    public static bool Matches(string typed) =>
        Current is { passPhrase.Length: > 0 } setting && string.Equals(typed, setting.passPhrase, StringComparison.Ordinal);
}

/// <summary>Popup that enables the developer tools if the player enters the pass phrase.</summary>
public sealed class PopupEnableCheat : Component
{
    public required ViewAnim viewAnim { get; init; }
    public required TextField ipfPassword { get; init; }
    public required Button buttonEnable { get; init; }
    public required Button buttonOpenPopupCheat { get; init; }

    protected override void OnWake()
    {
        buttonEnable.Clicked.Add(ButtonEnableCheat_OnClick);
        buttonOpenPopupCheat.Clicked.Add(ButtonOpenPopupCheat_OnClick);
    }

    protected override void OnEnabled() => buttonOpenPopupCheat.Object.Active = GameConfigLibrary.enableCheat;

    private void ButtonEnableCheat_OnClick()
    {
        if (!CheatSetting.Matches(ipfPassword.Text))
        {
            ToastMultiple.Show("Password error!");
            return;
        }
        ipfPassword.Text = "";
        GameConfigLibrary.enableCheat = true;
        ToastMultiple.Show("Enable cheat success!");
        buttonOpenPopupCheat.Object.Active = true;
        GlobalStream.Cheat.onCheatStateChanged.Emit(true);
    }

    private void ButtonOpenPopupCheat_OnClick()
    {
        ViewResources.Instance.OpenViewForce(PopupCheatManager.ViewName);
        viewAnim.Close();
    }
}

/// <summary>Hides the button for the developer tools while they are disabled.</summary>
public sealed class ButtonOpenPopupCheat : Component
{
    protected override void OnWake() => GlobalStream.Cheat.onCheatStateChanged.SubscribeUntilDestroy(OnCheatStateChanged, this);

    protected override void OnStart() => OnCheatStateChanged(GameConfigLibrary.enableCheat);

    private void OnCheatStateChanged(bool isOn) => Object.Active = isOn;
}
