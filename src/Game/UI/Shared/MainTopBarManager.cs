using System.Collections;

namespace Vantoria.UI;

/// <summary>Callbacks into the main menu, for shared UI that cannot reference it. Set by the menu.</summary>
public static class MainMenuHooks
{
    public const string SceneName = "Main Menu";

    static MainMenuHooks() => Statics.OnReset(() => (openTabByPath, buyEnergy, getTabRect) = (null, null, null));

    public static Action<string>? openTabByPath { get; set; }
    public static Action? buyEnergy { get; set; }

    /// <summary>Returns the menu element towards which a newly received item flies, or null if the main menu is not loaded.</summary>
    public static Func<string, UiRect?>? getTabRect { get; set; }

    /// <summary>True if the game has a shop. Otherwise, buttons that lead to the shop are hidden.</summary>
    public static bool HasShop => Templates.Find("View/shop") is not null;

    public static bool IsMainMenu => Scenes.Current.Name == SceneName;
}

/// <summary>Shows the player's coins and gems, and animates newly earned ones as they fly to the counters.</summary>
public sealed class MainTopBarManager : Singleton<MainTopBarManager>
{
    private static readonly SoundData CoinLands = new("UI", "Coin");

    /// <summary>Amounts that the player owns but that are not displayed yet, by item id.</summary>
    private readonly Dictionary<string, float> hiddenAmounts = [];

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
    public required Template m_energyTemplate;
    public required Func<Sprite, Template> m_itemTemplate;
    public required UiRect m_coinDes;
    public required UiRect m_gemDes;
    public required UiRect m_energyDes;

    public static MainTopBarManager? Instance => InstanceOrNull;

    public static MainTopBarManager? Open()
    {
        var bar = InstanceOrNull ?? ViewResources.Instance.GetViewForce("main top bar")?.Get<MainTopBarManager>();
        bar?.viewAnim.Open();
        return bar;
    }

    public static void Close() => InstanceOrNull?.viewAnim.Close();

    public void SetCoinVisible(bool visible) => m_coinContainer.Active = visible;

    public void SetGemVisible(bool visible) => m_gemContainer.Active = visible;

    /// <summary>Hides a granted reward from the displayed balance until the returned object is disposed.</summary>
    public static Disposable HideAmount(string itemId, float amount)
    {
        var bar = InstanceOrNull;
        bar?.Hold(itemId, amount);
        return new DisposableAction(() =>
        {
            if (bar.IsAlive()) bar.Hold(itemId, -amount);
        });
    }

    /// <summary>Returns the amount of an item that is owned but not displayed yet.</summary>
    public static float GetHiddenAmount(string itemId) => InstanceOrNull?.hiddenAmounts.GetValueOrDefault(itemId) ?? 0f;

    /// <summary>Shows coins flying to the balance. Call this in the frame that grants the coins, or the balance shows them too early.</summary>
    public void PlusCoinEffect(int amount, Vector2 spawnWorldPosition) =>
        Fly(MoneyDI.coinId, amount, m_coinTemplate, spawnWorldPosition, m_coinDes.Transform.Position, CoinLands);

    /// <summary>Shows gems flying to the balance, which excludes them until they arrive. Call this in the frame that grants the gems.</summary>
    public void PlusGemEffect(int amount, Vector2 spawnWorldPosition) =>
        Fly(MoneyDI.gemId, amount, m_gemTemplate, spawnWorldPosition, m_gemDes.Transform.Position);

    /// <summary>Shows energy flying to its balance, which excludes it until it arrives. Call this in the frame that grants the energy.</summary>
    public void PlusEnergyEffect(int amount, Vector2 spawnWorldPosition) =>
        Fly(EnergyDI.energyId, amount, m_energyTemplate, spawnWorldPosition, m_energyDes.Transform.Position);

    /// <summary>Shows an item flying to its destination. Coins, gems and energy have their own methods.</summary>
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
        // Outside the menu, the bar only displays the balances, so its buttons are hidden.
        buttonCoin.Object.Active = buttonGem.Object.Active = MainMenuHooks.HasShop && MainMenuHooks.IsMainMenu;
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
            hiddenAmounts[itemId] -= landed;
            ShowBalances();
        }, landSfx);
    }

    private void Hold(string itemId, float amount)
    {
        hiddenAmounts[itemId] = hiddenAmounts.GetValueOrDefault(itemId) + amount;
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

    /// <summary>Updates the balances at the end of the frame, when <see cref="hiddenAmounts"/> includes all rewards still flying to them.</summary>
    private IEnumerator ShowAtEndOfFrame()
    {
        yield return WaitEndOfFrame.Instance;
        ShowBalances();
    }

    private void ShowBalances()
    {
        Object.GetInChildren<EnergyDisplayer>()?.ShowAmount();
        m_textCoinAmount.Text = GetBalanceText(MoneyType.Coin, MoneyDI.Coin, MoneyDI.coinId);
        m_textGemAmount.Text = GetBalanceText(MoneyType.Gem, MoneyDI.Gem, MoneyDI.gemId);
    }

    /// <summary>Returns the balance without rewards that are still being animated.</summary>
    private string GetBalanceText(MoneyType type, float owned, string itemId) =>
        MoneyExtension.ToString(type, MathF.Max(0f, owned - hiddenAmounts.GetValueOrDefault(itemId)), true);
}
