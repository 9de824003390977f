using Nimbrel.LocalizationSystem;

namespace Vantoria.Missions;

/// <summary>The widgets of one row in a list of goals.</summary>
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

/// <summary>UI of one goal in a list, with its progress and reward.</summary>
public abstract class GoalRowUI(GoalRowParts parts) : Component
{
    /// <summary>Called with the reward's status after each update of the row.</summary>
    public Listeners<ReceiveStatus> Drawn { get; } = [];

    public string Id { get; set; } = "";
    public ReceiveStatus ReceiveStatus { get; private set; } = ReceiveStatus.CannotReceive;
    public Button ButtonCollect => parts.buttonCollect;

    protected TextLabelLocalization textName => parts.textName;

    /// <summary>World position from which the claimed reward flies to the display of the player's balance.</summary>
    protected Vector2 RewardPosition => parts.imageRewardIcon.Transform.Position;

    /// <summary>Refreshes the row from the goal's current progress.</summary>
    public abstract void UpdateUI();

    protected override void OnWake() => ButtonCollect.Clicked.Add(ButtonCollect_OnClick);

    protected abstract void ButtonCollect_OnClick();

    internal static void LogAlreadyClaimed() => Log.Error("Ủa đã nhận rồi mà!!!");

    protected void Show(string keyDescription, int progress, int request, int reward, bool claimed)
    {
        var isReached = progress >= request;
        ReceiveStatus = claimed ? ReceiveStatus.Received : isReached ? ReceiveStatus.CanReceive : ReceiveStatus.CannotReceive;
        parts.textDescription.SetKey(keyDescription, TextGroup.Description, [$"<color={(isReached ? "green" : "red")}>{request}</color>"]);
        parts.progressBar.Max = request;
        parts.progressBar.MoveTo(progress);
        parts.textProgress.Text = $"{progress}/{request}";
        parts.textRewardAmount.Text = reward.ToString();
        parts.imageMarkReceivedReward.Active = claimed;
        ButtonCollect.Object.Active = !claimed;
        ButtonCollect.Interactable = ReceiveStatus == ReceiveStatus.CanReceive;
        Drawn.Invoke(ReceiveStatus);
    }
}
