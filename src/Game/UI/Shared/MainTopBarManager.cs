using System.Collections;
using Nimbrel.Globalization;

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
    public enum EffectType { Null = -1, Coin, Ruby, Energy }

    /// <summary>The currency that is being counted up; its label must not run ahead.</summary>
    private EffectType m_effectJustCall = EffectType.Null;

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

    /// <summary>To be called in the frame in which the coins were granted.</summary>
    public void PlusCoinEffect(int amount, Vector2 spawnWorldPosition)
    {
        m_effectJustCall = EffectType.Coin;
        PlusEffect(amount, m_coinTemplate, m_canvas, spawnWorldPosition, m_coinDes.Transform.Position, m_textCoinAmount, ShowCoin);
    }

    /// <inheritdoc cref="PlusCoinEffect"/>
    public void PlusGemEffect(int amount, Vector2 spawnWorldPosition)
    {
        m_effectJustCall = EffectType.Ruby;
        PlusEffect(amount, m_gemTemplate, m_canvas, spawnWorldPosition, m_gemDes.Transform.Position, m_textGemAmount, ShowGem);
    }

    public void PlusEffect(
        int value, Template template, UiRect sourceCanvas, Vector2 spawn, Vector2 destination, Label textValue, Action? onTaskEnd) =>
        m_flyEffect.RunEffect(new FlyData
        {
            totalValue = value,
            startPosition = spawn,
            destPosition = destination,
            objectTemplate = template,
            fromCanvas = sourceCanvas,
            onObjectReachDest = landed => Count(textValue, landed),
            onComplete = onTaskEnd,
        });

    protected override bool OutlivesScenes => false;

    protected override string Refusal => "Chỉ có một main top bar được tồn tại -> Xóa";

    protected override void OnStart()
    {
        MoneyDI.onTransaction.SubscribeUntilDestroy(OnMoneyTransaction, this);
        PrizeOnItsWay.onArrived.SubscribeUntilDestroy(ShowMoney, this);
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

    private static void Count(Label text, int landed)
    {
        if (StringFormat.TryStringToFloat(text.Text, out var shown)) text.Text = StringFormat.Format("{0:#,###.##}", shown + landed);
        else Log.Info("Có lỗi nè");
    }

    private void OnMoneyTransaction(MoneyTransactionInfo info)
    {
        if (info.result != TransactionResult.Success) return;
        m_effectJustCall = EffectType.Null;
        StartRoutine(ShowAtEndOfFrame());
    }

    /// <summary>Whoever grants money may start its flight in the same frame.</summary>
    private IEnumerator ShowAtEndOfFrame()
    {
        yield return WaitEndOfFrame.Instance;
        if (m_effectJustCall != EffectType.Coin) ShowCoin();
        if (m_effectJustCall != EffectType.Ruby) ShowGem();
    }

    private static string Shown(MoneyType type, string id) =>
        MoneyExtension.ToString(type, GameItemDI.GetAmount(id) - PrizeOnItsWay.AmountOf(id), true);

    private void ShowCoin() => m_textCoinAmount.Text = Shown(MoneyType.Coin, MoneyDI.coinId);

    private void ShowMoney()
    {
        ShowCoin();
        ShowGem();
    }

    private void ShowGem() => m_textGemAmount.Text = Shown(MoneyType.Gem, MoneyDI.gemId);
}
