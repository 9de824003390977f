using System.Collections;

namespace Nimbrel.TutorialSystem;

/// <summary>Highlights one button while it is visible. A tap on the button completes the step.</summary>
public sealed class TutorialMotor_HighlightButtonSimple : TutorialMotor
{
    private const float SecondsBetweenChecks = 0.2f;

    private Button? currentButton;
    private bool isTapped;
    private bool isShowing;

    /// <summary>Result of <see cref="isDue"/> before the tap. Remembered, because the tap may open another screen and change the result.</summary>
    private bool wasDue;

    /// <summary>Returns the button, or null while its screen does not exist.</summary>
    public required Func<Button?> button { get; init; }

    /// <summary>Localisation key of a short hint about the button.</summary>
    public string hint { get; init; } = "";

    /// <summary>Returns true if the step is useful now and the player is on the right screen.</summary>
    public Func<bool> isDue { get; init; } = () => true;

    /// <summary>Returns true if the player already knows this step. The button is then not highlighted.</summary>
    public Func<bool> isKnown { get; init; } = () => false;

    /// <summary>Unscaled seconds before the highlight appears.</summary>
    public float delay { get; init; }

    public bool blockOtherUserActionWhileDelay { get; init; } = true;

    /// <summary>True if the button is enabled and due to be highlighted, even if something covers it.</summary>
    private bool IsHighlightDue => currentButton is { IsActiveAndEnabled: true, Interactable: true } && isDue();

    private bool IsInSight => IsHighlightDue && TutorialHighlighter.Instance.IsInSight(currentButton!.Object.Rect!);

    protected override void ExecuteStartMotor() => StartRoutine(Timeline());

    protected override void OnDestroyed()
    {
        if (isShowing) TutorialHighlighter.Instance.Back();
        currentButton?.Clicked.RemoveListener(OnTapped);
        base.OnDestroyed();
    }

    private IEnumerator Timeline()
    {
        while (!isTapped && !isKnown())
        {
            SetCurrentButton(button());
            wasDue = isDue();
            if (IsInSight && TutorialHighlighter.Instance.IsFree) yield return StartRoutine(Show(TutorialHighlighter.Instance));
            else yield return new WaitRealSeconds(SecondsBetweenChecks);
        }
        SetCompleted();
        NotifyCompleted();
    }

    private IEnumerator Show(TutorialHighlighter highlighter)
    {
        highlighter.Owner = this;
        isShowing = true;
        var isCancelled = false;
        if (delay > 0f)
        {
            if (blockOtherUserActionWhileDelay) highlighter.BlockOtherUserAction();
            yield return new WaitRealSeconds(delay);
            // If the screen is no longer blocked, the player has cancelled the step with the back key.
            isCancelled = blockOtherUserActionWhileDelay && !highlighter.IsBlockUserAction;
        }
        if (!isCancelled && IsInSight) highlighter.HighlightButton(currentButton!, endHighlightOnClick: true, hint);
        while (highlighter.IsBusy && !isTapped && isDue()) yield return WaitEndOfFrame.Instance;
        highlighter.Back();
        isShowing = false;
        var isDismissed = !isTapped && IsInSight;
        // Even after the highlight was dismissed, keep ownership of the highlighter until the button is tapped or out of sight.
        // Otherwise, another highlight would follow immediately.
        while (!isTapped && IsInSight) yield return new WaitRealSeconds(SecondsBetweenChecks);
        highlighter.Owner = null;
        // IsHighlightDue becomes false when the player leaves the screen. Until then, do not show a dismissed highlight again.
        while (isDismissed && !isTapped && IsHighlightDue) yield return new WaitRealSeconds(SecondsBetweenChecks);
    }

    private void SetCurrentButton(Button? newButton)
    {
        if (newButton == currentButton) return;
        currentButton?.Clicked.RemoveListener(OnTapped);
        currentButton = newButton;
        currentButton?.Clicked.AddListener(OnTapped);
    }

    private void OnTapped() => isTapped |= wasDue;
}
