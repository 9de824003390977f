using System.Collections;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Player;

/// <summary>Counts how long the game has been open today, and detects new days.</summary>
public sealed class TimeOnlineManager : Singleton<TimeOnlineManager>
{
    private const string OnlineEvent = "online";
    private int m_secondsUnSaved;

    public static TimeOnlineManager? Instance => InstanceOrNull;

    public static int GetSecondsOnline => TimeOnlineDI.SecondsOnlineInDay + (InstanceOrNull?.m_secondsUnSaved ?? 0);

    public static int GetMinutesOnline => GetSecondsOnline / 60;

    public float m_savePerSeconds { get; init; } = 10f;

    protected override string DuplicateMessage => "Chỉ nên có một TimeOnlineManager ---> xóa";

    protected override void OnSingletonWake() => TimeOnlineDI.onResetDay.SubscribeUntilDestroy(() => m_secondsUnSaved = 0, this);

    protected override void OnStart() => StartRoutine(CountSeconds());

    private IEnumerator CountSeconds()
    {
        while (!SaveGame.IsDefaultLoggedIn) yield return null;
        DayChange.RunIfNewDay();
        // Schedule each tick from the previous one, so that delays do not add up. Skip ticks missed during sleep.
        for (var next = Time.ExactUnscaledNow + 1; ; next = Math.Max(next + 1, Time.ExactUnscaledNow))
        {
            yield return new WaitForSecondsUnscaledTime((float)Math.Max(0, next - Time.ExactUnscaledNow));
            // The developer gallery can log the player out while the game runs.
            if (SaveGame.IsDefaultLoggedIn) UpdatePerSecond();
        }
    }

    private void UpdatePerSecond()
    {
        m_secondsUnSaved++;
        if (DayChange.RunIfNewDay()) Log.Info("Reset Time Online");
        if (m_secondsUnSaved < m_savePerSeconds) return;
        var seconds = m_secondsUnSaved;
        m_secondsUnSaved = 0;
        TimeOnlineDI.PlusTimeOnline(seconds);
        UEHistory.PlusAmountToday(OnlineEvent, seconds);
    }
}
