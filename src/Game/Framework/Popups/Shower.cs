using System.Collections;

namespace Vantoria.Framework;

/// <summary>
/// Helpers for popups that open automatically. Each such popup has a static "shower" class, whose <c>CheckAndShow</c> opens it if it is due. The
/// returned token always finishes, even after an error or a scene change, so that showers can run one after another.
/// </summary>
public static class Shower
{
    private const string QueueGroup = "default";

    /// <summary>Calls <paramref name="open"/> and waits until the returned popup is closed. The result is true if a popup was shown.</summary>
    /// <param name="open">Opens the popup and returns it, or returns null to show none. Called exactly once, so it may have side effects.</param>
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

    /// <summary>
    /// Runs a shower that has several steps. The token finishes after the last step, after an error, and when another scene is loaded.
    /// </summary>
    public static WaitToken Run(IEnumerator body)
    {
        var finished = new WaitToken();
        NimbrelRx.RunRoutine(RunSteps());
        return finished;

        IEnumerator RunSteps()
        {
            // Run the steps in a separate routine, so that an exception in one of them does not end this routine.
            var steps = NimbrelRx.RunRoutine(body);
            // Stop the steps at once. A popup that is destroyed with its scene counts as closed, so the next step would otherwise start in the new
            // scene.
            void OnSceneLoaded(Scene next) => steps?.Stop();
            Scenes.Loaded += OnSceneLoaded;
            while (steps is { IsDone: false }) yield return null;
            Scenes.Loaded -= OnSceneLoaded;
            finished.SetResult();
        }
    }

    /// <summary>Runs the showers in order. After each one, waits until all popups are closed, including those that the player opened.</summary>
    public static IEnumerator RunInOrder(IEnumerable<Func<WaitTokenBase?>> showers)
    {
        foreach (var shower in showers.ToArray())
        {
            WaitTokenBase? shown = null;
            if (SafeCall.Run(() => shown = shower()) && shown is not null) yield return shown;
            yield return WaitUntilNoPopup();
        }
    }

    /// <summary>Runs the showers in order until one of them shows a popup, so that the player never has to close several offers in a row.</summary>
    public static WaitToken<bool> FirstOf(params Func<WaitToken<bool>>[] showers)
    {
        var wasShown = false;
        var shown = new WaitToken<bool>();
        Run(Body()).OnFinish(_ => shown.SetResult(wasShown));
        return shown;

        IEnumerator Body()
        {
            foreach (var shower in showers)
            {
                var token = shower();
                yield return token;
                if (token is { HasResulted: true, Result: true }) wasShown = true;
                if (wasShown) yield break;
            }
        }
    }

    /// <summary>Waits until the view is closed. A view that was never opened or is destroyed counts as closed.</summary>
    public static IEnumerator WaitUntilClosed(ViewAnim? view)
    {
        while (view.IsAlive() && (view!.IsOpen || view.IsClosing)) yield return null;
    }

    /// <summary>
    /// Waits until the view with this name is closed. Starts at the end of the frame, since a popup that is closing now may still open the view.
    /// </summary>
    public static IEnumerator WaitUntilClosed(string view)
    {
        yield return WaitEndOfFrame.Instance;
        yield return WaitUntilClosed(ViewResources.Instance.GetView(view));
    }

    public static IEnumerator WaitUntilNoPopup()
    {
        while (!ViewQueue.IsQueueEmpty(QueueGroup)) yield return null;
    }
}
