using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Runs everything that has to happen once a day.</summary>
public static class DayChange
{
    static DayChange() => Statics.OnReset(() => steps = []);

    /// <summary>Actions that run once a day, in this order.</summary>
    public static Action[] steps { get; set; } = [];

    /// <summary>Runs all <see cref="steps"/> if the date has changed since they last ran, even to an earlier date. Returns true if they ran.</summary>
    public static bool RunIfNewDay()
    {
        lock (SaveGame.Default)
        {
            if (TimeOnlineDI.DayOfRecord == Clock.Today) return false;
            GameDay.Update();
            TimeOnlineDI.ResetTimeOnline();
            Log.Info("On Reset New Day");
            foreach (var step in steps) SafeCall.Run(step);
        }
        TimeOnlineDI.onResetDay.Emit();
        return true;
    }
}
