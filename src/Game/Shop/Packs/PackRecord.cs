namespace Vantoria.Shop;

/// <summary>Stores when a pack was offered and bought. Each implementation keeps this data in a different place.</summary>
public interface IPackRecord
{
    string packId { get; }

    /// <summary>True if the pack was offered at least once.</summary>
    bool isStarted { get; set; }

    /// <summary>Start of the current or last offer.</summary>
    DateTime StartTime { get; set; }

    DateTime ExpirationTime { get; set; }

    /// <summary>Time of the last purchase, or DateTime.MinValue if there was none.</summary>
    DateTime PurchaseTime { get; set; }
}

public static class PackRecordExtension
{
    extension(IPackRecord pack)
    {
        public bool IsRunning => pack.isStarted && !pack.IsBought && Clock.Now <= pack.ExpirationTime;

        /// <summary>Time when the last offer was bought or expired. Null if an offer is running or none has started.</summary>
        public DateTime? StopTime =>
            pack.IsBought ? pack.PurchaseTime
            : pack.isStarted && pack.ExpirationTime < Clock.Now ? pack.ExpirationTime
            : null;

        /// <summary>True if the current offer was bought.</summary>
        private bool IsBought =>
            // Times are saved in whole seconds, so a purchase can have the same time as the start.
            pack.PurchaseTime > DateTime.MinValue && pack.PurchaseTime >= pack.StartTime;

        public void Start(TimeSpan duration)
        {
            pack.isStarted = true;
            pack.StartTime = Clock.Now;
            pack.ExpirationTime = pack.StartTime + duration;
        }

        public void SetPurchased() => pack.PurchaseTime = Clock.Now;
    }
}

/// <summary>A pack's record as read from the save. Changes to it are not saved.</summary>
public sealed class PackSgData(string packId) : IPackRecord
{
    public string packId { get; } = packId;
    public bool isStarted { get; set; }
    public DateTime StartTime { get; set; }
    public DateTime ExpirationTime { get; set; }
    public DateTime PurchaseTime { get; set; }
}
