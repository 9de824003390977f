namespace Vantoria.UI;

/// <summary>Granted items that are left out of the displayed balances until <see cref="Land"/> is called for them.</summary>
public sealed class PendingPrize(IEnumerable<GameItem> items)
{
    private readonly Dictionary<GameItem, Disposable> hiddenAmounts =
        items.ToDictionary(item => item, item => MainTopBarManager.HideAmount(item.id, item.amount));

    public void Land(GameItem item)
    {
        if (hiddenAmounts.Remove(item, out var hold)) hold.Dispose();
    }

    public void LandAll()
    {
        foreach (var item in hiddenAmounts.Keys.ToArray()) Land(item);
    }
}
