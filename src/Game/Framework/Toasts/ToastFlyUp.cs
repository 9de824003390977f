using Nimbrel.LocalizationSystem;

namespace Nimbrel.ToastSystem;

/// <summary>Shows toasts that rise from a given position and disappear.</summary>
public sealed class ToastFlyUp : ToastService<ToastFlyUp, ToastFlyUp.Message>
{
    private int shownCount;

    public sealed class Message : ToastMessage
    {
        /// <summary>World position at which the toast appears.</summary>
        public Vector2 position;
    }

    public required Template<ToastView> m_messageModel { get; init; }

    /// <summary>Canvas of the toasts. Active only while there are any.</summary>
    public required Canvas m_canvas { get; init; }

    public required SceneObject m_container { get; init; }

    public float m_flyDistance { get; init; } = 50f;

    protected override string ServiceName => "Toast FlyUp";

    /// <summary>Returns a toast that appears at a UI element, even on another canvas.</summary>
    public static Message CreateMessage(UiRect target, bool showBG)
    {
        var message = CreateMessage(showBG);
        message.position = CanvasExtension.TransformWorldPoint(Instance.m_canvas.Object.Rect!, target);
        return message;
    }

    public static void Show(Message message) => Instance.Fly(message);

    public static void Show(string? text, UiRect target)
    {
        var message = CreateMessage(target, showBG: true);
        message.message = text ?? "";
        Show(message);
    }

    public static void Show_L(string keyMessage, UiRect target, TextGroup textGroup) => Show(Localized(keyMessage, textGroup), target);

    private void Fly(Message message)
    {
        m_canvas.Object.Active = true;
        var toast = m_messageModel.Create(message.position, parent: m_container);
        toast.Fill(message);
        shownCount++;
        toast.View.ViewEvent.OnClosed.AddListener(_ => Remove(toast));
        // The close animation contains everything: fade in, wait, fade out. So start it at once; the template's OpenDuration must be 0.
        toast.View.Open();
        toast.View.CloseInDuration(message.duration);
        var rect = toast.Object.Rect!;
        rect.DoAnchorMoveY(rect.AnchoredPosition.Y + m_flyDistance, message.duration + toast.View.CloseDuration).SetEase(Ease.Linear).SetUnscaled();
    }

    private void Remove(ToastView toast)
    {
        toast.Object.Destroy();
        if (--shownCount == 0) m_canvas.Object.Active = false;
    }
}
