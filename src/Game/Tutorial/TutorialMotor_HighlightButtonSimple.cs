using System.Collections;

namespace Nimbrel.TutorialSystem;

/// <summary>
/// Lights one button. The step is done when the player taps it while it is due, lit or not. When the button goes out of sight the light goes
/// with it, and comes again with the button; whoever turned it away sees it again at his next visit.
/// </summary>
public sealed class TutorialMotor_HighlightButtonSimple : TutorialMotor
{
    private const float SecondsBetweenLooks = 0.2f;

    private Button? watched;
    private bool isTapped;
    private bool isShowing;

    /// <summary>At the last look: by the time a tap is heard, it may have led elsewhere.</summary>
    private bool wasDue;

    /// <summary>None while its screen does not exist.</summary>
    public required Func<Button?> button { get; init; }

    /// <summary>Key of a short sentence about it.</summary>
    public string hint { get; init; } = "";

    /// <summary>Whether it helps now, and the player is where it helps.</summary>
    public Func<bool> isDue { get; init; } = () => true;

    /// <summary>Whether the player has found out by himself.</summary>
    public Func<bool> isKnown { get; init; } = () => false;

    /// <summary>
    /// The button only leads to where the step can be done: a tap ends the light, but not the step, and so does one beside it, since the player
    /// may have something else to do here.
    /// </summary>
    public bool isOnTheWay { get; init; }

    /// <summary>Real seconds before the light.</summary>
    public float delay { get; init; }

    public bool blockOtherUserActionWhileDelay { get; init; } = true;

    /// <summary>The player is where it helps, whatever lies above the button.</summary>
    private bool IsThere => watched is { IsActiveAndEnabled: true, Interactable: true } && isDue();

    private bool IsInSight => IsThere && TutorialHighlighter.Instance.IsInSight(watched!.Object.Rect!);

    protected override void ExecuteStartMotor() => StartRoutine(Timeline());

    protected override void OnDestroyed()
    {
        if (isShowing) TutorialHighlighter.Instance.Back();
        watched?.Clicked.RemoveListener(OnTapped);
        base.OnDestroyed();
    }

    private IEnumerator Timeline()
    {
        while (!isTapped && !isKnown())
        {
            Watch(button());
            wasDue = isDue();
            if (IsInSight && TutorialHighlighter.Instance.IsFree) yield return StartRoutine(Show(TutorialHighlighter.Instance));
            else yield return new WaitRealSeconds(SecondsBetweenLooks);
        }
        SetCompleted();
        NotifyCompleted();
    }

    private IEnumerator Show(TutorialHighlighter light)
    {
        light.Owner = this;
        isShowing = true;
        var isRefused = false;
        if (delay > 0f)
        {
            if (blockOtherUserActionWhileDelay) light.BlockOtherUserAction();
            yield return new WaitRealSeconds(delay);
            // The back key gives the screen back.
            isRefused = blockOtherUserActionWhileDelay && !light.IsBlockUserAction;
        }
        if (!isRefused && IsInSight) light.HighlightButton(watched!, endHighlightOnClick: true, hint, insists: !isOnTheWay);
        while (light.IsBusy && !isTapped && isDue()) yield return WaitEndOfFrame.Instance;
        light.Back();
        isShowing = false;
        // Whoever turned it away is not shown the next one instead, and goes elsewhere first. A popup that he closes is no new visit.
        var isTurnedAway = !isTapped && IsInSight;
        while (!isTapped && IsInSight) yield return new WaitRealSeconds(SecondsBetweenLooks);
        light.Owner = null;
        while (isTurnedAway && !isTapped && IsThere) yield return new WaitRealSeconds(SecondsBetweenLooks);
    }

    private void Watch(Button? now)
    {
        if (now == watched) return;
        watched?.Clicked.RemoveListener(OnTapped);
        watched = now;
        watched?.Clicked.AddListener(OnTapped);
    }

    private void OnTapped() => isTapped |= wasDue && !isOnTheWay;
}
