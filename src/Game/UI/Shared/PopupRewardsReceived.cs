using System.Collections;
using System.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Shows what the player has just received. Whoever opens it has granted that already; only the doubling is this popup's own.</summary>
public sealed class PopupRewardsReceivedManager : OnlyOne<PopupRewardsReceivedManager>
{
    private const string ViewName = "popup rewards received";
    private const string DefaultTitle = "phan thuong";
    private const float CountSeconds = 0.5f;

    private readonly List<RewardItemUI> listItemUI = [];
    private List<GameItem> listItemCurrent = [];
    private string? customTextTitle;

    public required ViewAnim viewAnim;
    public required SceneObject itemUiContainer;
    public required Template<RewardItemUI> itemUiTemplate;
    public required Button buttonWatchAdsToX2;
    public required Label textTitle;

    public static PopupRewardsReceivedManager Instance =>
        Living ?? ViewResources.Instance.GetViewForce(ViewName)?.Get<PopupRewardsReceivedManager>()
        ?? throw new InvalidOperationException($"There is no template \"View/{ViewName}\".");

    public ViewAnim ViewAnim => viewAnim;
    public bool IsClosed => viewAnim.IsClosed;
    public bool IsClosing => viewAnim.IsClosing;

    public void Show(string itemId, float amount, bool canWatchAdsToX2) => Show(new GameItem(itemId, amount), canWatchAdsToX2);

    public void Show(GameItem item, bool canWatchAdsToX2) => Show([item], canWatchAdsToX2);

    public void Show(List<GameItem> listItem, bool canWatchAdsToX)
    {
        itemUiContainer.Transform.DestroyAllChildImmediate();
        listItemUI.Clear();
        listItemCurrent = listItem;
        foreach (var item in listItem)
        {
            var cell = itemUiTemplate.Create(parent: itemUiContainer);
            // A single gift is large.
            cell.Transform.LocalScale = new Vector2(listItem.Count == 1 ? 1.5f : 1f);
            (cell.amount, cell.icon) = (item.amount, GameItemTable.GetIcon(item.id, item.amount));
            listItemUI.Add(cell);
        }
        viewAnim.Open();
        buttonWatchAdsToX2.Object.Active = canWatchAdsToX;
        textTitle.Text = string.IsNullOrWhiteSpace(customTextTitle) ? TextOf(DefaultTitle) : customTextTitle;
        customTextTitle = null;
    }

    /// <summary>For the next showing only.</summary>
    public void SetTitleKeyOnce(string? keyTextUI) => customTextTitle = string.IsNullOrEmpty(keyTextUI) ? null : TextOf(keyTextUI);

    /// <inheritdoc cref="SetTitleKeyOnce"/>
    public void SetTitleOnce(string? text) => customTextTitle = string.IsNullOrEmpty(text) ? null : text;

    protected override void OnAccepted()
    {
        viewAnim.ViewEvent.OnClosed.Add(_ => textTitle.Text = TextOf(DefaultTitle));
        buttonWatchAdsToX2.Clicked.Add(() => StartRoutine(WatchToDouble()));
    }

    private static string TextOf(string key) => LocalizationManager.GetText(key, TextGroup.UI) ?? key;

    private IEnumerator WatchToDouble()
    {
        var video = RewardedVideo.Current.Show(ViewName, "x2 item");
        while (!video.IsFinished) yield return null;
        if (!video.HasResulted || !video.Result || !buttonWatchAdsToX2.Object.Active) yield break;
        buttonWatchAdsToX2.Object.Active = false;
        foreach (var item in listItemCurrent) GameItemDI.PlusItem(item.id, item.amount, ViewName, "x2 reward");
        foreach (var cell in listItemUI) cell.DoAmount(cell.amount, cell.amount * 2f, CountSeconds);
    }
}

/// <summary>An item and how many of it there are.</summary>
public class IconAmountUI : Component
{
    public required Image imageIcon;
    public required Label textAmount;

    public Sprite? icon { get => imageIcon.Sprite; set => imageIcon.Sprite = value; }

    public virtual float amount { get; set => textAmount.Text = (field = value).ToString(CultureInfo.InvariantCulture); }
}

/// <summary>A reward that may grow before the player's eyes.</summary>
public sealed class RewardItemUI : IconAmountUI
{
    public void DoAmount(float fromValue, float toValue, float duration)
    {
        textAmount.DoTextNumber((int)fromValue, (int)toValue, duration).SetUnscaled();
        amount = toValue;
    }
}
