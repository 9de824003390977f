using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Nimbrel.ToastSystem;

/// <summary>For a view that shows what must be seen at the usual place of messages: where they stand while it is open.</summary>
public sealed class ToastPlace : Component
{
    /// <summary>The upper edge of the newest, above the lower edge of the screen.</summary>
    public required float Height { get; init; }
}

/// <summary>Lets messages pile up: the newest stands at a fixed place, and the earlier ones move up above it.</summary>
public sealed class ToastMultiple : ToastService<ToastMultiple, ToastMultiple.Message>
{
    private const float Gap = 20f;
    private const float SlideSeconds = 0.3f;

    // Oldest first.
    private readonly List<UiRect> m_listViewMessageShowing = [];

    public sealed class Message : ToastMessage;

    public required Template<ToastView> m_messageModel { get; init; }

    /// <summary>On while it holds messages.</summary>
    public required Canvas m_canvas { get; init; }

    public required SceneObject m_container { get; init; }

    protected override string Kind => "Toast Multiple";

    public static void Show(Message message) => Instance.Pile(message);

    public static void Show(string text) => Show(WithText(text));

    public static void Show_L(string keyMessage, TextGroup textGroup) => Show(WithText(Localized(keyMessage, textGroup)));

    /// <summary>Shows a text of the interface with its {0}, {1} and so on filled in; a missing text shows its key.</summary>
    public static void Show_L_UI(string keyMessage, params object?[] args) =>
        Show(WithText(StringFormat.FormatOrKeep(Localized(keyMessage, TextGroup.UI) ?? keyMessage, args)));

    /// <summary>What they were about is out of sight.</summary>
    public static void CloseAll()
    {
        foreach (var toast in InstanceOrNull?.m_listViewMessageShowing.ToArray() ?? []) toast.Object.Require<ToastView>().View.Close();
    }

    private void Pile(Message message)
    {
        // Whoever taps on in vain reads the same words anew, and builds no tower of them.
        foreach (var same in m_listViewMessageShowing.ConvertAll(shown => shown.Object.Require<ToastView>()))
            if (same.m_textMessage.Text == message.message) same.View.CloseInstant();
        m_canvas.Object.Active = true;
        var toast = m_messageModel.Create(parent: m_container);
        toast.Fill(message);
        var rect = toast.Object.Rect!;
        if (Scenes.Find<ToastPlace>() is { } place)
        {
            rect.Anchor = new Vector2(0.5f, 0f);
            rect.AnchoredPosition = new Vector2(0f, place.Height);
        }
        toast.View.ViewEvent.OnClosed.AddListener(_ => Remove(rect));
        toast.View.Open();
        toast.View.CloseDelay(message.duration);

        // The heights of what came in this frame are not known before.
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
