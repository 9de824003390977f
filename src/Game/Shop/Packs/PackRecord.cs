namespace Vantoria.Shop;

/// <summary>When a pack was offered and when it was bought, wherever that is kept.</summary>
public interface IPackRecord
{
    string packId { get; }

    /// <summary>It was offered at least once.</summary>
    bool isStarted { get; set; }

    /// <summary>Of the present or the last offer.</summary>
    DateTime StartTime { get; set; }

    DateTime ExpirationTime { get; set; }

    /// <summary>Long ago for a pack that was never bought.</summary>
    DateTime PurchaseTime { get; set; }
}

public static class PackRecordExtension
{
    extension(IPackRecord pack)
    {
        public bool IsRunning => pack.isStarted && !pack.IsBought && Clock.Now <= pack.ExpirationTime;

        /// <summary>When the last offer ended; none while one runs and before the first.</summary>
        public DateTime? StopTime =>
            pack.IsBought ? pack.PurchaseTime
            : pack.isStarted && pack.ExpirationTime < Clock.Now ? pack.ExpirationTime
            : null;

        /// <summary>Times are kept in whole seconds, so one that is bought at once has both in the same.</summary>
        private bool IsBought => pack.PurchaseTime > DateTime.MinValue && pack.PurchaseTime >= pack.StartTime;

        public void Start(TimeSpan duration)
        {
            pack.isStarted = true;
            pack.StartTime = Clock.Now;
            pack.ExpirationTime = pack.StartTime + duration;
        }

        public void SetPurchased() => pack.PurchaseTime = Clock.Now;
    }
}

/// <summary>What the save knows of one pack. Changes to it stay in memory.</summary>
public sealed class PackSgData(string packId) : IPackRecord
{
    public string packId { get; } = packId;
    public bool isStarted { get; set; }
    public DateTime StartTime { get; set; }
    public DateTime ExpirationTime { get; set; }
    public DateTime PurchaseTime { get; set; }
}
