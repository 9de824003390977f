using Nimbrel.LocalizationSystem;

namespace Nimbrel.ToastSystem;

/// <summary>What a toast says and for how long.</summary>
public class ToastMessage
{
    public string message = "";

    /// <summary>Seconds.</summary>
    public float duration;

    public Color textColor;
    public Color backgroundColor;
}

/// <summary>The view of one message: its words and what lies behind them.</summary>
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

/// <summary>
/// What the toast services have in common: there is one of each, made from the template "Nimbrel/" and its class's name when it is
/// first asked for, and it lives as long as the game.
/// </summary>
public abstract class ToastService<TService, TMessage> : Singleton<TService>
    where TService : ToastService<TService, TMessage>
    where TMessage : ToastMessage, new()
{
    public static TService Instance => InstanceOrNull ?? SetInstance(Templates.Require($"Nimbrel/{typeof(TService).Name}").CreateObject().Require<TService>());

    public float m_defaultDuration { get; init; } = 2f;
    public Color m_defaultTextColor { get; init; } = Color.White;
    public Color m_defaultBGColor { get; init; } = Color.White;

    /// <summary>How the log calls the service.</summary>
    protected abstract string Kind { get; }

    /// <summary>A message with the service's own duration and colours, to be filled in.</summary>
    public static TMessage CreateMessage(bool showBG) => new()
    {
        duration = Instance.m_defaultDuration,
        textColor = Instance.m_defaultTextColor,
        backgroundColor = showBG ? Instance.m_defaultBGColor : default,
    };

    protected sealed override string DuplicateMessage => $"<color=red>Chỉ được có 1 {Kind} Instance tồn tại ---> Xóa</color>";

    private protected static TMessage WithText(string? text)
    {
        var message = CreateMessage(showBG: true);
        message.message = text ?? "";
        return message;
    }

    private protected static string? Localized(string keyMessage, TextGroup textGroup) => LocalizationManager.GetText(keyMessage, textGroup);
}
