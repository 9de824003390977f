using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Nimbrel.ToastSystem;

/// <summary>Stacks toasts: the newest appears at a fixed position, and the older ones move up.</summary>
public sealed class ToastMultiple : ToastService<ToastMultiple, ToastMultiple.Message>
{
    private const float Gap = 20f;
    private const float SlideSeconds = 0.3f;

    // The visible toasts, oldest first.
    private readonly List<UiRect> m_listViewMessageShowing = [];

    public sealed class Message : ToastMessage;

    public required Template<ToastView> m_messageModel { get; init; }

    /// <summary>Canvas of the toasts. Active only while there are any.</summary>
    public required Canvas m_canvas { get; init; }

    public required SceneObject m_container { get; init; }

    protected override string ServiceName => "Toast Multiple";

    public static void Show(Message message) => Instance.ShowOnTop(message);

    public static void Show(string text) => Show(WithText(text));

    public static void Show_L(string keyMessage, TextGroup textGroup) => Show(WithText(Localized(keyMessage, textGroup)));

    /// <summary>Shows a localised UI text with arguments. If the text is missing, shows its key.</summary>
    public static void Show_L_UI(string keyMessage, params object?[] args) =>
        Show(WithText(StringFormat.FormatOrKeep(Localized(keyMessage, TextGroup.UI) ?? keyMessage, args)));

    private void ShowOnTop(Message message)
    {
        m_canvas.Object.Active = true;
        var toast = m_messageModel.Create(parent: m_container);
        toast.Fill(message);
        var rect = toast.Object.Rect!;
        toast.View.ViewEvent.OnClosed.AddListener(_ => Remove(rect));
        toast.View.Open();
        toast.View.CloseDelay(message.duration);

        // The height of the new toast is unknown until its layout is calculated.
        rect.LayoutNow();
        var target = rect.AnchoredPosition.Y;
        for (var i = m_listViewMessageShowing.Count - 1; i >= 0; i--)
        {
            var older = m_listViewMessageShowing[i];
            target += older.Height + Gap;
            Tweens.Kill(older);
            older.DoAnchorMoveY(target, SlideSeconds).SetUnscaled();
        }
        m_listViewMessageShowing.Add(rect);
    }

    private void Remove(UiRect toast)
    {
        m_listViewMessageShowing.Remove(toast);
        toast.Object.Destroy();
        if (m_listViewMessageShowing.Count == 0) m_canvas.Object.Active = false;
    }
}
