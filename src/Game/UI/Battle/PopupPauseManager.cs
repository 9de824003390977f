using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>The pause popup, with buttons to resume, replay or leave the battle.</summary>
public sealed class PopupPauseManager : Component, IPopupPause
{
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
    }

    private void ButtonResume_OnClick()
    {
        viewAnim.Close();
        resume?.Invoke();
    }

    private void ButtonReplay_OnClick() => replay?.Invoke();

    private void ButtonReturnToMainMenu_OnClick()
    {
        viewAnim.Close();
        returnToMainMenu?.Invoke();
    }
}
