using Nimbrel.LocalizationSystem;

namespace Vantoria.Missions;

/// <summary>What a row of a list of goals is made of.</summary>
public sealed record GoalRowParts
{
    public required TextLabelLocalization textName { get; init; }
    public required TextLabelLocalization textDescription { get; init; }
    public required ProgressBar progressBar { get; init; }
    public required Label textProgress { get; init; }
    public required Image imageRewardIcon { get; init; }
    public required Label textRewardAmount { get; init; }
    public required SceneObject imageMarkReceivedReward { get; init; }
    public required Button buttonCollect { get; init; }
}

/// <summary>One goal in a list: what to do, how far it is done, what it gives, and the button that collects that.</summary>
public abstract class GoalRowUI(GoalRowParts parts) : Component
{
    /// <summary>Each time the row was read anew, for its look.</summary>
    public Listeners<ReceiveStatus> Drawn { get; } = [];

    public string Id { get; set; } = "";
    public ReceiveStatus ReceiveStatus { get; private set; } = ReceiveStatus.CannotReceive;
    public Button ButtonCollect => parts.buttonCollect;

    protected TextLabelLocalization textName => parts.textName;

    /// <summary>From where the reward flies to its place.</summary>
    protected Vector2 RewardPosition => parts.imageRewardIcon.Transform.Position;

    /// <summary>Reads anew how far the goal is.</summary>
    public abstract void UpdateUI();

    protected override void OnWake()
    {
        ButtonCollect.Interactable = false;
        ButtonCollect.Clicked.Add(ButtonCollect_OnClick);
    }

    protected abstract void ButtonCollect_OnClick();

    protected void Show(string keyDescription, int progress, int request, int reward, bool claimed)
    {
        var isReached = progress >= request;
        ReceiveStatus = claimed ? ReceiveStatus.Received : isReached ? ReceiveStatus.CanReceive : ReceiveStatus.CannotReceive;
        parts.textDescription.SetKey(keyDescription, TextGroup.Description, [$"<color={(isReached ? "green" : "red")}>{request:#,##0}</color>"]);
        parts.progressBar.Max = request;
        parts.progressBar.MoveTo(progress);
        parts.textProgress.Text = $"{progress:#,##0}/{request:#,##0}";
        parts.textRewardAmount.Text = $"{reward:#,##0}";
        parts.imageMarkReceivedReward.Active = claimed;
        ButtonCollect.Object.Active = !claimed;
        ButtonCollect.Interactable = ReceiveStatus == ReceiveStatus.CanReceive;
        Drawn.Invoke(ReceiveStatus);
    }
}
