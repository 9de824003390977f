using System.Collections;

namespace Vantoria.Framework;

/// <summary>Helpers for popups that open automatically. Each returned token finishes when its popups are closed, even after an error.</summary>
public static class Shower
{
    private const string QueueGroup = "default";

    /// <summary>Opens a popup and waits until it is closed. The result is false if none opened.</summary>
    /// <param name="open">Opens the popup and returns it, or returns null to show none.</param>
    public static WaitToken<bool> Show(Func<ViewAnim?> open)
    {
        var wasShown = false;
        var shown = new WaitToken<bool>();
        Run(Body()).OnFinish(_ => shown.SetResult(wasShown));
        return shown;

        IEnumerator Body()
        {
            if (open() is not { } view) yield break;
            wasShown = true;
            yield return WaitUntilClosed(view);
        }
    }

    /// <summary>Runs a routine that shows popups. The token finishes even after an error or scene change.</summary>
    public static WaitToken Run(IEnumerator body)
    {
        var finished = new WaitToken();
        NimbrelRx.RunRoutine(RunSteps());
        return finished;

        IEnumerator RunSteps()
        {
            // Run the given routine separately, so that an exception in it does not end this one.
            var steps = NimbrelRx.RunRoutine(body);
            // Stop the routine when the scene changes. Otherwise, it would open its next popup in the new scene.
            void OnSceneLoaded(Scene next) => steps?.Stop();
            Scenes.Loaded += OnSceneLoaded;
            while (steps is { IsDone: false }) yield return null;
            Scenes.Loaded -= OnSceneLoaded;
            finished.SetResult();
        }
    }

    /// <summary>Calls the functions in order. After each one, waits until all popups are closed.</summary>
    public static IEnumerator RunInOrder(IEnumerable<Func<WaitTokenBase?>> showers)
    {
        foreach (var shower in showers.ToArray())
        {
            WaitTokenBase? shown = null;
            if (SafeCall.Run(() => shown = shower()) && shown is not null) yield return shown;
            yield return WaitUntilNoPopup();
        }
    }

    /// <summary>Waits until the view is closed. A view that was never opened counts as closed.</summary>
    public static IEnumerator WaitUntilClosed(ViewAnim? view)
    {
        while (view.IsAlive() && (view!.IsOpen || view.IsClosing)) yield return null;
    }

    /// <summary>Waits until the view with this name is closed.</summary>
    public static IEnumerator WaitUntilClosed(string view)
    {
        // A popup that is just closing may still open the view in this frame, so wait for the end of the frame.
        yield return WaitEndOfFrame.Instance;
        yield return WaitUntilClosed(ViewResources.Instance.GetView(view));
    }

    public static IEnumerator WaitUntilNoPopup()
    {
        while (!ViewQueue.IsQueueEmpty(QueueGroup)) yield return null;
    }
}
