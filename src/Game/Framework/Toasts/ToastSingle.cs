using Nimbrel.LocalizationSystem;

namespace Nimbrel.ToastSystem;

/// <summary>Shows one toast at a time and queues the others.</summary>
public sealed class ToastSingle : ToastService<ToastSingle, ToastSingle.Message>
{
    private readonly Queue<Message> m_listMessage = new();
    private Message? m_messageShowing;

    public sealed class Message : ToastMessage;

    public required ToastView m_viewAnimMessage { get; init; }

    protected override string ServiceName => "Toast Single";

    public static void Show(Message message) => Instance.ShowOrEnqueue(message);

    public static void Show(string text) => Show(WithText(text));

    public static void Show_L(string keyMessage, TextGroup textGroup) => Show(WithText(Localized(keyMessage, textGroup)));

    protected override void OnSingletonWake() => m_viewAnimMessage.View.ViewEvent.OnClosed.AddListener(_ => ShowNext());

    private void ShowOrEnqueue(Message message)
    {
        if (m_messageShowing is null) ShowNow(message);
        else m_listMessage.Enqueue(message);
    }

    private void ShowNow(Message message)
    {
        m_messageShowing = message;
        m_viewAnimMessage.Fill(message);
        // The close animation contains everything: fade in, wait, fade out. So start it at once; the template's OpenDuration must be 0.
        m_viewAnimMessage.View.Open();
        m_viewAnimMessage.View.CloseInDuration(message.duration);
    }

    private void ShowNext()
    {
        m_messageShowing = null;
        if (m_listMessage.TryDequeue(out var next)) ShowNow(next);
    }
}
