using System.Collections;
using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

/// <summary>Popup that shows gems falling into the piggy bank after a win.</summary>
public sealed class PopupPiggyBankPlusProgress : Component
{
    public const string ViewName = "popup piggy bank plus progress";

    private const int GemCount = 5;
    private const float waitTimeAfterPlusProgress = 1f;

    private static readonly SoundData GemSound = new("UI", "Piggy Gem");

    private Sequence? piggyTween;

    public required ViewAnim viewAnim { get; init; }

    /// <summary>Localised title in which {0} is the bank's level.</summary>
    public required TextLabelLocalization textTitle { get; init; }

    public required Button buttonClose { get; init; }
    public required ProgressBar progressor { get; init; }
    public required Transform piggy { get; init; }
    public required SceneObject gemFallContainer { get; init; }
    public required Template gemFallTemplate { get; init; }
    public required Transform gemFallStartPoint { get; init; }
    public required Transform gemFallEndPoint { get; init; }

    public ViewAnim ViewAnim => viewAnim;

    /// <summary>Opens the popup and shows the progress that the last win has added.</summary>
    public static PopupPiggyBankPlusProgress OpenAndPlusProgressStatic()
    {
        var popup = ViewResources.Instance.Require<PopupPiggyBankPlusProgress>(ViewName);
        popup.OpenAndPlusProgress();
        return popup;
    }

    public void OpenAndPlusProgress()
    {
        // PlusProgressToShow also saves the new progress. Call it first, in case the player quits during the animation.
        var before = PiggyBankDI.PlusProgressToShow();
        textTitle.SetParameters(PiggyBankDI.CurrentLevel);
        progressor.ShowBank(before);
        buttonClose.Interactable = false;
        viewAnim.Open();
        // Refresh the gem count, because the bar only updates it when the progress changes.
        Object.Refresh();
        StartRoutine(Fill(PiggyBankDI.ProgressPercent));
    }

    protected override void OnWake()
    {
        buttonClose.Clicked.Add(viewAnim.Close);
        viewAnim.ViewEvent.OnClose.Add(_ =>
        {
            if (PiggyBankDI.IsFullProgress) PopupPiggyBankMain.OpenStatic();
        });
    }

    private IEnumerator Fill(float percent)
    {
        while (!viewAnim.IsOpened) yield return null;
        progressor.MoveToProgress(percent / 100f);
        var step = progressor.Seconds / (GemCount + 1);
        for (var i = 0; i < GemCount; i++)
        {
            DropGem(step);
            yield return new WaitRealSeconds(step);
        }
        yield return new WaitRealSeconds(step);
        if (!PiggyBankDI.IsFullProgress) yield return new WaitRealSeconds(waitTimeAfterPlusProgress);
        buttonClose.Interactable = true;
        viewAnim.Close();
    }

    private void DropGem(float seconds)
    {
        var gem = gemFallTemplate.CreateObject(gemFallStartPoint.Position, parent: gemFallContainer);
        gem.Transform.DoMove(gemFallEndPoint.Position, seconds).SetEase(Ease.Linear).SetUnscaled().OnComplete(() =>
        {
            gem.Destroy();
            GemSound.PlayIfNotInFrame();
            RunPiggyBounceAnimation(seconds * 0.95f);
        });
    }

    private void RunPiggyBounceAnimation(float duration)
    {
        piggyTween?.Kill();
        piggyTween = new Sequence();
        foreach (var scale in (ReadOnlySpan<Vector2>)[new(1.1f, 0.9f), new(0.9f, 1.1f), Vector2.One])
            piggyTween.Append(piggy.DoScale(scale, duration / 3f));
        piggyTween.SetUnscaled();
    }
}
