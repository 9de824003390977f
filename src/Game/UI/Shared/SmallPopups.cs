using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Popup that offers more coins or gems to a player who has too few.</summary>
public sealed class PopupAskGetMore : Component
{
    private const string ViewName = "popup ask get more";
    private Action? actionGetMore;

    public required ViewAnim viewAnim;
    public required TextLabelLocalization textContent;
    public required Button buttonGetMore;
    public required List<Button> listButtonClose;

    /// <summary>Offers the player more coins or gems. Returns null for other currencies, or if the game has no shop.</summary>
    public static PopupAskGetMore? ShowForMoney(MoneyType moneyType)
    {
        if (moneyType is not (MoneyType.Coin or MoneyType.Gem))
        {
            Log.Error("Chưa code cho loại moneyType này: " + moneyType);
            return null;
        }
        ShopSounds.Refused.Play();
        if (!MainMenuHooks.HasShop)
        {
            ToastMultiple.Show_L_UI(moneyType == MoneyType.Gem ? "ban khong du gem" : "ban khong du coin");
            return null;
        }
        var key = moneyType == MoneyType.Gem ? "not enough gem, get more" : "not enough coin, get more";
        return Show(LocalizationManager.GetText(key, TextGroup.UI) ?? key, OpenShop);
    }

    /// <summary>In the main menu, opens the shop tab. Elsewhere, opens the currency shop as a popup.</summary>
    private static void OpenShop()
    {
        if (MainMenuHooks.IsMainMenu)
        {
            MainMenuHooks.openTabByPath?.Invoke("shop/currency");
            return;
        }
        if (ViewResources.Instance.GetViewForce("shop currency bridge") is not { } bridge) return;
        bridge.Open();
        MainTopBarManager.Open();
        bridge.ViewActionOnce.OnClosed += _ => MainTopBarManager.Close();
    }

    public static PopupAskGetMore? Show(string content, Action getMoreAction)
    {
        if (ViewResources.Instance.GetViewForce(ViewName)?.Get<PopupAskGetMore>() is not { } popup) return null;
        if (popup.viewAnim.IsOpened || popup.viewAnim.IsOpening)
        {
            Log.Error("Đang show cái khác");
            return popup;
        }
        popup.textContent.textComponent.Text = content;
        popup.actionGetMore = getMoreAction;
        popup.viewAnim.Open();
        return popup;
    }

    protected override void OnWake()
    {
        // The text is set each time the popup is shown, so localisation must not overwrite it.
        textContent.useTextLocalization = false;
        buttonGetMore.Clicked.Add(() =>
        {
            viewAnim.Close();
            actionGetMore?.Invoke();
        });
        foreach (var button in listButtonClose) button.Clicked.Add(viewAnim.Close);
    }
}

/// <summary>Blocks all touches as long as at least one caller requests this.</summary>
public sealed class PopupOverlayAll : Singleton<PopupOverlayAll>
{
    private const string ViewName = "Popup Overlay All";

    /// <summary>Number of Show calls without a matching Hide. Touches are blocked while it is above 0.</summary>
    private static int showQueueCount;

    static PopupOverlayAll() => Statics.OnReset(() => showQueueCount = 0);

    public static void Show()
    {
        showQueueCount++;
        ViewResources.Instance.OpenViewForce(ViewName);
    }

    public static void Hide()
    {
        showQueueCount = Math.Max(showQueueCount - 1, 0);
        if (showQueueCount == 0) HideForce();
    }

    public static void HideForce()
    {
        showQueueCount = 0;
        ViewResources.Instance.CloseView(ViewName);
    }
}

/// <summary>Popup that shows a message and a spinning icon while the player has to wait.</summary>
public sealed class PopupLoading : Component
{
    private const float DegreesPerSecond = -360f;

    public required ViewAnim viewAnim;
    public required Label textMessage;
    public required Transform loadingIcon;

    public static PopupLoading? OpenStatic(string message)
    {
        var popup = ViewResources.Instance.GetViewForce("popup loading")?.Get<PopupLoading>();
        popup?.Open(message);
        return popup;
    }

    public void Open(string message)
    {
        textMessage.Text = message;
        viewAnim.Open();
    }

    public void Close() => viewAnim.Close();

    protected override void OnUpdate() => loadingIcon.LocalRotation += DegreesPerSecond * Time.UnscaledDelta;
}
