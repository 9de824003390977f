using System.Collections;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>Popup that fuses three evolution stones of one type into one stone of a random type. The fusion can fail.</summary>
public sealed class PopupFusionEvolutionStone : Component
{
    public const int evolutionMaterialRequiredAmount = 3;

    private const string ViewName = "popup fusion evolution stone";
    private const string Where = "popup_fusion_evolution_stone";

    private string evolutionStoneId_To_Select_WhenOpen = GameItemIdCommon.evolutionStone1;

    /// <summary>Cells whose sprites are flying in the fusion effect. Empty if no fusion is running.</summary>
    private SceneObject[] flying = [];

    public required ViewAnim viewAnim { get; init; }
    public required EvolutionStoneExplorer evolutionStoneExplorer { get; init; }
    public required EvolutionResultRatioExplorer evolutionResultRatioExplorer { get; init; }
    public required EvolutionMaterialExplorer evolutionMaterialExplorer { get; init; }
    public required LuckyEvolutionMaterialExplorer luckyEvolutionMaterialExplorer { get; init; }
    public required ButtonEvolve buttonEvolve { get; init; }

    /// <summary>Cells for the materials that raise the probability of success. Each shows the owned amount.</summary>
    public required List<FusionGameItemCellUI> listGameItemUI { get; init; }

    public bool CanEvolve =>
        evolutionMaterialExplorer.IsEnoughMaterial && luckyEvolutionMaterialExplorer.AllRequiredIsSelected && MoneyDI.IsEnoughCoin(Price);

    private string Stone => evolutionStoneExplorer.CurrentSelectedId;
    private int Price => EvolutionStoneFusionTable.GetPrice(Stone);

    public static PopupFusionEvolutionStone? OpenStatic(string evolutionStoneId = GameItemIdCommon.evolutionStone1)
    {
        var popup = GetView();
        popup?.Open(evolutionStoneId);
        return popup;
    }

    public static PopupFusionEvolutionStone? GetView() => ViewResources.Instance.GetViewForce(ViewName)?.Get<PopupFusionEvolutionStone>();

    /// <summary>Returns a random stone's id, or an empty string for a failed fusion. Null if all probabilities are 0.</summary>
    public static string? RandomEvolutionStoneId(OrderedDictionary<string, float> ratios)
    {
        var results = ratios.ToList();
        var index = WeightedPick.Draw(results, result => result.Value);
        return index >= 0 ? results[index].Key : null;
    }

    public void Open(string evolutionStoneId)
    {
        evolutionStoneId_To_Select_WhenOpen = evolutionStoneId;
        viewAnim.Open();
    }

    protected override void OnWake()
    {
        evolutionStoneExplorer.onSelected += OnStoneSelected;
        luckyEvolutionMaterialExplorer.onSelectedChanged +=
            () => evolutionResultRatioExplorer.ApplyLuckyRatio(luckyEvolutionMaterialExplorer.LuckyRatio);
        luckyEvolutionMaterialExplorer.onCannotSelect += id => listGameItemUI.Find(cell => cell.id == id)?.DoBlinkTextAmount();
        viewAnim.ViewEvent.OnOpen.Add(_ => OnOpen());
        buttonEvolve.onClick += Evolve;
    }

    private void OnOpen()
    {
        ShowFlyingCells();
        evolutionStoneExplorer.InitializeIfNot();
        evolutionResultRatioExplorer.InitializeIfNot();
        evolutionMaterialExplorer.InitializeIfNot();
        evolutionStoneExplorer.SelectCellUI(evolutionStoneId_To_Select_WhenOpen);
    }

    private void OnStoneSelected(string stoneId)
    {
        luckyEvolutionMaterialExplorer.Show(stoneId);
        evolutionResultRatioExplorer.ShowResult(stoneId);
        evolutionResultRatioExplorer.ApplyLuckyRatio(luckyEvolutionMaterialExplorer.LuckyRatio);
        evolutionMaterialExplorer.Show(stoneId, evolutionMaterialRequiredAmount);
        ShowAmountsOwned(EvolutionStoneFusionTable.GetListLuckyMaterialId(stoneId) ?? []);
        buttonEvolve.SetIsGrey(!CanEvolve);
        buttonEvolve.SetPrice(Price);
    }

    private void ShowAmountsOwned(List<string> materials)
    {
        if (materials.Count != listGameItemUI.Count)
            Log.Error("PopupFusion Evolution Stone - listGameItemUI.Count không bằng listLuckyMaterialId.Count");
        for (var i = 0; i < Math.Min(materials.Count, listGameItemUI.Count); i++) listGameItemUI[i].SetId(materials[i]);
    }

    private bool CheckCanEvolveAndPingMissing()
    {
        if (!evolutionMaterialExplorer.IsEnoughMaterial)
        {
            evolutionMaterialExplorer.DoPingAllBlack();
            evolutionStoneExplorer.DoBlinkTextAmountSelectedCellUI();
            return false;
        }
        if (!luckyEvolutionMaterialExplorer.AllRequiredIsSelected)
        {
            luckyEvolutionMaterialExplorer.DoPingCellRequiredButNotSelected();
            return false;
        }
        if (MoneyDI.IsEnoughCoin(Price)) return true;
        buttonEvolve.DoBlinkTextPrice();
        return false;
    }

    private void Evolve()
    {
        if (flying.Length == 0 && CheckCanEvolveAndPingMissing()) StartRoutine(Fuse());
    }

    /// <summary>Runs the fusion. The price is charged when the result is shown.</summary>
    private IEnumerator Fuse()
    {
        var result = RandomEvolutionStoneId(evolutionResultRatioExplorer.GetDictResult());
        flying =
        [
            .. evolutionMaterialExplorer.ListCellUI.Select(cell => cell.Object),
            .. luckyEvolutionMaterialExplorer.GetListCellUiSelected().Select(cell => cell.Object),
        ];
        if (PopupFusionEffect.OpenStatic(flying, result) is { } effect)
        {
            Show(flying, false);
            while (!effect.effectCompleted) yield return null;
            Pay(result);
            while (!effect.ViewAnim.IsClosing && !effect.ViewAnim.IsClosed) yield return null;
        }
        ShowFlyingCells();
        evolutionStoneExplorer.SelectCellUI(Stone);
    }

    private void ShowFlyingCells()
    {
        Show(flying, true);
        flying = [];
    }

    /// <summary>Shows or hides only the cells' graphics, so that the cells keep their places in the layout.</summary>
    private static void Show(SceneObject[] materials, bool visible)
    {
        foreach (var material in materials)
            foreach (var part in material.GetAllInChildren<Graphic>(includeInactive: true)) part.Enabled = visible;
    }

    private void Pay(string? result)
    {
        // The tickets of free ships can be selected without being owned, so charge only owned items.
        var luck = luckyEvolutionMaterialExplorer.GetListLuckyMaterialIdSelected().Where(id => GameItemDI.IsEnough(id, 1f));
        GameItem[] price =
        [
            new(GameItemIdCommon.coin, Price), new(Stone, evolutionMaterialRequiredAmount), .. luck.Select(id => new GameItem(id, 1f)),
        ];
        if (!Purchase.TryBuy(price, () => string.IsNullOrEmpty(result) || GameItemDI.PlusItem(result, 1f).success, Where, "evolve"))
            Log.Error($"The fusion of {Stone} into \"{result}\" could not be paid, so it gave nothing.");
    }
}

/// <summary>The button that starts a fusion, with its price.</summary>
public sealed class ButtonEvolve : Component
{
    public required Button button { get; init; }
    public required Label textPrice { get; init; }
    public required GreyEffect greyEffect { get; init; }
    public Action? onClick { get; set; }

    public void SetPrice(long price) => textPrice.Text = MoneyType.Coin.ToString(price, thousandsSeparator: false);

    public void SetIsGrey(bool isGrey) => greyEffect.IsGrey = isGrey;

    public void DoBlinkTextPrice() => textPrice.DoBlinkMissing();

    protected override void OnWake() => button.Clicked.Add(() => onClick?.Invoke());
}
