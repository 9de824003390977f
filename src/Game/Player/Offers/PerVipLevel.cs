namespace Vantoria.Player;

/// <summary>Something that follows from the VIP level alone, worked out once for each.</summary>
internal sealed class PerVipLevel<T>(Func<T> find) where T : class
{
    private int level;
    private T? known;

    public T Value
    {
        get
        {
            var now = VipDI.GetCurrentLevel();
            if (known is null || level != now) (level, known) = (now, find());
            return known;
        }
    }
}
