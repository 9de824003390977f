using System.Globalization;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>A cell whose sprite is part of the fusion animation.</summary>
public interface IFusionMaterial
{
    Image imageIcon { get; }
}

/// <summary>Lists the evolution stones that can be fused, and how many of each the player owns.</summary>
public sealed class EvolutionStoneExplorer : Component
{
    private readonly List<EvolutionStoneCellUI> listCellUI = [];
    private bool initialized;

    public required SceneObject cellUiContainer { get; init; }
    public required Template<EvolutionStoneCellUI> cellUiTemplate { get; init; }

    /// <summary>Called with the id of a stone when it is selected.</summary>
    public Action<string>? onSelected { get; set; }

    public string CurrentSelectedId { get; private set; } = "";

    private EvolutionStoneCellUI? SelectedCell => listCellUI.Find(cell => cell.isSelected);

    public void InitializeIfNot()
    {
        if (initialized) return;
        initialized = true;
        cellUiContainer.Transform.DestroyAllChildImmediate();
        LoadListCellUI();
    }

    public void SelectCellUI(EvolutionStoneCellUI cell) => SelectCellUI(cell.id);

    public void SelectCellUI(string stoneId)
    {
        foreach (var cell in listCellUI) cell.SetSelected(cell.id == stoneId);
        if (SelectedCell is { } selected) cellUiContainer.GetInParents<ScrollView>()?.ScrollTo(selected.Object.Rect!);
        CurrentSelectedId = stoneId;
        onSelected?.Invoke(stoneId);
    }

    public void DoBlinkTextAmountSelectedCellUI() => SelectedCell?.textAmount.DoBlinkMissing();

    protected override void OnWake() => InitializeIfNot();

    private void LoadListCellUI()
    {
        // The last stone in the table is the highest one, so it cannot be fused further.
        foreach (var row in GameItemTable.Rows.Where(row => row.Type == GameItemType.EvolutionStone).SkipLast(1))
        {
            var cell = cellUiTemplate.Create(parent: cellUiContainer);
            cell.id = row.Id;
            cell.SetSelected(false);
            cell.UpdateUI();
            cell.onClick = () => SelectCellUI(cell);
            listCellUI.Add(cell);
        }
    }
}

/// <summary>Cell for one type of evolution stone.</summary>
public sealed class EvolutionStoneCellUI : Component
{
    private Disposable? disposable;

    public required Button button { get; init; }
    public required Image imageIcon { get; init; }
    public required Label textAmount { get; init; }
    public required SceneObject markSelected { get; init; }

    public Action? onClick { get; set; }
    public string id { get; set; } = "";
    public bool isSelected { get; private set; }

    public void UpdateUI()
    {
        imageIcon.Sprite = GameItemTable.GetIcon(id);
        UpdateAmount();
    }

    public void UpdateAmount()
    {
        if (id.Length > 0) textAmount.Text = GameItemDI.GetAmountInt(id).ToString(CultureInfo.InvariantCulture);
    }

    public void SetSelected(bool selected) => isSelected = markSelected.Active = selected;

    protected override void OnWake() => button.Clicked.Add(() => onClick?.Invoke());

    protected override void OnEnabled()
    {
        disposable = GameItemDI.onAmountChanged.Subscribe(change =>
        {
            if (change.id == id) UpdateAmount();
        });
        UpdateAmount();
    }

    protected override void OnDisabled() => disposable?.Dispose();
}

/// <summary>Lists the possible results of a fusion with their probabilities. Luck reduces the probability of failure.</summary>
public sealed class EvolutionResultRatioExplorer : Component
{
    private readonly List<EvolutionResultRatioCellUI> listCellUI = [];
    private Pool<EvolutionResultRatioCellUI> cellUiPool = null!;
    private bool initialized;
    private string evolutionStoneId = "";

    public required SceneObject cellUiContainer { get; init; }
    public required Template<EvolutionResultRatioCellUI> cellUiTemplate { get; init; }

    public void InitializeIfNot()
    {
        if (initialized) return;
        initialized = true;
        cellUiPool = PoolManager.Instance.GetOrCreatePool(cellUiTemplate);
        cellUiPool.SetParentWhenInstantiate(cellUiContainer);
    }

    public void ShowResult(string stoneId)
    {
        ClearListCellUI();
        evolutionStoneId = stoneId;
        foreach (var (id, ratio) in EvolutionStoneFusionTable.GetResult(stoneId) ?? [])
        {
            var cell = cellUiPool.GetOut();
            cell.Object.SiblingIndex = listCellUI.Count;
            cell.Show(id, ratio);
            listCellUI.Add(cell);
        }
    }

    /// <summary>Lowers the probability of failure, the last result in the list, and raises the others by the same total.</summary>
    /// <param name="luckyRatio">Total probability to move, in percentage points.</param>
    public void ApplyLuckyRatio(float luckyRatio)
    {
        ShowResult(evolutionStoneId);
        float[] factors = listCellUI.Count switch
        {
            0 or 1 => [],
            2 => [1f],
            3 => [0.65f, 0.35f],
            4 => [0.5f, 0.3f, 0.2f],
            _ => [],
        };
        if (factors.Length == 0)
        {
            if (listCellUI.Count > 1) Log.Error("Not code for listCellUI count: " + listCellUI.Count);
            return;
        }
        // Shares are rounded up to whole percentage points. The last share gets the remainder.
        var left = luckyRatio;
        for (var i = 0; i < factors.Length; i++)
        {
            var share = i < factors.Length - 1 ? MathF.Ceiling(factors[i] * luckyRatio) : left;
            left -= share;
            listCellUI[i].Show(listCellUI[i].id, listCellUI[i].ratio, share);
        }
        listCellUI[^1].Show(listCellUI[^1].id, listCellUI[^1].ratio - luckyRatio);
    }

    /// <summary>Returns the displayed probabilities in percent, by item id. An empty id stands for a failed fusion.</summary>
    public OrderedDictionary<string, float> GetDictResult() => new(listCellUI.Select(cell => KeyValuePair.Create(cell.id, cell.FinalRatio)));

    public void ClearListCellUI()
    {
        foreach (var cell in listCellUI) cellUiPool.PutIn(cell);
        listCellUI.Clear();
    }
}

/// <summary>UI of one possible result of a fusion, with its probability.</summary>
public sealed class EvolutionResultRatioCellUI : Component
{
    public required Image imageIcon { get; init; }
    public required Sprite failIcon { get; init; }
    public required Label textRatio { get; init; }

    public string id { get; private set; } = "";
    public float ratio { get; private set; }
    public float additionRatio { get; private set; }
    public float FinalRatio => ratio + additionRatio;

    public void Show(string id, float ratio, float additionRatio = 0f)
    {
        (this.id, this.ratio, this.additionRatio) = (id, ratio, additionRatio);
        UpdateUI();
    }

    public void UpdateUI()
    {
        imageIcon.Sprite = id.Length == 0 ? failIcon : GameItemTable.GetIcon(id);
        textRatio.Text = FinalRatio.ToString("0.#", CultureInfo.InvariantCulture) + "%";
    }
}

/// <summary>Shows the stones that a fusion consumes. Stones that the player lacks are darkened.</summary>
public sealed class EvolutionMaterialExplorer : Component
{
    private readonly List<EvolutionMaterialCellUI> listCellUI = [];
    private Pool<EvolutionMaterialCellUI> cellUiPool = null!;
    private bool initialized;

    public required SceneObject cellUiContainer { get; init; }
    public required Template<EvolutionMaterialCellUI> cellUiTemplate { get; init; }

    public IReadOnlyList<EvolutionMaterialCellUI> ListCellUI => listCellUI;
    public bool IsEnoughMaterial => !listCellUI.Exists(cell => cell.IsBlack);

    public void InitializeIfNot()
    {
        if (initialized) return;
        initialized = true;
        cellUiPool = PoolManager.Instance.GetOrCreatePool(cellUiTemplate);
        cellUiPool.SetParentWhenInstantiate(cellUiContainer);
    }

    public void Show(string stoneId, int requiredAmount)
    {
        ClearListCellUI();
        var owned = GameItemDI.GetAmountInt(stoneId);
        for (var i = 0; i < requiredAmount; i++)
        {
            var cell = cellUiPool.GetOut();
            cell.Object.SiblingIndex = i;
            cell.Show(stoneId);
            cell.SetBlack(i >= owned);
            listCellUI.Add(cell);
        }
    }

    public void DoPingAllBlack()
    {
        foreach (var cell in listCellUI)
            if (cell.IsBlack) cell.Object.DoPingMissing();
    }

    public void ClearListCellUI()
    {
        foreach (var cell in listCellUI) cellUiPool.PutIn(cell);
        listCellUI.Clear();
    }
}

/// <summary>UI of one stone that a fusion consumes.</summary>
public sealed class EvolutionMaterialCellUI : Component, IFusionMaterial
{
    private static readonly Color MissingColor = new(0.3f, 0.3f, 0.3f);

    public required Image imageIcon { get; init; }
    public bool IsBlack { get; private set; }

    public void Show(string stoneId) => imageIcon.Sprite = GameItemTable.GetIcon(stoneId);

    public void SetBlack(bool isBlack)
    {
        IsBlack = isBlack;
        imageIcon.Color = isBlack ? MissingColor : Color.White;
    }
}

/// <summary>Lets the player add lucky materials to a fusion. They reduce the probability of failure.</summary>
public sealed class LuckyEvolutionMaterialExplorer : Component
{
    private Disposable? disposable;

    /// <summary>One cell for each lucky material that the fusion accepts.</summary>
    public required List<LuckyEvolutionMaterialCellUI> listCellUI { get; init; }

    public required Label textLuckyRatio { get; init; }
    public Action? onSelectedChanged { get; set; }

    /// <summary>Called with a material's id when the player clicks a material that they do not own.</summary>
    public Action<string>? onCannotSelect { get; set; }

    /// <summary>Total luck of the selected materials, in percentage points.</summary>
    public float LuckyRatio { get; private set; }

    public bool AllRequiredIsSelected => listCellUI.TrueForAll(cell => !cell.required || cell.isSelected);

    public static bool IsItemRequired(string itemId) => GameItemTable.GetType(itemId) == GameItemType.TicketUseShip;

    public void Show(string stoneId)
    {
        var materials = EvolutionStoneFusionTable.GetListLuckyMaterialId(stoneId) ?? [];
        if (materials.Count != listCellUI.Count)
        {
            Log.Error("List lucky material data count not match list cell ui");
            return;
        }
        for (var i = 0; i < materials.Count; i++)
        {
            var cell = listCellUI[i];
            (cell.id, cell.required) = (materials[i], IsItemRequired(materials[i]));
            cell.SetSelected(CanSelectCellUI(cell, toastIfNotEnoughAmount: false) && (cell.required || cell.isSelected));
            cell.UpdateUI();
        }
        UpdateLuckyRatio();
    }

    public bool CanSelectCellUI(LuckyEvolutionMaterialCellUI cell, bool toastIfNotEnoughAmount)
    {
        if (IsItemRequired(cell.id) && ShipDI.IsUseTicketUseShipFree(cell.id)) return true;
        if (GameItemDI.GetAmountInt(cell.id) > 0) return true;
        if (toastIfNotEnoughAmount) ToastMultiple.Show_L_UI("not enough amount of this item");
        return false;
    }

    public void CellUI_OnClick(LuckyEvolutionMaterialCellUI cell)
    {
        if (!cell.isSelected && !CanSelectCellUI(cell, toastIfNotEnoughAmount: true))
        {
            onCannotSelect?.Invoke(cell.id);
            return;
        }
        cell.SetSelected(!cell.isSelected);
        UpdateLuckyRatio();
        onSelectedChanged?.Invoke();
    }

    public void UpdateLuckyRatio()
    {
        LuckyRatio = GetListCellUiSelected().Sum(cell => GetLuck(cell.id));
        textLuckyRatio.Text = LuckyRatio.ToString("+0.#", CultureInfo.InvariantCulture) + "%";
    }

    public List<LuckyEvolutionMaterialCellUI> GetListCellUiSelected() => listCellUI.FindAll(cell => cell.isSelected);

    public List<string> GetListLuckyMaterialIdSelected() => GetListCellUiSelected().ConvertAll(cell => cell.id);

    public void DoPingCellRequiredButNotSelected()
    {
        foreach (var cell in listCellUI)
            if (cell is { required: true, isSelected: false }) cell.Object.DoPingMissing();
    }

    protected override void OnWake()
    {
        foreach (var cell in listCellUI) cell.button.Clicked.Add(() => CellUI_OnClick(cell));
    }

    protected override void OnEnabled() => disposable = GameItemDI.onAmountChanged.Subscribe(_ => UnselectUsedUp());

    protected override void OnDisabled() => disposable?.Dispose();

    private static float GetLuck(string itemId) => itemId switch
    {
        GameItemIdCommon.droneTicket => 6f,
        GameItemIdCommon.fragment => 10f,
        _ when IsItemRequired(itemId) => 1f,
        _ => 0f,
    };

    private void UnselectUsedUp()
    {
        foreach (var cell in listCellUI)
            if (cell.isSelected && !CanSelectCellUI(cell, toastIfNotEnoughAmount: false)) cell.SetSelected(false);
    }
}

/// <summary>Cell for an additional fusion material that raises the probability of success. Only ship tickets are required.</summary>
public sealed class LuckyEvolutionMaterialCellUI : Component, IFusionMaterial
{
    public required Button button { get; init; }
    public required Image imageIcon { get; init; }
    public required SceneObject markSelected { get; init; }

    /// <summary>Shown while the cell's material is required but not selected.</summary>
    public required SceneObject markRequired { get; init; }

    public string id { get; set; } = "";
    public bool required { get; set; }
    public bool isSelected { get; private set; }

    public void UpdateUI()
    {
        imageIcon.Sprite = GameItemTable.GetIcon(id);
        SetSelected(isSelected);
    }

    public void SetSelected(bool selected)
    {
        isSelected = markSelected.Active = selected;
        markRequired.Active = required && !selected;
    }
}

/// <summary>Shows the owned amount of an additional fusion material, or an infinity sign for the ticket of a free ship.</summary>
public sealed class FusionGameItemCellUI : GameItemUI
{
    public required SceneObject infinityAmountMark { get; init; }

    public override void SetId(string id)
    {
        base.SetId(id);
        var isFree = LuckyEvolutionMaterialExplorer.IsItemRequired(id) && ShipDI.IsUseTicketUseShipFree(id);
        infinityAmountMark.Active = isFree;
        textAmount.Object.Active = !isFree;
    }
}
