using Nimbrel.ToastSystem;
using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content;

/// <summary>Toasts: short messages in front of everything else.</summary>
public static class Toasts
{
    private static readonly SoundData OpenSound = new("UI", "Toast");

    /// <summary>A toast in a stack. <see cref="ToastMultiple"/> places toasts by their upper edge, so the pivot is there.</summary>
    private static readonly Template<ToastView> Stacked = new(() => Message(
        new UiRect { Pivot = new(0.5f, 1f), AnchoredPosition = new(0f, 240f) },
        new ViewAnimTween { OpenDuration = 0.3f, CloseDuration = 0.25f }, new FadeAndScaleProvider()));

    private static readonly Template<ToastView> Flying = new(() => Message(new UiRect(),
        new ViewAnimTween { OpenDuration = 0f, CloseDuration = 0.2f }, new ToastAnimProvider()));

    [Template("Nimbrel/ToastSingle")]
    public static readonly Template<ToastSingle> Single = new(() =>
    {
        var message = Message(UiRect.Center(y: 300f), new ViewAnimTween
        {
            OpenDuration = 0f,
            FirstAction = new() { actionType = FirstAction.ActionType.CloseInstant, fireEvent = false },
        }, new ToastAnimProvider());
        return new SceneObject("toast single")
        {
            new Canvas { Order = CanvasOrder.Toast },
            new ToastSingle { m_viewAnimMessage = message.Require<ToastView>() },
            message,
        };
    });

    [Template("Nimbrel/ToastMultiple")]
    public static readonly Template<ToastMultiple> Multiple = new(() =>
    {
        var canvas = new Canvas { Order = CanvasOrder.Toast };
        var screen = new SceneObject("screen") { canvas };
        return new SceneObject("toast multiple") { new ToastMultiple { m_messageModel = Stacked, m_canvas = canvas, m_container = screen }, screen };
    });

    [Template("Nimbrel/ToastFlyUp")]
    public static readonly Template<ToastFlyUp> FlyUp = new(() =>
    {
        var canvas = new Canvas { Order = CanvasOrder.Toast };
        var screen = new SceneObject("screen") { canvas };
        return new SceneObject("toast fly up") { new ToastFlyUp { m_messageModel = Flying, m_canvas = canvas, m_container = screen }, screen };
    });

    /// <summary>Returns a toast that is as wide as its text and ignores touches.</summary>
    private static SceneObject Message(UiRect at, ViewAnimTween view, TweenAnimProvider animation)
    {
        var (plate, words) = (new Image { Sprite = Art.Sprite("ui/toast"), BlocksTouches = false }, Kit.Text("", 32f));
        words.Add(new LayoutItem { MaxWidth = 560f });
        view.ViewEvent.OnOpen.Add(_ => OpenSound.PlayIfNotInFrame());
        return new SceneObject("toast")
        {
            at, plate, new HorizontalLayout { Padding = new Padding(44f, 22f) },
            new UiGroup { Alpha = 0f, BlocksTouches = false }, animation, view,
            new ToastView { m_textMessage = words.Require<Label>(), m_background = plate },
            words,
        };
    }
}
