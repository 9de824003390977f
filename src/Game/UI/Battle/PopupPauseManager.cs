using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>The pause popup, with buttons to resume, replay or leave the battle.</summary>
public sealed class PopupPauseManager : Component, IPopupPause
{
    /// <summary>True from the click on resume until the popup has disappeared.</summary>
    private bool isResuming;

    public required ViewAnim viewAnim;
    public required Button buttonResume;
    public required Button buttonReplay;
    public required Button buttonHome;
    public required Button buttonClose;
    public required GreyEffect buttonReplayGreyEffect;

    public Action? resume { get; set; }
    public Action? replay { get; set; }
    public Action? returnToMainMenu { get; set; }

    public ViewAnim ViewAnim => viewAnim;

    public void Open() => viewAnim.Open();

    public void OpenInstant() => viewAnim.OpenInstant();

    public void SetActiveButtonReplay(bool active) => buttonReplayGreyEffect.IsGrey = !active;

    protected override void OnWake()
    {
        buttonResume.Clicked.Add(ButtonResume_OnClick);
        buttonClose.Clicked.Add(ButtonResume_OnClick);
        buttonReplay.Clicked.Add(ButtonReplay_OnClick);
        buttonHome.Clicked.Add(ButtonReturnToMainMenu_OnClick);
        viewAnim.ViewEvent.OnClosed.Add(_ => ResumeIfClicked());
    }

    /// <summary>Closes the popup. The battle is resumed once the popup no longer covers it.</summary>
    private void ButtonResume_OnClick()
    {
        isResuming = true;
        viewAnim.Close();
        if (viewAnim.IsClosed) ResumeIfClicked();
    }

    private void ResumeIfClicked()
    {
        if (!isResuming) return;
        isResuming = false;
        resume?.Invoke();
    }

    private void ButtonReplay_OnClick() => replay?.Invoke();

    private void ButtonReturnToMainMenu_OnClick()
    {
        viewAnim.Close();
        returnToMainMenu?.Invoke();
    }
}
