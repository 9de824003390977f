using Nimbrel.LocalizationSystem;

namespace Nimbrel.ToastSystem;

/// <summary>Shows a message at any place of the screen, from where it rises and goes. Its view must open in no time at all.</summary>
public sealed class ToastFlyUp : ToastService<ToastFlyUp, ToastFlyUp.Message>
{
    private int showing;

    public sealed class Message : ToastMessage
    {
        /// <summary>In the world of the toasts' canvas.</summary>
        public Vector2 position;
    }

    public required Template<ToastView> m_messageModel { get; init; }

    /// <summary>On while it holds messages.</summary>
    public required Canvas m_canvas { get; init; }

    public required SceneObject m_container { get; init; }

    public float m_flyDistance { get; init; } = 50f;

    protected override string Kind => "Toast FlyUp";

    /// <summary>A message that appears where an element is, on whatever canvas that lies.</summary>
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
        showing++;
        toast.View.ViewEvent.OnClosed.AddListener(_ => Remove(toast));
        toast.View.Open();
        toast.View.CloseInDuration(message.duration);
        var rect = toast.Object.Rect!;
        rect.DoAnchorMoveY(rect.AnchoredPosition.Y + m_flyDistance, message.duration + toast.View.CloseDuration).SetEase(Ease.Linear).SetUnscaled();
    }

    private void Remove(ToastView toast)
    {
        toast.Object.Destroy();
        if (--showing == 0) m_canvas.Object.Active = false;
    }
}
