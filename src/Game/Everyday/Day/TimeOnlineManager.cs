using System.Collections;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Player;

/// <summary>Counts how long the game is open, and sees within a second that a new day has begun.</summary>
public sealed class TimeOnlineManager : OnlyOne<TimeOnlineManager>
{
    private const string OnlineEvent = "online";
    private int m_secondsUnSaved;

    public static TimeOnlineManager? Instance => Living;

    public static int GetSecondsOnline => TimeOnlineDI.SecondsOnlineInDay + (Living?.m_secondsUnSaved ?? 0);

    public static int GetMinutesOnline => GetSecondsOnline / 60;

    public float m_savePerSeconds { get; init; } = 10f;

    protected override string Refusal => "Chỉ nên có một TimeOnlineManager ---> xóa";

    protected override void OnAccepted() => DayChange.onNewDay.SubscribeUntilDestroy(() => m_secondsUnSaved = 0, this);

    protected override void OnStart() => StartRoutine(CountSeconds());

    private IEnumerator CountSeconds()
    {
        while (!SaveGame.IsDefaultLoggedIn) yield return null;
        DayChange.RunIfNewDay();
        var second = new WaitForSecondsUnscaledTime(1f);
        while (true)
        {
            yield return second;
            // The gallery's pages log in and out.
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
