using System.Globalization;

namespace Vantoria.UI;

/// <summary>UI of an item, with the amount that the player owns.</summary>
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

    /// <summary>Makes the amount blink to show that the player has too little of the item.</summary>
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
    /// <summary>Replaces the container's children with one cell for each item.</summary>
    public static void ShowItems(this SceneObject container, Template<IconAmountUI> cellTemplate, IEnumerable<GameItem> items)
    {
        container.Transform.DestroyAllChildImmediate();
        foreach (var item in items) cellTemplate.Create(parent: container).Show(item);
    }
}

/// <summary>Animations that point out the items of which the player has too few.</summary>
public static class MissingItemAnimations
{
    private const float Seconds = 0.25f, Blinks = 5f, Punch = 0.2f;

    /// <summary>Makes an amount blink red to show that the player has too little.</summary>
    public static void DoBlinkMissing(this Label amount)
    {
        // Stopping a running blink restores the label's original colour, from which the new blink starts.
        Tweens.Kill(amount);
        amount.DoBlinkColor(amount.Color, new Color(1f, 0f, 0f), Seconds, Blinks);
    }

    /// <summary>Makes an empty cell pulse to show that it must be filled.</summary>
    public static void DoPingMissing(this SceneObject cell)
    {
        Tweens.Kill(cell.Transform, complete: true);
        cell.Transform.DoPunchScale(new Vector2(Punch), Seconds, swings: 1);
    }
}
