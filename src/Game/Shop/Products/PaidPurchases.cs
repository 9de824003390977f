using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>
/// Purchases that are paid. Each stands on the disk before its goods are granted, and goes at the moment in which they come, so that
/// a game that is killed at any time has the money's worth when it next starts, and once.
/// </summary>
public static class PaidPurchases
{
    private static List<GameItem>? late;

    static PaidPurchases() => Statics.OnReset(() => late = null);

    private static SGNode Node => SaveGame.Default["purchase"]["paid"];

    /// <summary>Whether the player has paid for this product and gets its goods only at the next start.</summary>
    internal static bool IsWaiting(string productId) => Node.HasChildValue(productId);

    /// <summary>Answers what the player got. None when the goods must wait for the next start.</summary>
    internal static List<GameItem>? GrantNew(string productId)
    {
        var paid = Node.AddChildValue(productId);
        SaveGame.Default.SaveAllChangesImmediately();
        return Grant(paid);
    }

    /// <summary>For the start of the game: grants what the last run could not.</summary>
    public static void GrantLate()
    {
        foreach (var paid in Node.ToArray())
            SafeCall.Run(() =>
            {
                if (Grant(paid) is { } got) (late ??= []).AddListItemMerge(got);
            });
    }

    /// <summary>For the one who tells the player: what <see cref="GrantLate"/> brought, or none when there was nothing to grant.</summary>
    internal static List<GameItem>? TakeLate()
    {
        var taken = late;
        late = null;
        return taken;
    }

    private static List<GameItem>? Grant(SGNode paid)
    {
        var productId = paid.StringValue;
        if (ProcessPurchase.Process(productId, paid.Delete) is not { } got)
        {
            Log.Error($"\"{productId}\" is paid, but its goods could not be granted. The next start of the game tries again.");
            return null;
        }
        GlobalStream.Store.onPurchase.Emit(new(productId, true));
        return got;
    }
}
