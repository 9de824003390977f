using System.Globalization;

namespace Vantoria.UI;

/// <summary>An item and how many of it the player has.</summary>
public class GameItemUI : Component
{
    private readonly Disposables disposables = new();

    public string id = "";
    public required Image imageIcon;
    public required Label textAmount;
    public Button? button;

    public Button? ButtonAttached => button;

    public virtual void SetId(string id)
    {
        this.id = id;
        imageIcon.Sprite = GameItemTable.GetIcon(id);
        ShowAmount(GameItemDI.GetAmount(id));
    }

    /// <summary>There is too little of it.</summary>
    public void DoBlinkTextAmount() => textAmount.DoBlinkMissing();

    protected override void OnEnabled()
    {
        GameItemDI.onAmountChanged.Subscribe(change =>
        {
            if (change.id == id) ShowAmount(change.currentAmount);
        }).AddTo(disposables);
        if (id.Length > 0) SetId(id);
    }

    protected override void OnDisabled() => disposables.Dispose();

    private void ShowAmount(float amount) => textAmount.Text = amount.ToString(CultureInfo.InvariantCulture);
}

public static class ItemCells
{
    /// <summary>Shows these items, each in a cell of its own, in the place of what the container held.</summary>
    public static void ShowItems(this SceneObject container, Template<IconAmountUI> cellTemplate, IEnumerable<GameItem> items)
    {
        container.Transform.DestroyAllChildImmediate();
        foreach (var item in items) cellTemplate.Create(parent: container).Show(item);
    }
}

/// <summary>Points at what the player lacks.</summary>
public static class MissingHints
{
    private const float Seconds = 0.25f, Blinks = 5f, Punch = 0.2f;

    /// <summary>An amount that is too small blinks red.</summary>
    public static void DoBlinkMissing(this Label amount)
    {
        // Ends with its first colour, from which the next one starts.
        Tweens.Kill(amount);
        amount.DoBlinkColor(amount.Color, new Color(1f, 0f, 0f), Seconds, Blinks);
    }

    /// <summary>A cell that must be filled nods.</summary>
    public static void DoPingMissing(this SceneObject cell)
    {
        Tweens.Kill(cell.Transform, complete: true);
        cell.Transform.DoPunchScale(new Vector2(Punch), Seconds, swings: 1);
    }
}
