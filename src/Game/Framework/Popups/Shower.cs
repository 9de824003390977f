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
    /// Runs a routine that shows popups one after another. The returned token finishes when the routine ends, with or without an error, or when
    /// another scene is loaded.
    /// </summary>
    public static WaitToken Run(IEnumerator body)
    {
        var finished = new WaitToken();
        NimbrelRx.RunRoutine(RunSteps());
        return finished;

        IEnumerator RunSteps()
        {
            // Run the given routine separately, so that an exception in it does not end this one.
            var steps = NimbrelRx.RunRoutine(body);
            // Stop the given routine when the scene changes. Its popup is destroyed with the old scene, which counts as closing it, so the routine
            // would otherwise open the next popup in the new scene.
            void OnSceneLoaded(Scene next) => steps?.Stop();
            Scenes.Loaded += OnSceneLoaded;
            while (steps is { IsDone: false }) yield return null;
            Scenes.Loaded -= OnSceneLoaded;
            finished.SetResult();
        }
    }

    /// <summary>
    /// Calls functions that each open a popup if it is due. After each function, waits until all popups are closed, including those that the player
    /// opened.
    /// </summary>
    public static IEnumerator RunInOrder(IEnumerable<Func<WaitTokenBase?>> showers)
    {
        foreach (var shower in showers.ToArray())
        {
            WaitTokenBase? shown = null;
            if (SafeCall.Run(() => shown = shower()) && shown is not null) yield return shown;
            yield return WaitUntilNoPopup();
        }
    }

    /// <summary>
    /// Calls the functions in order until one of them has shown a popup, so that the player never has to close several offers in a row.
    /// </summary>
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
