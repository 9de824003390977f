using System.Collections;

namespace Vantoria.UI;

/// <summary>What the shared parts of the screens ask of the main menu; the menu fills it.</summary>
public static class MainMenuHooks
{
    public const string SceneName = "Main Menu";

    static MainMenuHooks() => Statics.OnReset(() => (openTabByPath, buyEnergy, placeOf) = (null, null, null));

    public static Action<string>? openTabByPath { get; set; }
    public static Action? buyEnergy { get; set; }

    /// <summary>Where the menu shows the way to what is kept under this item id; none while there is no menu.</summary>
    public static Func<string, UiRect?>? placeOf { get; set; }

    /// <summary>As long as there is none, nothing leads there.</summary>
    public static bool HasShop => Templates.Find("View/shop") is not null;

    public static bool IsMainMenu => Scenes.Current.Name == SceneName;
}

/// <summary>The player's coins and gems at the upper edge. What was just earned flies there and is counted as it lands.</summary>
public sealed class MainTopBarManager : Singleton<MainTopBarManager>
{
    private static readonly SoundData CoinLands = new("UI", "Coin");

    /// <summary>Owned already, but not shown before it lands: by item id.</summary>
    private readonly Dictionary<string, float> heldBack = [];

    /// <summary>Outside the menu: the popups that are open and want the balances beside them.</summary>
    private readonly HashSet<ViewAnim> besides = [];

    public required ViewAnim viewAnim;
    public required SceneObject m_coinContainer;
    public required SceneObject m_gemContainer;
    public required Label m_textCoinAmount;
    public required Label m_textGemAmount;
    public required Button buttonCoin;
    public required Button buttonGem;
    public Button? buttonEnergy;
    public required FlyToDestUIEffect m_flyEffect;
    public required UiRect m_canvas;
    public required Template m_coinTemplate;
    public required Template m_gemTemplate;
    public required Func<Sprite, Template> m_itemTemplate;
    public required UiRect m_coinDes;
    public required UiRect m_gemDes;

    public static MainTopBarManager? Instance => InstanceOrNull;

    public static MainTopBarManager? Open()
    {
        var bar = InstanceOrNull ?? ViewResources.Instance.GetViewForce("main top bar")?.Get<MainTopBarManager>();
        bar?.viewAnim.Open();
        return bar;
    }

    public static void Close() => InstanceOrNull?.viewAnim.Close();

    /// <summary>For a popup in which one pays. Over a battle the balances come with the first of them, and go with the last.</summary>
    public static void OpenBeside(ViewAnim popup)
    {
        if (MainMenuHooks.IsMainMenu || Open() is not { } bar || !bar.besides.Add(popup)) return;
        popup.ViewActionOnce.OnClosed += _ =>
        {
            if (bar.besides.Remove(popup) && bar.besides.Count == 0 && bar.IsAlive()) bar.viewAnim.Close();
        };
    }

    public void SetCoinVisible(bool visible) => m_coinContainer.Active = visible;

    public void SetGemVisible(bool visible) => m_gemContainer.Active = visible;

    /// <summary>Hides money that was granted until its prize is revealed. Dispose it then; the money may start its flight in the same frame.</summary>
    public static Disposable HideAmount(string itemId, float amount)
    {
        var bar = InstanceOrNull;
        bar?.Hold(itemId, amount);
        return new DisposableAction(() =>
        {
            if (bar.IsAlive()) bar.Hold(itemId, -amount);
        });
    }

    /// <summary>How much of an item the player shall not see yet.</summary>
    public static float HeldBackOf(string itemId) => InstanceOrNull?.heldBack.GetValueOrDefault(itemId) ?? 0f;

    /// <summary>To be called in the frame in which the coins were granted.</summary>
    public void PlusCoinEffect(int amount, Vector2 spawnWorldPosition) =>
        Fly(MoneyDI.coinId, amount, m_coinTemplate, spawnWorldPosition, m_coinDes.Transform.Position, CoinLands);

    /// <inheritdoc cref="PlusCoinEffect"/>
    public void PlusGemEffect(int amount, Vector2 spawnWorldPosition) =>
        Fly(MoneyDI.gemId, amount, m_gemTemplate, spawnWorldPosition, m_gemDes.Transform.Position);

    /// <summary>For what is no money.</summary>
    public void PlusItemEffect(Sprite icon, int count, Vector2 from, Vector2 to) =>
        PlusEffect(count, m_itemTemplate(icon), m_canvas, from, to, _ => { });

    public void PlusEffect(int value, Template template, UiRect sourceCanvas, Vector2 spawn, Vector2 destination, Action<int> onLand,
        SoundData? landSfx = null) =>
        m_flyEffect.RunEffect(new FlyData
        {
            totalValue = value,
            startPosition = spawn,
            destPosition = destination,
            objectTemplate = template,
            fromCanvas = sourceCanvas,
            onObjectReachDest = onLand,
            landSfx = landSfx,
        });

    protected override bool IsPersistent => false;

    protected override string DuplicateMessage => "Chỉ có một main top bar được tồn tại -> Xóa";

    protected override void OnEnabled() => ShowBalances();

    protected override void OnStart()
    {
        MoneyDI.onTransaction.SubscribeUntilDestroy(OnMoneyTransaction, this);
        buttonCoin.Object.Active = buttonGem.Object.Active = MainMenuHooks.HasShop && MainMenuHooks.IsMainMenu;
        // Over a battle the bar only shows what there is.
        buttonEnergy?.Object.Active = MainMenuHooks.IsMainMenu;
        buttonCoin.Clicked.Add(OpenShop);
        buttonGem.Clicked.Add(OpenShop);
        buttonEnergy?.Clicked.Add(() =>
        {
            if (MainMenuHooks.IsMainMenu) MainMenuHooks.buyEnergy?.Invoke();
        });
    }

    private static void OpenShop()
    {
        if (MainMenuHooks.IsMainMenu) MainMenuHooks.openTabByPath?.Invoke("shop/currency");
    }

    private void Fly(string itemId, int amount, Template template, Vector2 from, Vector2 to, SoundData? landSfx = null)
    {
        Hold(itemId, amount);
        PlusEffect(amount, template, m_canvas, from, to, landed =>
        {
            heldBack[itemId] -= landed;
            ShowBalances();
        }, landSfx);
    }

    private void Hold(string itemId, float amount)
    {
        heldBack[itemId] = heldBack.GetValueOrDefault(itemId) + amount;
        ShowSoon();
    }

    private void OnMoneyTransaction(MoneyTransactionInfo info)
    {
        if (info.result == TransactionResult.Success) ShowSoon();
    }

    private void ShowSoon()
    {
        if (IsActiveAndEnabled) StartRoutine(ShowAtEndOfFrame());
    }

    /// <summary>Whoever grants money may start its flight in the same frame.</summary>
    private IEnumerator ShowAtEndOfFrame()
    {
        yield return WaitEndOfFrame.Instance;
        ShowBalances();
    }

    private void ShowBalances()
    {
        Object.GetInChildren<EnergyDisplayer>()?.ShowAmount();
        m_textCoinAmount.Text = Shown(MoneyType.Coin, MoneyDI.Coin, MoneyDI.coinId);
        m_textGemAmount.Text = Shown(MoneyType.Gem, MoneyDI.Gem, MoneyDI.gemId);
    }

    /// <summary>Some of what flies may be spent already.</summary>
    private string Shown(MoneyType type, float owned, string itemId) =>
        MoneyExtension.ToString(type, MathF.Max(0f, owned - heldBack.GetValueOrDefault(itemId)), true);
}
