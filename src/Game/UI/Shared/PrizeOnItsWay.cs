namespace Vantoria.UI;

/// <summary>
/// Something that the player owns already while the screen still lets him wonder: the balances above tell of it only when it arrives.
/// </summary>
public sealed class PrizeOnItsWay
{
    private static readonly List<PrizeOnItsWay> Travelling = [];

    /// <summary>The shown balances must be written anew.</summary>
    public static readonly Subject onArrived = new();

    private readonly List<GameItem> items;

    static PrizeOnItsWay() => Statics.OnReset(Travelling.Clear);

    public PrizeOnItsWay(IEnumerable<GameItem> items)
    {
        this.items = [.. items];
        Travelling.Add(this);
    }

    /// <summary>How much of an item the balances must not show yet.</summary>
    public static float AmountOf(string id) => Travelling.Sum(prize => prize.items.Where(item => item.id == id).Sum(item => item.amount));

    /// <summary>The balances tell of this item from now on.</summary>
    public void Arrive(GameItem item)
    {
        if (items.Remove(item)) onArrived.Emit();
    }

    public void Arrive()
    {
        if (Travelling.Remove(this)) onArrived.Emit();
    }
}
