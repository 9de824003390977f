using Nimbrel.LocalizationSystem;

namespace Vantoria.Missions;

/// <summary>One goal in a list: what to do, how far it is done, what it gives, and the button that collects that.</summary>
public abstract class GoalRowUI : Component
{
    public required TextLabelLocalization textName { get; init; }
    public required TextLabelLocalization textDescription { get; init; }
    public required ProgressBar progressBar { get; init; }
    public required Label textProgress { get; init; }
    public required Image imageRewardIcon { get; init; }
    public required Label textRewardAmount { get; init; }
    public required SceneObject imageMarkReceivedReward { get; init; }
    public required Button buttonCollect { get; init; }

    /// <summary>After each drawing, for the look of the row.</summary>
    public Listeners<ReceiveStatus> Drawn { get; } = [];

    public string Id { get; set; } = "";
    public ReceiveStatus ReceiveStatus { get; private set; } = ReceiveStatus.CannotReceive;
    public Button ButtonCollect => buttonCollect;

    /// <summary>Reads anew how far it is.</summary>
    public abstract void UpdateUI();

    protected override void OnWake()
    {
        buttonCollect.Interactable = false;
        buttonCollect.Clicked.Add(ButtonCollect_OnClick);
    }

    protected abstract void ButtonCollect_OnClick();

    protected void Show(string keyDescription, int progress, int request, int reward, bool claimed)
    {
        var isReached = progress >= request;
        ReceiveStatus = claimed ? ReceiveStatus.Received : isReached ? ReceiveStatus.CanReceive : ReceiveStatus.CannotReceive;
        textDescription.SetKey(keyDescription, TextGroup.Description, [$"<color={(isReached ? "green" : "red")}>{request:#,##0}</color>"]);
        progressBar.Max = request;
        progressBar.MoveTo(progress);
        textProgress.Text = $"{progress:#,##0}/{request:#,##0}";
        textRewardAmount.Text = $"{reward:#,##0}";
        imageMarkReceivedReward.Active = claimed;
        buttonCollect.Object.Active = !claimed;
        buttonCollect.Interactable = ReceiveStatus == ReceiveStatus.CanReceive;
        Drawn.Invoke(ReceiveStatus);
    }
}
