using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>Stores paid purchases until their items are granted, so that each is granted exactly once.</summary>
public static class PaidPurchases
{
    private static List<GameItem>? late;

    static PaidPurchases() => Statics.OnReset(() => late = null);

    private static SGNode Node => SaveGame.Default["purchase"]["paid"];

    /// <summary>True if the player has paid for this product, but its items have not been granted yet.</summary>
    internal static bool IsWaiting(string productId) => Node.HasChildValue(productId);

    /// <summary>Saves a paid purchase and grants its items. Returns null if granting fails.</summary>
    internal static List<GameItem>? GrantNew(string productId)
    {
        var paid = Node.AddChildValue(productId);
        SaveGame.Default.SaveAllChangesImmediately();
        return Grant(paid);
    }

    /// <summary>Grants items that were paid for in an earlier session but not delivered. Called when the game starts.</summary>
    public static void GrantPending()
    {
        foreach (var paid in Node.ToArray())
            SafeCall.Run(() =>
            {
                if (Grant(paid) is { } got) (late ??= []).AddListItemMerge(got);
            });
    }

    /// <summary>Returns the items granted by <see cref="GrantPending"/>. Later calls return null.</summary>
    internal static List<GameItem>? TakeLate()
    {
        var taken = late;
        late = null;
        return taken;
    }

    private static List<GameItem>? Grant(SGNode paid)
    {
        var productId = paid.StringValue;
        // One save transaction grants the items and deletes the pending purchase, so a crash can neither lose nor duplicate the items.
        if (ProcessPurchase.Process(productId, paid.Delete) is not { } got)
        {
            Log.Error($"\"{productId}\" is paid, but its goods could not be granted. The next start of the game tries again.");
            return null;
        }
        GlobalStream.Store.onPurchase.Emit(new(productId, true));
        return got;
    }
}
