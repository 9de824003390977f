using Nimbrel.LocalizationSystem;

namespace Nimbrel.PopupNotify;

/// <summary>A popup with a question and two buttons. A new message replaces the current one.</summary>
public class PopupYesNo : Singleton<PopupYesNo>
{
    private Message? m_messageShowing;

    /// <summary>A label, and the text and colour that it shows if a message sets none.</summary>
    public sealed record ElementTextUI(Label m_textUI, string m_textDefault)
    {
        /// <summary>True if the default text is a localisation key.</summary>
        public bool m_isKeyLanguage { get; init; }

        public TextGroup m_textGroupDefault { get; init; }
        public Color m_colorDefault { get; init; } = Color.White;
    }

    public record struct ElementText(string text, Color color);

    public sealed class Message
    {
        public ElementText textTitle, textContent, textNo, textYes;
        public Action? actionYes, actionNo;
    }

    /// <summary>The instance shared by the whole game, created on first use.</summary>
    public static PopupYesNo Default => InstanceOrNull ?? SetInstance(Templates.Require("Nimbrel/PopupYesNo").CreateObject().Require<PopupYesNo>());

    /// <summary>True to use this instance as <see cref="Default"/>. The default instance is kept across scene changes.</summary>
    public bool m_isDefault { get; init; }

    public ViewAnim ViewAnimAttached => field ??= Object.Require<ViewAnim>();

    public required ElementTextUI m_textTitle { get; init; }
    public required ElementTextUI m_textContent { get; init; }
    public required ElementTextUI m_textNo { get; init; }
    public required ElementTextUI m_textYes { get; init; }

    /// <summary>Returns a message with the default texts and no actions.</summary>
    public Message CreateMessage() => new()
    {
        textTitle = CreateElementText(m_textTitle),
        textContent = CreateElementText(m_textContent),
        textNo = CreateElementText(m_textNo),
        textYes = CreateElementText(m_textYes),
    };

    public virtual void ButtonYes_OnClick() => CloseAndInvoke(static message => message.actionYes);

    public virtual void ButtonNo_OnClick() => CloseAndInvoke(static message => message.actionNo);

    public virtual void PrepareTextUI(ElementTextUI elementTextUI, ElementText elementText)
    {
        elementTextUI.m_textUI.Text = elementText.text;
        elementTextUI.m_textUI.Color = elementText.color;
    }

    public virtual void Show(Message message)
    {
        m_messageShowing = message;
        PrepareTextUI(m_textTitle, message.textTitle);
        PrepareTextUI(m_textContent, message.textContent);
        PrepareTextUI(m_textNo, message.textNo);
        PrepareTextUI(m_textYes, message.textYes);
        ViewAnimAttached.Open();
    }

    public virtual void Show(string? content, Action? actionYes, Action? actionNo) => Show(null, content, actionYes, actionNo, hasTitle: false);

    public virtual void Show(string? title, string? content, Action? actionYes, Action? actionNo) =>
        Show(title, content, actionYes, actionNo, hasTitle: true);

    public virtual void Show_L(string keyContent, Action? actionYes, TextGroup textGroup, Action? actionNo) =>
        Show(LocalizationManager.GetText(keyContent, textGroup), actionYes, actionNo);

    public virtual void Show_L(string keyTitle, string keyContent, Action? actionYes, TextGroup textGroup, Action? actionNo) =>
        Show(LocalizationManager.GetText(keyTitle, textGroup), LocalizationManager.GetText(keyContent, textGroup), actionYes, actionNo);

    /// <summary>Closes the popup without calling the action of either button.</summary>
    public virtual void Close()
    {
        ViewAnimAttached.Close();
        m_messageShowing = null;
    }

    protected override bool IsSingleton => m_isDefault;

    protected override string DuplicateMessage => "<color=red>Chỉ được có 1 PopupYesNo Default tồn tại ---> Xóa</color>";

    private void Show(string? title, string? content, Action? actionYes, Action? actionNo, bool hasTitle)
    {
        var message = CreateMessage();
        if (hasTitle) message.textTitle.text = title ?? "";
        message.textContent.text = content ?? "";
        (message.actionYes, message.actionNo) = (actionYes, actionNo);
        Show(message);
    }

    private void CloseAndInvoke(Func<Message, Action?> getAction)
    {
        ViewAnimAttached.Close();
        // Clear the message before calling the action, because the action may show the next message.
        var message = m_messageShowing;
        m_messageShowing = null;
        if (message is not null) getAction(message)?.Invoke();
    }

    private static ElementText CreateElementText(ElementTextUI element) => new(
        element.m_isKeyLanguage ? LocalizationManager.GetText(element.m_textDefault, element.m_textGroupDefault) ?? "" : element.m_textDefault,
        element.m_colorDefault);
}
