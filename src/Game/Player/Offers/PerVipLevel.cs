namespace Vantoria.Player;

/// <summary>Caches a value that depends only on the VIP level.</summary>
internal sealed class PerVipLevel<T>(Func<T> calculate) where T : class
{
    private int level;
    private T? cached;

    public T Value
    {
        get
        {
            var now = VipDI.GetCurrentLevel();
            if (cached is null || level != now) (level, cached) = (now, calculate());
            return cached;
        }
    }
}
