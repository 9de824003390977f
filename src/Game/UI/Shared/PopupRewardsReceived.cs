using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Popup that shows received items. The caller must already have granted them.</summary>
public sealed class PopupRewardsReceivedManager : Singleton<PopupRewardsReceivedManager>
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
        InstanceOrNull ?? ViewResources.Instance.GetViewForce(ViewName)?.Get<PopupRewardsReceivedManager>()
        ?? throw new InvalidOperationException($"There is no template \"View/{ViewName}\".");

    /// <summary>Raised each time a list is shown, even if the popup was already open, and when its amounts are doubled.</summary>
    public Listeners ListShown { get; } = new();

    /// <summary>Each displayed item with its cell. After a video, the amounts are doubled.</summary>
    public IEnumerable<(GameItem Item, RewardItemUI Cell)> Shown =>
        listItemCurrent.Zip(listItemUI, (item, cell) => (new GameItem(item.id, cell.amount), cell));

    public ViewAnim ViewAnim => viewAnim;
    public bool IsClosed => viewAnim.IsClosed;
    public bool IsClosing => viewAnim.IsClosing;

    public void Show(string itemId, float amount, bool canWatchAdsToX2) => Show(new GameItem(itemId, amount), canWatchAdsToX2);

    public void Show(GameItem item, bool canWatchAdsToX2) => Show([item], canWatchAdsToX2);

    /// <summary>Shows a list of items. Replaces the list that is still shown, if any.</summary>
    public void Show(List<GameItem> listItem, bool canWatchAdsToX)
    {
        itemUiContainer.Transform.DestroyAllChildImmediate();
        listItemUI.Clear();
        listItemCurrent = listItem;
        foreach (var item in listItem)
        {
            var cell = itemUiTemplate.Create(parent: itemUiContainer);
            cell.Transform.LocalScale = new Vector2(listItem.Count == 1 ? 1.5f : 1f);
            cell.Show(item);
            listItemUI.Add(cell);
        }
        viewAnim.Open();
        buttonWatchAdsToX2.Object.Active = canWatchAdsToX;
        textTitle.Text = string.IsNullOrWhiteSpace(customTextTitle) ? TextOf(DefaultTitle) : customTextTitle;
        customTextTitle = null;
        ListShown.InvokeSafely(this);
    }

    /// <summary>Sets the title for the next list of rewards only, from a localisation key.</summary>
    public void SetTitleKeyOnce(string? keyTextUI) => customTextTitle = string.IsNullOrEmpty(keyTextUI) ? null : TextOf(keyTextUI);

    /// <summary>Sets the title for the next list of rewards only.</summary>
    public void SetTitleOnce(string? text) => customTextTitle = string.IsNullOrEmpty(text) ? null : text;

    protected override void OnSingletonWake()
    {
        buttonWatchAdsToX2.Clicked.Add(() => AsyncRoutine.Start(WatchToDouble));
        Scenes.Loaded += CloseWithScene;
    }

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= CloseWithScene;
        base.OnDestroyed();
    }

    /// <summary>Closes the popup when a scene is loaded, so that it does not cover the next battle.</summary>
    private void CloseWithScene(Scene scene) => viewAnim.CloseInstant();

    private static string TextOf(string key) => LocalizationManager.GetText(key, TextGroup.UI) ?? key;

    private async Task WatchToDouble()
    {
        if (!await RewardedVideo.IsWatched(ViewName, "x2 item")) return;
        buttonWatchAdsToX2.Object.Active = false;
        GameItemDI.PlusListItem(listItemCurrent, ViewName, "x2 reward");
        foreach (var cell in listItemUI) cell.DoAmount(cell.amount, cell.amount * 2f, CountSeconds);
        // Leaves the added half out of the displayed balance, too, until the reward flies there.
        if (viewAnim.IsOpen) ListShown.InvokeSafely(this);
    }
}

/// <summary>Shows an item's icon and amount.</summary>
public class IconAmountUI : Component
{
    public required Image imageIcon;
    public required Label textAmount;

    public Sprite? icon { get => imageIcon.Sprite; set => imageIcon.Sprite = value; }

    public float amount { get; set => textAmount.Text = StringFormat.Amount(field = value); }

    public void Show(GameItem item) => (amount, icon) = (item.amount, GameItemTable.GetIcon(item.id));
}

/// <summary>UI of a reward whose displayed amount can count up.</summary>
public sealed class RewardItemUI : IconAmountUI
{
    public void DoAmount(float fromValue, float toValue, float duration)
    {
        amount = toValue;
        // The counting starts in the next frame. Until then, the label must not show the final amount.
        textAmount.Text = StringFormat.Amount(fromValue);
        textAmount.DoTextNumber((int)fromValue, (int)toValue, duration).SetUnscaled();
    }
}
