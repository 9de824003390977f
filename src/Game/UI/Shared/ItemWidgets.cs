using System.Globalization;

namespace Vantoria.UI;

/// <summary>An item and how many of it the player has.</summary>
public class GameItemUI : Component
{
    private const float BlinkSeconds = 0.25f, Blinks = 5f;
    private readonly Disposables disposables = new();
    private Tween? tweenBlinkTextAmount;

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
    public void DoBlinkTextAmount()
    {
        tweenBlinkTextAmount?.Kill();
        tweenBlinkTextAmount = textAmount.DoBlinkColor(textAmount.Color, new Color(1f, 0f, 0f), BlinkSeconds, Blinks);
    }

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

/// <summary>How many of an item the player has, as a whole number.</summary>
public sealed class GameItemAmountDisplayer : Component
{
    private Disposable? disposable;

    public string id = "";
    public required Label textAmount;

    /// <summary>Such as "x{0}"; none for the plain number.</summary>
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
