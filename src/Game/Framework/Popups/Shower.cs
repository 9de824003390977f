using System.Collections;

namespace Vantoria.Framework;

/// <summary>
/// What popups that show themselves share. A shower is a static class whose <c>CheckAndShow</c> decides by its own rule whether its popup
/// opens, and answers with a token that always finishes: when the popup is closed, when there is none, after an error, and when the player
/// leaves the scene. Chains of showers ask one after another.
/// </summary>
public static class Shower
{
    private const string QueueGroup = "default";

    /// <summary>Opens one popup, or none, and waits until it is closed. The answer says whether there was one.</summary>
    /// <param name="open">Answers the popup once it is really open; the place to count the showing.</param>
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

    /// <summary>For a shower of several steps.</summary>
    public static WaitToken Run(IEnumerator body)
    {
        var ended = new WaitToken();
        NimbrelRx.RunRoutine(Watch());
        return ended;

        IEnumerator Watch()
        {
            // In a routine of its own, since an error ends the one in which it happens.
            var steps = NimbrelRx.RunRoutine(body);
            // At once: a popup that went with its scene would count as closed, and let the next step begin.
            void Leave(Scene next) => steps?.Stop();
            Scenes.Loaded += Leave;
            while (steps is { IsDone: false }) yield return null;
            Scenes.Loaded -= Leave;
            ended.SetResult();
        }
    }

    /// <summary>Runs a chain. After each shower it waits for all popups that are still open, such as what the player opened himself.</summary>
    public static IEnumerator RunInOrder(IEnumerable<Func<WaitTokenBase?>> showers)
    {
        foreach (var shower in showers.ToArray())
        {
            WaitTokenBase? shown = null;
            if (SafeCall.Run(() => shown = shower()) && shown is not null) yield return shown;
            yield return UntilNoPopup();
        }
    }

    /// <summary>Asks them in turn until one shows something. The others wait for the next time: nobody likes to close a row of offers.</summary>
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
                var answer = shower();
                yield return answer;
                if (answer is { HasResulted: true, Result: true }) wasShown = true;
                if (wasShown) yield break;
            }
        }
    }

    /// <summary>A view that was never opened counts as closed, as does one that is gone.</summary>
    public static IEnumerator WaitUntilClosed(ViewAnim? view)
    {
        while (view.IsAlive() && (view!.IsOpen || view.IsClosing)) yield return null;
    }

    /// <summary>The same for what may be opened as another popup closes, and may not even be made yet.</summary>
    public static IEnumerator WaitUntilClosed(string view)
    {
        yield return WaitEndOfFrame.Instance;
        yield return WaitUntilClosed(ViewResources.Instance.GetView(view));
    }

    public static IEnumerator UntilNoPopup()
    {
        while (!ViewQueue.IsQueueEmpty(QueueGroup)) yield return null;
    }
}
