/*
 * Builds a gallery scene whose buttons each start a tutorial highlight on themselves when clicked,
 * and supplies three steps that drive and check this and two consent dialogs. The steps work on
 * shared objects such as TutorialHighlighter.Instance and the stored consent status, so they bring
 * that state to a known start or clear it when done. They run as coroutines that wait in real
 * seconds between opening something and pressing its button. HighlightCleanup ends a running
 * highlight when the page goes away.
 */
using System.Collections;
using GrdpSystem;
using Nimbrel.PopupNotify;
using Nimbrel.TutorialSystem;

namespace Vantoria.Gallery;

/// <summary>Gallery page with highlighted tutorial steps and consent dialogs.</summary>
public static class LessonsPage
{
    [Scene("Gallery/lessons"), Tile("icon/question", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var buttons = new[] { ("Shop", "item/shop"), ("Ships", "item/ships"), ("Map", "item/map"), ("Gift", "item/gift") }
            .Select(x => Kit.Button($"{x.Item1}", tone: Tone.Blue, at: UiRect.Center(280f, 110f), icon: x.Item2)).ToArray();
        return
        [
            new SceneObject("page")
            {
                new TrialPlayer(), new HighlightCleanup(), new TestAppTrackingTransparency(),
                new GalleryPage
                {
                    About = "Tap a button to highlight it. The highlight ends when you tap the button again or press Escape.",
                    Steps = [new("highlight a button and tap it", () => TapLit(buttons[1].Require<Button>())), new("ask about ads", AskAboutAds),
                        new("accept the terms", AcceptTerms)],
                },
            },
            Shelf.Of("space_indigo", Shelf.Section("Buttons", Shelf.Grid(2, 120f, [.. buttons.Select(HighlightOnClick)])),
                Shelf.Section("Further down", Kit.Group("room", UiRect.Center(10f, 900f)),
                    HighlightOnClick(Kit.Button($"Last", tone: Tone.Amber, at: UiRect.Center(280f, 110f))))),
        ];
    });

    /// <summary>
    /// Hands back the object it was given, so the call can wrap a button in the middle of the
    /// scene's layout.
    /// </summary>
    private static SceneObject HighlightOnClick(SceneObject x)
    {
        var button = x.Require<Button>();
        button.Clicked.Add(() =>
        {
            // A click on the lit button is expected to reach this handler too, so the test keeps a
            // highlight that is still running from being started again.
            if (TutorialHighlighter.Instance.IsFree)
                TutorialHighlighter.Instance.HighlightButton(button, endHighlightOnClick: true, "lesson upgrade");
        });
        return x;
    }

    private static IEnumerator TapLit(Button button)
    {
        // Ends a highlight that an earlier tap may have left running, so that the step starts with
        // the highlighter free.
        TutorialHighlighter.Instance.Back();
        var taps = 0;
        // Counts clicks on the original button, while the click below goes to the object that
        // HighlightButton returns. A count of 1 shows that the click was passed on exactly once.
        button.Clicked.AddListener(() => taps++);
        var lit = TutorialHighlighter.Instance.HighlightButton(button, endHighlightOnClick: true, "lesson upgrade");
        yield return new WaitRealSeconds(1.2f);
        // If no highlight was started, lit is null, nothing is clicked and the count stays 0,
        // which the check then reports.
        lit?.Click();
        Expect.Equal(1, taps, "the number of clicks on the original button");
        TutorialHighlighter.Instance.Back();
        yield return new WaitRealSeconds(0.3f);
    }

    private static IEnumerator AskAboutAds()
    {
        var request = AdmobGDPR.ShowConsentForm(new LocalConsent.Form());
        yield return new WaitRealSeconds(1.5f);
        PopupYesNo.Default.ButtonYes_OnClick();
        // Gives the request one frame to take in the answer before its state is read.
        yield return null;
        Expect.That(request.IsFinished, "the question to be answered");
        AdmobGDPR.Reset();
    }

    private static IEnumerator AcceptTerms()
    {
        // Clears the stored answer first. An Authorized status from an earlier run would otherwise
        // satisfy the last check without the button having done anything.
        GdrpDI.GdrpStatus = GdrpStatus.NotDetermined;
        GdrpManager.CheckAndAsk();
        yield return new WaitRealSeconds(1.5f);
        ViewResources.Instance.Require<PopupGDRPManager>("popup gdrp").buttonAccept.Click();
        yield return null;
        Expect.Equal(GdrpStatus.Authorized, GdrpDI.GdrpStatus, "the stored answer");
    }

    /// <summary>Logs the result of the request for tracking permission.</summary>
    private sealed class TestAppTrackingTransparency : Component
    {
        protected override void OnStart() =>
            AppTrackingTransparencyManager.CheckAndAsk().OnFinish(answer => Log.Info("Track Result: " + answer.Result));
    }

    private sealed class HighlightCleanup : Component
    {
        /// <summary>
        /// The highlighter is reached through a static instance and not owned by the page, so a
        /// highlight on one of its buttons has to be ended here.
        /// </summary>
        protected override void OnDestroyed() => TutorialHighlighter.Instance.Back();
    }
}
