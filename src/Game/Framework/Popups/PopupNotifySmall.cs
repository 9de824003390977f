using Nimbrel.LocalizationSystem;

namespace Nimbrel.PopupNotify;

/// <summary>A popup with a title and a message.</summary>
public sealed class PopupNotifySmall : Singleton<PopupNotifySmall>
{
    /// <summary>The instance shared by the whole game, created on first use.</summary>
    public static PopupNotifySmall Default =>
        InstanceOrNull ?? SetInstance(Templates.Require("Nimbrel/PopupNotifySmall").CreateObject().Require<PopupNotifySmall>());

    public ViewAnim ViewAnim => field ??= Object.Require<ViewAnim>();

    public required Label textTitle { get; init; }
    public required Label textContent { get; init; }

    /// <summary>Default title, used as text by Show and as a localisation key by Show_L.</summary>
    public string defaultTitle { get; init; } = "Notify";

    public void Show(string? content) => Show(defaultTitle, content);

    public void Show(string? title, string? content)
    {
        textTitle.Text = title ?? "";
        textContent.Text = content ?? "";
        ViewAnim.Open();
    }

    public void Show_L(string keyTitle, string keyContent, TextGroup textGroup) => Show_L(keyTitle, keyContent, textGroup, textGroup);

    public void Show_L(string keyContent, TextGroup textGroup) => Show_L(defaultTitle, keyContent, textGroup, textGroup);

    public void Show_L(string keyTitle, string keyContent, TextGroup textGroupTitle, TextGroup textGroupContent) =>
        Show(LocalizationManager.GetText(keyTitle, textGroupTitle), LocalizationManager.GetText(keyContent, textGroupContent));

    public void Show_L(string keyContent, TextGroup textGroupTitle, TextGroup textGroupContent) =>
        Show_L(defaultTitle, keyContent, textGroupTitle, textGroupContent);

    public void Close() => ViewAnim.Close();

    protected override bool IsSingleton => false;
}
