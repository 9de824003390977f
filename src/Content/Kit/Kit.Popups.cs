using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content;

/// <summary>Which canvas lies above which.</summary>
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

// Whole views. A template "View/NAME" that answers one of these can be opened by its name.
public static partial class Kit
{
    private static readonly SoundData Opens = new("UI", "Popup Open");
    private static readonly SoundData Closes = new("UI", "Popup Close");

    /// <summary>
    /// A window over the darkened screen, with a title and a button that closes it. It stays out of sight until its view is opened.
    /// What is added to the answered object, such as the popup's own component, stands beside the view; the parts stand in the window.
    /// The back key taps the close button. A popup without one names another: <see cref="BackTaps"/>.
    /// </summary>
    public static SceneObject Popup(UiText title, float width, float height, params ReadOnlySpan<EngineObject?> parts) =>
        Popup(title, width, height, hasClose: true, parts);

    /// <inheritdoc cref="Popup(UiText, float, float, ReadOnlySpan{EngineObject})"/>
    public static SceneObject Popup(UiText title, float width, float height, bool hasClose, params ReadOnlySpan<EngineObject?> parts)
    {
        var view = PopupView();
        return Popup(view, Window(title, width, height, hasClose ? view.Close : null, parts));
    }

    /// <summary>For a window of another look. Its part "close", if there is one, is what the back key taps.</summary>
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

    /// <summary>A view over the whole screen, which fades in when it is opened.</summary>
    /// <param name="order">Of <see cref="CanvasOrder"/>.</param>
    /// <param name="view">A <see cref="HiddenView"/>.</param>
    public static SceneObject Cover(string name, int order, ViewAnim view, params ReadOnlySpan<EngineObject?> parts) =>
        new SceneObject(name) { new Canvas { Order = order }, new UiGroup { Alpha = 0f }, new FadeProvider(), view }.With(parts);

    /// <summary>Stays out of sight until it is opened.</summary>
    public static ViewAnimTween HiddenView(float openSeconds, float closeSeconds) => new()
    {
        OpenDuration = openSeconds,
        CloseDuration = closeSeconds,
        FirstAction = new() { actionType = FirstAction.ActionType.CloseInstant, fireEvent = false },
    };

    /// <summary>A page of the menu, which fills the room that its tab gives it.</summary>
    /// <param name="view">A <see cref="PageView"/>, for who needs it by itself.</param>
    public static SceneObject Page(string name, ViewAnim view, params ReadOnlySpan<EngineObject?> parts) =>
        new SceneObject(name) { UiRect.Fill(), new UiGroup(), new FadeAndScaleProvider { minScale = 0.97f, maxScale = 1f }, view }.With(parts);

    public static ViewAnimTween PageView() => new() { OpenDuration = 0.2f, CloseDuration = 0.1f };

    /// <summary>Opens and closes as every popup does.</summary>
    public static ViewAnimTween PopupView()
    {
        var view = HiddenView(0.35f, 0.15f);
        view.ViewEvent.OnOpen.Add(_ => Opens.PlayIfNotInFrame());
        view.ViewEvent.OnClose.Add(_ => Closes.PlayIfNotInFrame());
        return view;
    }

    /// <summary>Lets the back key tap this button while the popup is the topmost one.</summary>
    public static SceneObject BackTaps(this SceneObject popup, SceneObject button) =>
        popup.With(new BackableTriggerButtonBack { buttonBack = button.Require<Button>() });

    /// <summary>Lets a button close the view that it lies in, besides all else that it does.</summary>
    public static SceneObject WithCloseAction(this SceneObject button)
    {
        button.Require<Button>().Clicked.Add(() => button.GetInParents<ViewAnim>()?.Close());
        return button;
    }
}
