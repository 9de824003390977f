using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;
using Nimbrel.ToastSystem;

namespace Vantoria.Gallery;

/// <summary>Gallery page with popups, dialogs and toasts to open and close in any order.</summary>
public static class ViewsPage
{
    [Template("View/gallery popup")]
    public static readonly Template<ViewAnim> Reward = new(() => Kit.Popup($"Daily reward", 580f, 600f,
        Kit.Picture("item/chest_3", UiRect.Center(230f, 230f, y: 30f)),
        Kit.Text($"<sprite=item/gem> 250", 46f, UiRect.At(Align.Bottom, 0f, 160f)),
        Kit.Button($"Collect", () => ToastMultiple.Show("<sprite=item/gem> 250 gems received"), Tone.Green,
            UiRect.At(Align.Bottom, 0f, 44f, 300f, 96f)).WithCloseAction()));

    [Scene("Gallery/views"), Tile("item/mission", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Open, close and answer as fast as you can. The Escape key closes the topmost window, or asks whether you want to leave.",
                TakesBackKey = true,
                Steps =
                [
                    new("open and close a popup", OpenAndClose),
                    new("ask one question after the other", AskTwice),
                    new("pile up toasts", PileUp),
                    new("click at high speed", ClickFast),
                ],
            },
            new QuitQuestion(),
        },
        Shelf.Of("space_blue",
            Shelf.Section("Popups",
                Wide("Open a popup", () => ViewResources.Instance.OpenViewForce("gallery popup"), Tone.Amber, "item/gift"),
                Wide("Ask to leave", QuitQuestion.Ask, Tone.Violet, "icon/question"),
                Wide("Show a notice", () => PopupNotifySmall.Default.Show("Your ships have come home safely."), Tone.Blue, "icon/info")),
            Shelf.Section("Toasts",
                Wide("Pile up", PileOne, Tone.Blue, "icon/plus"),
                Wide("One after the other", QueueOne, Tone.Blue, "item/clock"),
                Flying()),
            Shelf.Section("Time",
                Wide("Pause or resume the game", () => Time.Scale = Time.Scale > 0f ? 0f : 1f, Tone.Grey, "icon/pause"))),
    ]);

    private static int count;

    private static readonly string[] Words =
        ["Not enough gems", "<sprite=item/coin> 500 coins received", "Your ship is at its best. There is nothing left to improve for now.", "Saved"];

    private static SceneObject Wide(string text, Action clicked, Tone tone, string icon) =>
        Kit.Button($"{text}", clicked, tone, UiRect.Center(500f, 92f), icon);

    private static SceneObject Flying()
    {
        SceneObject? button = null;
        return button = Wide("Fly up from here", () => ToastFlyUp.Show("+1", button!.Rect!), Tone.Blue, "icon/arrow_up");
    }

    private static void PileOne() => ToastMultiple.Show(Words[count++ % Words.Length]);

    private static void QueueOne() => ToastSingle.Show(Words[count++ % Words.Length]);

    /// <summary>Shows the main menu's quit popup. Confirming it opens the list of gallery pages instead of quitting.</summary>
    private sealed class QuitQuestion : Component
    {
        public static void Ask() =>
            PopupYesNo.Default.Show_L("ban co muon thoat khong", () => Scenes.Load(GalleryList.SceneName), TextGroup.UI, null);

        protected override void OnWake() => LocalizationManager.SetLanguage("en");

        protected override void OnUpdate()
        {
            if (Input.IsKeyDown(Input.BackKey) && BackManager.Topmost is null) Ask();
        }
    }

    private static IEnumerator OpenAndClose()
    {
        ViewResources.Instance.OpenViewForce("Gallery popup");
        var view = ViewResources.Instance.GetView("gallery popup")!;
        Expect.That(!ViewQueue.IsQueueEmpty("default"), "the popup to be in the view queue");
        yield return view.WaitOpened();
        yield return new WaitRealSeconds(0.5f);
        view.Close();
        yield return view.WaitClosed();
        Expect.That(ViewQueue.IsQueueEmpty("default") && !view.Object.Active, "the popup to be closed");
    }

    private static IEnumerator AskTwice()
    {
        var question = PopupYesNo.Default;
        var answer = "";
        question.Show("Are you sure?", () => question.Show("Quite sure?", () => answer = "yes", null), null);
        yield return new WaitRealSeconds(0.6f);
        question.ButtonYes_OnClick();
        yield return new WaitRealSeconds(0.6f);
        Expect.That(question.ViewAnimAttached.IsOpened, "the second question to be open");
        question.ButtonYes_OnClick();
        yield return question.ViewAnimAttached.WaitClosed();
        Expect.Equal("yes", answer, "the answer");
    }

    private static IEnumerator PileUp()
    {
        for (var i = 0; i < 4; i++)
        {
            PileOne();
            yield return new WaitRealSeconds(0.25f);
        }
    }

    private static IEnumerator ClickFast()
    {
        var view = ViewResources.Instance.GetViewForce("gallery popup")!;
        for (var i = 0; i < 100; i++)
        {
            view.Open();
            view.Close();
            view.Open();
            if (i % 3 == 0) yield return null;
            view.Close();
        }
        yield return view.WaitClosed();
        Expect.That(ViewQueue.IsQueueEmpty("default") && !view.Object.Active, "the popup to be closed");
    }
}
