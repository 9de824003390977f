using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content;

/// <summary>Drawing order of the canvases. Higher values are drawn in front.</summary>
public static class CanvasOrder
{
    public const int Screen = 0;
    public const int Banner = 50;
    public const int Popup = 100;
    public const int Question = 200;
    public const int Tutorial = 250;
    public const int Loading = 300;
    public const int AdsOverlay = 340;
    public const int Ads = 350;
    public const int Toast = 400;
}

// Complete views. A view whose template is registered as "View/NAME" can be opened by that name.
public static partial class Kit
{
    private static readonly SoundData OpenSound = new("UI", "Popup Open");
    private static readonly SoundData CloseSound = new("UI", "Popup Close");

    /// <summary>Returns a popup with a title and a close button. It is hidden until its view is opened.</summary>
    public static SceneObject Popup(UiText title, float width, float height, params ReadOnlySpan<EngineObject?> parts) =>
        Popup(title, width, height, hasClose: true, parts);

    /// <inheritdoc cref="Popup(UiText, float, float, ReadOnlySpan{EngineObject})"/>
    /// <param name="hasClose">Whether the popup has a close button. If not, use <see cref="BackTaps"/> to choose the back key's button.</param>
    public static SceneObject Popup(UiText title, float width, float height, bool hasClose, params ReadOnlySpan<EngineObject?> parts)
    {
        var view = PopupView();
        return Popup(view, Window(title, width, height, hasClose ? view.Close : null, parts));
    }

    /// <summary>Returns a popup with a custom window. The back key presses the window's child "close", if there is one.</summary>
    public static SceneObject Popup(ViewAnim view, SceneObject window)
    {
        var popup = new SceneObject("popup")
        {
            new Canvas { Order = CanvasOrder.Popup },
            new UiGroup { Alpha = 0f },
            new FadeAndScaleProvider(),
            view,
            new RegisterViewQueue(),
            new SceneObject("shade") { UiRect.Fill(), new Image { Color = new Color(0.02f, 0.03f, 0.12f, 0.68f) } },
            window.Named("content"),
        };
        return window.Find("close") is { } close ? popup.BackTaps(close) : popup;
    }

    /// <summary>Returns a full-screen view that fades in when it is opened.</summary>
    /// <param name="order">A value of <see cref="CanvasOrder"/>.</param>
    /// <param name="view">Created with <see cref="HiddenView"/>.</param>
    public static SceneObject Cover(string name, int order, ViewAnim view, params ReadOnlySpan<EngineObject?> parts) =>
        new SceneObject(name) { new Canvas { Order = order }, new UiGroup { Alpha = 0f }, new FadeProvider(), view }.With(parts);

    /// <summary>Returns a view that is hidden until it is opened.</summary>
    public static ViewAnimTween HiddenView(float openSeconds, float closeSeconds) => new()
    {
        OpenDuration = openSeconds,
        CloseDuration = closeSeconds,
        FirstAction = new() { actionType = FirstAction.ActionType.CloseInstant, fireEvent = false },
    };

    /// <summary>Returns a menu page that fills the area of its tab.</summary>
    /// <param name="view">Created with <see cref="PageView"/>.</param>
    public static SceneObject Page(string name, ViewAnim view, params ReadOnlySpan<EngineObject?> parts) =>
        new SceneObject(name) { UiRect.Fill(), new UiGroup(), new FadeAndScaleProvider { minScale = 0.97f, maxScale = 1f }, view }.With(parts);

    public static ViewAnimTween PageView() => new() { OpenDuration = 0.2f, CloseDuration = 0.1f };

    /// <summary>Returns a view with the animation and the sounds that all popups share.</summary>
    public static ViewAnimTween PopupView()
    {
        var view = HiddenView(0.35f, 0.15f);
        view.ViewEvent.OnOpen.Add(_ => OpenSound.PlayIfNotInFrame());
        view.ViewEvent.OnClose.Add(_ => CloseSound.PlayIfNotInFrame());
        return view;
    }

    /// <summary>Makes the back key trigger the given button while the popup is topmost.</summary>
    public static SceneObject BackTaps(this SceneObject popup, SceneObject button) =>
        popup.With(new BackableTriggerButtonBack { buttonBack = button.Require<Button>() });

    /// <summary>Makes a button also close the view that contains it.</summary>
    public static SceneObject WithCloseAction(this SceneObject button)
    {
        button.Require<Button>().Clicked.Add(() => button.GetInParents<ViewAnim>()?.Close());
        return button;
    }
}
