using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>What begins anew with each day.</summary>
public static class DayChange
{
    private static SGNode DayOfRecord => SaveGame.Default["time_online"]["day_of_record"];

    /// <summary>Does it once a day, however often it is asked, and answers whether this was the time.</summary>
    public static bool RunIfNewDay()
    {
        lock (SaveGame.Default)
        {
            if (GameDay.IsToday(DayOfRecord.DateValue)) return false;
            DayOfRecord.DateValue = GameDay.Today;
            OpenGameDI.IncreaseNumberOfDayOpenGame();
            PriceAdsDI.ResetAllBuyWithAdsInfo();
            EnergyDI.ResetNewDay();
            return true;
        }
    }
}
