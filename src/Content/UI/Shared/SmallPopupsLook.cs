/*
 * Declares three templates whose lambdas build a popup's objects and hand its logic component the
 * parts that it drives. The question popup takes its ViewAnim and Canvas from the finished window,
 * while the loading popup creates its view first and shares that one instance with the cover and
 * the component.
 */
using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.UI;

/// <summary>Small popups that every screen can open.</summary>
public static class SmallPopupsLook
{
    [Template("View/popup ask get more")]
    public static readonly Template<PopupAskGetMore> AskGetMore = new(() =>
    {
        var content = Kit.Text("not enough coin, get more", 36f, UiRect.Fill(50f, 160f, 50f, 100f));
        var no = Kit.Button("khong", tone: Tone.Blue, at: UiRect.At(Align.BottomLeft, 46f, 40f, 220f, 96f));
        var more = Kit.Button("get more", at: UiRect.At(Align.BottomRight, -46f, 40f, 244f, 96f));
        var window = Kit.Popup("Notice", 580f, 430f, content, no, more);
        // Replaces the window's canvas order with the one that the loading popup also uses.
        window.Require<Canvas>().Order = CanvasOrder.Question;
        // Only the refusal is listed as a close button. The other button is passed separately, so
        // PopupAskGetMore decides what a click on it does.
        return window.With(new PopupAskGetMore
        {
            viewAnim = window.Require<ViewAnim>(),
            textContent = content.Require<TextLabelLocalization>(),
            buttonGetMore = more.Require<Button>(),
            listButtonClose = [no.Require<Button>()],
        });
    });

    [Template("View/popup overlay all")]
    public static readonly Template<PopupOverlayAll> Overlay = new(() => new SceneObject("overlay")
    {
        new Canvas { Order = CanvasOrder.Loading },
        new PopupOverlayAll(),
        new RegisterViewQueue(),
        new ViewAnimInstant { FirstAction = new() { actionType = FirstAction.ActionType.CloseInstant, fireEvent = false } },
        new SceneObject("shade") { UiRect.Fill(-20f), new Image { Color = Color.White.WithAlpha(0f) } },
    });

    [Template("View/popup loading")]
    public static readonly Template<PopupLoading> Loading = new(() =>
    {
        // The box is 110 high and centred 110 below the middle, so it covers 55 to 165 below it.
        // The spinner reaches down to 60, which leaves the text just beneath it.
        var message = Kit.Text("", 36f, UiRect.Center(560f, 110f, 0f, -110f));
        var spinner = Kit.Picture("ui/spinner", UiRect.Center(120f, 120f));
        var view = Kit.HiddenView(0.2f, 0.2f);
        return Kit.Cover("wait", CanvasOrder.Question, view,
            new PopupLoading { viewAnim = view, textMessage = message.Require<Label>(), loadingIcon = spinner.Transform },
            new SceneObject("shade") { UiRect.Fill(-20f), new Image { Color = Color.Hex("#05081eb0") } },
            spinner, message);
    });
}
