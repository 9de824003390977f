using System.Globalization;

namespace Vantoria.UI;

/// <summary>Shows how many units of an item the player has, as a whole number.</summary>
public sealed class GameItemAmountDisplayer : Component
{
    private Disposable? disposable;

    public string id = "";
    public required Label textAmount;

    /// <summary>Format such as "x{0}". Empty to show only the number.</summary>
    public string textAmountFormat = "";

    protected override void OnEnabled()
    {
        if (id.Length == 0)
        {
            Log.Error("Id cannot empty", this);
            return;
        }
        disposable = GameItemDI.onAmountChanged.Subscribe(change =>
        {
            if (change.id == id) Show(change.currentAmount);
        });
        Show(GameItemDI.GetAmount(id));
    }

    protected override void OnDisabled() => disposable?.Dispose();

    private void Show(float amount) =>
        textAmount.Text = string.Format(CultureInfo.InvariantCulture, textAmountFormat.Length > 0 ? textAmountFormat : "{0}", (long)amount);
}
