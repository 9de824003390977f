using System.Collections;

namespace Vantoria.UI;

/// <summary>What the shared parts of the screens ask of the main menu; the menu fills it.</summary>
public static class MainMenuDoors
{
    public const string SceneName = "Main Menu";

    static MainMenuDoors() => Statics.OnReset(() => (openTabByPath, buyEnergy) = (null, null));

    public static Action<string>? openTabByPath { get; set; }
    public static Action? buyEnergy { get; set; }

    /// <summary>As long as there is none, nothing leads there.</summary>
    public static bool HasShop => Templates.Find("View/shop") is not null;

    public static bool IsMainMenu => Scenes.Current.Name == SceneName;
}

/// <summary>The player's coins and gems at the upper edge. What was just earned flies there and is counted as it lands.</summary>
public sealed class MainTopBarManager : OnlyOne<MainTopBarManager>
{
    /// <summary>What the player owns and has not seen come in yet, by currency.</summary>
    private readonly float[] held = new float[2];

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
    public required UiRect m_coinDes;
    public required UiRect m_gemDes;

    public static MainTopBarManager? Instance => Living;

    public static MainTopBarManager? Open()
    {
        var bar = Living ?? ViewResources.Instance.GetViewForce("main top bar")?.Get<MainTopBarManager>();
        bar?.viewAnim.Open();
        return bar;
    }

    public static void Close() => Living?.viewAnim.Close();

    public void SetCoinVisible(bool visible) => m_coinContainer.Active = visible;

    public void SetGemVisible(bool visible) => m_gemContainer.Active = visible;

    /// <summary>
    /// Keeps money that the player owns already out of the counters until the answered action lets it in: for a wheel that still turns and a
    /// chest that still opens. To be called in the frame in which it was granted.
    /// </summary>
    public static Action HoldBack(params IEnumerable<GameItem> items)
    {
        if (Living is not { } bar) return () => { };
        var money = items.Where(item => MoneyDI.IsMoneyId(item.id)).ToList();
        foreach (var item in money) bar.Hold(MoneyExtension.FromString(item.id), item.amount);
        return () =>
        {
            foreach (var item in money) bar.Hold(MoneyExtension.FromString(item.id), -item.amount);
            money.Clear();
            if (bar.IsAlive()) bar.ShowMoney();
        };
    }

    /// <summary>To be called in the frame in which the coins were granted.</summary>
    public void PlusCoinEffect(int amount, Vector2 spawnWorldPosition) =>
        PlusEffect(MoneyType.Coin, amount, m_coinTemplate, m_canvas, spawnWorldPosition, m_coinDes.Transform.Position);

    /// <inheritdoc cref="PlusCoinEffect"/>
    public void PlusGemEffect(int amount, Vector2 spawnWorldPosition) =>
        PlusEffect(MoneyType.Gem, amount, m_gemTemplate, m_canvas, spawnWorldPosition, m_gemDes.Transform.Position);

    public void PlusEffect(MoneyType type, int value, Template template, UiRect sourceCanvas, Vector2 spawn, Vector2 destination)
    {
        Hold(type, value);
        m_flyEffect.RunEffect(new FlyData
        {
            totalValue = value,
            startPosition = spawn,
            destPosition = destination,
            objectTemplate = template,
            fromCanvas = sourceCanvas,
            onObjectReachDest = landed =>
            {
                Hold(type, -landed);
                ShowMoney();
            },
        });
    }

    protected override bool OutlivesScenes => false;

    protected override string Refusal => "Chỉ có một main top bar được tồn tại -> Xóa";

    protected override void OnStart()
    {
        MoneyDI.onTransaction.SubscribeUntilDestroy(OnMoneyTransaction, this);
        ShowMoney();
        buttonCoin.Object.Active = buttonGem.Object.Active = MainMenuDoors.HasShop;
        buttonCoin.Clicked.Add(OpenShop);
        buttonGem.Clicked.Add(OpenShop);
        buttonEnergy?.Clicked.Add(() =>
        {
            if (MainMenuDoors.IsMainMenu) MainMenuDoors.buyEnergy?.Invoke();
        });
    }

    private static void OpenShop()
    {
        if (MainMenuDoors.IsMainMenu) MainMenuDoors.openTabByPath?.Invoke("shop/currency");
    }

    private void Hold(MoneyType type, float amount) => held[(int)type] += amount;

    private void OnMoneyTransaction(MoneyTransactionInfo info)
    {
        if (info.result == TransactionResult.Success) StartRoutine(ShowAtEndOfFrame());
    }

    /// <summary>Whoever grants money may start its flight in the same frame.</summary>
    private IEnumerator ShowAtEndOfFrame()
    {
        yield return WaitEndOfFrame.Instance;
        ShowMoney();
    }

    private void ShowMoney()
    {
        m_textCoinAmount.Text = TextOf(MoneyType.Coin, MoneyDI.Coin);
        m_textGemAmount.Text = TextOf(MoneyType.Gem, MoneyDI.Gem);
    }

    private string TextOf(MoneyType type, float owned) => type.ToString(Math.Max(0f, owned - held[(int)type]), true);
}
