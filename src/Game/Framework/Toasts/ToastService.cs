using Nimbrel.LocalizationSystem;

namespace Nimbrel.ToastSystem;

/// <summary>Text, duration and colours of a toast.</summary>
public class ToastMessage
{
    public string message = "";

    /// <summary>Seconds for which the toast is shown.</summary>
    public float duration;

    public Color textColor;
    public Color backgroundColor;
}

/// <summary>The view of one toast: its text and background.</summary>
public sealed class ToastView : Component
{
    public required Label m_textMessage { get; init; }
    public required Image m_background { get; init; }

    public ViewAnim View => field ??= Object.Require<ViewAnim>();

    public void Fill(ToastMessage message)
    {
        m_textMessage.Text = message.message;
        m_textMessage.Color = message.textColor;
        m_background.Color = message.backgroundColor;
    }
}

/// <summary>Base class of the toast services. Each service has one instance, created on first use.</summary>
public abstract class ToastService<TService, TMessage> : Singleton<TService>
    where TService : ToastService<TService, TMessage>
    where TMessage : ToastMessage, new()
{
    public static TService Instance =>
        InstanceOrNull ?? SetInstance(Templates.Require($"Nimbrel/{typeof(TService).Name}").CreateObject().Require<TService>());

    public float m_defaultDuration { get; init; } = 2f;
    public Color m_defaultTextColor { get; init; } = Color.White;
    public Color m_defaultBGColor { get; init; } = Color.White;

    /// <summary>Name of the service in the log.</summary>
    protected abstract string ServiceName { get; }

    /// <summary>Returns an empty toast with the service's default duration and colours.</summary>
    public static TMessage CreateMessage(bool showBG) => new()
    {
        duration = Instance.m_defaultDuration,
        textColor = Instance.m_defaultTextColor,
        backgroundColor = showBG ? Instance.m_defaultBGColor : default,
    };

    protected sealed override string DuplicateMessage => $"<color=red>Chỉ được có 1 {ServiceName} Instance tồn tại ---> Xóa</color>";

    private protected static TMessage WithText(string? text)
    {
        var message = CreateMessage(showBG: true);
        message.message = text ?? "";
        return message;
    }

    private protected static string? Localized(string keyMessage, TextGroup textGroup) => LocalizationManager.GetText(keyMessage, textGroup);
}
