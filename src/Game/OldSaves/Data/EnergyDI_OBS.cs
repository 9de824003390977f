using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.OldSaves;

public sealed class EnergyDM
{
    public int energy = 20;
    public string lastTimeRecovery = OldTime.Never(7, 15);
    public bool infiniteEnergyForever;
    public string infiniteEnergyExpirationTime = OldTime.Never(7, 15);
    public string timeOfRecord = OldTime.Never(7, 15);
    public int boughtWithGemToday;

    public DateTime LastTimeRecovery { get => OldTime.Read(lastTimeRecovery); set => lastTimeRecovery = OldTime.Write(value); }

    public DateTime InfiniteEnergyExpirationTime
    {
        get => OldTime.Read(infiniteEnergyExpirationTime);
        set => infiniteEnergyExpirationTime = OldTime.Write(value);
    }

    public DateTime TimeOfRecord { get => OldTime.Read(timeOfRecord); set => timeOfRecord = OldTime.Write(value); }
}

/// <summary>Reads and writes the player's energy in the legacy save. Energy only recovers when <see cref="RecoveryEnergy"/> is called.</summary>
public static class EnergyDI_OBS
{
    public const string m_energyID = "energy";
    public const string m_notifyIDFullEnergy = EnergyDI.notifyIDFullEnergy;
    public const int m_defaultEnergy = 100;

    public static readonly Subject<EnergyAmountChangedData> onAmountChanged = new();
    public static readonly Subject<EnergyInfiniteChangedData> onInfiniteChanged = new();

    private static readonly OldDocument<EnergyDM> Document = new(m_energyID, CreateDefault);

    public static string energyId => m_energyID;
    public static string fullEnergyTitle => EnergyDI.fullEnergyTitle;
    public static string fullEnergyBody => EnergyDI.fullEnergyBody;

    public static int Energy => Load().energy;

    /// <summary>Maximum energy, including the VIP bonus from the current save.</summary>
    public static int EnergyMax => m_defaultEnergy + VipDI.GetBenefitValueInt(VipBenefitLibrary.increase_max_energy);

    /// <summary>Returns the maximum energy with the bonuses of all character levels up to the given one.</summary>
    public static int CalculateEnergyMax(int characterLevel) => m_defaultEnergy
        + (int)(GameDataDB.DBManager.GetObject("SELECT sum(energy) FROM character_level WHERE level <= ?", characterLevel) as long? ?? 0);

    public static string GetPath() => m_energyID;

    public static EnergyDM Load() => Document.Load();

    public static void Save(EnergyDM dataModel) => Document.Save(dataModel);

    public static EnergyDM CreateDefault() => new() { energy = m_defaultEnergy };

    public static void GetAmountOnMax(out float amount, out float max) => (amount, max) = (Energy, EnergyMax);

    public static string GetStringAmountOnMax() => $"{Energy}/{EnergyMax}";

    /// <summary>Adds energy without an upper limit.</summary>
    public static void PlusEnergy(int amount)
    {
        var now = Document.Change(data => data.energy += amount).energy;
        onAmountChanged.Emit(new(EnergyMax, now));
        if (now >= EnergyMax) IReminders.Service?.Delete(m_notifyIDFullEnergy);
    }

    /// <summary>Spends energy. Returns false and changes nothing if there is too little.</summary>
    public static bool MinusEnergy(int amount)
    {
        if (amount == 0) return true;
        var data = Load();
        if (IsInfiniteEnergy(data)) return true;
        if (amount < 0 || data.energy < amount) return false;
        var (before, max) = (data.energy, EnergyMax);
        data.energy -= amount;
        if (before >= max && data.energy < max) SetLastTimeRecovery_NoSave(data);
        Save(data);
        SaveGameObs.UE?.PlusAmountToday(UEHLibrary.suDungEnergy, amount);
        onAmountChanged.Emit(new(max, data.energy));
        if (data.energy < max) ScheduleNotificationFullEnergy();
        return true;
    }

    /// <summary>Adds recovered energy to the player's energy, up to the maximum.</summary>
    public static void RecoveryEnergy(int amount)
    {
        var max = EnergyMax;
        if (amount <= 0 || Energy >= max) return;
        var now = Document.Change(data =>
        {
            data.energy = (int)Math.Min((long)data.energy + amount, max);
            SetLastTimeRecovery_NoSave(data);
        }).energy;
        onAmountChanged.Emit(new(max, now));
    }

    public static DateTime GetLastTimeRecovery() => Load().LastTimeRecovery;

    public static void SetLastTimeRecovery_NoSave(EnergyDM dataModel) => dataModel.LastTimeRecovery = Clock.Now;

    public static bool IsInfiniteEnergy(EnergyDM dataModel) => dataModel.infiniteEnergyForever || dataModel.InfiniteEnergyExpirationTime > Clock.Now;

    public static bool IsInfiniteEnergy() => IsInfiniteEnergy(Load());

    public static bool IsInfiniteEnergyForever() => Load().infiniteEnergyForever;

    public static TimeSpan GetTimeInfiniteEnergyRemaining() =>
        Load().InfiniteEnergyExpirationTime - Clock.Now is var left && left > TimeSpan.Zero ? left : TimeSpan.Zero;

    public static void AddInfiniteEnergyDay(int day) => AddInfiniteEnergy(TimeSpan.FromDays(day));

    public static void AddInfiniteEnergySeconds(int seconds) => AddInfiniteEnergy(TimeSpan.FromSeconds(seconds));

    public static void SetInfiniteEnergyForever(bool status) => EmitInfiniteChanged(Document.Change(data => data.infiniteEnergyForever = status));

    public static void ResetNewDay() => Document.Change(data => (data.TimeOfRecord, data.boughtWithGemToday) = (Clock.Now, 0));

    public static int GetNumberOfTimesBoughtWithGemToday() => Load().boughtWithGemToday;

    public static void IncreaseBoughtWithGemToday() => Document.Change(data => data.boughtWithGemToday++);

    /// <summary>Schedules the notification for full energy, based on the new save, not on this legacy one.</summary>
    public static void ScheduleNotificationFullEnergy() => EnergyDI.ScheduleNotificationFullEnergy();

    public static DateTime FixFireTimeIgnoreNightTime(DateTime fireTime) => EnergyDI.FixFireTimeIgnoreNightTime(fireTime);

    private static void AddInfiniteEnergy(TimeSpan time) => EmitInfiniteChanged(Document.Change(data =>
        data.InfiniteEnergyExpirationTime = (IsRunning(data) ? data.InfiniteEnergyExpirationTime : Clock.Now) + time));

    private static bool IsRunning(EnergyDM data) => data.InfiniteEnergyExpirationTime > Clock.Now;

    private static void EmitInfiniteChanged(EnergyDM data) =>
        onInfiniteChanged.Emit(new(data.infiniteEnergyForever, data.InfiniteEnergyExpirationTime));
}
