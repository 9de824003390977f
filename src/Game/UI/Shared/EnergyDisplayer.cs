using System.Collections;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Shows the player's energy and the time until more is restored.</summary>
public sealed class EnergyDisplayer : Component
{
    private readonly Disposables disposables = new();
    private Routine? crRecovery;
    private Routine? crInfinite;

    public required SceneObject energyConainer;
    public required Label m_textEnergy;
    public required Label m_textTimeRemainingRecoveryEnergy;
    public required SceneObject infiniteEnergyConainer;
    public required Label m_textTimeRemainingInfiniteEnergy;

    protected override void OnWake()
    {
        EnergyDI.onAmountChanged.Subscribe(OnEnergyChanged).AddTo(disposables);
        EnergyDI.onInfiniteChanged.Subscribe(_ => OnInfiniteEnergyChanged()).AddTo(disposables);
        // A higher VIP level raises the maximum energy.
        VipDI.onVipPointChanged.Subscribe(_ => OnEnergyChanged(new(EnergyDI.MaxAmount, EnergyDI.Amount))).AddTo(disposables);
    }

    protected override void OnEnabled()
    {
        ShowAmount();
        CheckToUpdateTextTimeEnergy(EnergyDI.MaxAmount, EnergyDI.Amount);
        OnInfiniteEnergyChanged();
    }

    protected override void OnDestroyed() => disposables.Dispose();

    internal void ShowAmount() =>
        m_textEnergy.Text = $"{Math.Max(0f, EnergyDI.Amount - MainTopBarManager.GetHiddenAmount(EnergyDI.energyId))}/{EnergyDI.MaxAmount}";

    private void OnEnergyChanged(EnergyAmountChangedData data)
    {
        if (!IsActiveAndEnabled) return;
        StartRoutine(ShowAtEndOfFrame());
        CheckToUpdateTextTimeEnergy(data.maxEnergy, data.currentEnergy);
    }

    private IEnumerator ShowAtEndOfFrame()
    {
        yield return WaitEndOfFrame.Instance;
        ShowAmount();
    }

    private void CheckToUpdateTextTimeEnergy(int energyMax, int energy)
    {
        crRecovery?.Stop();
        m_textTimeRemainingRecoveryEnergy.Object.Active = energy < energyMax;
        if (energy < energyMax) crRecovery = StartRoutine(CountToRecovery());
    }

    private IEnumerator CountToRecovery()
    {
        while (EnergyManager.Instance?.GetTimeRemainingToRecovery() is > 0 and var seconds)
        {
            m_textTimeRemainingRecoveryEnergy.Text = $"{seconds / 60:00}:{seconds % 60:00}";
            yield return new WaitRealSeconds(1f);
        }
        m_textTimeRemainingRecoveryEnergy.Object.Active = false;
    }

    private void OnInfiniteEnergyChanged()
    {
        if (!IsActiveAndEnabled) return;
        crInfinite?.Stop();
        var isInfinite = EnergyDI.IsInfiniteEnergy;
        (energyConainer.Active, infiniteEnergyConainer.Active) = (!isInfinite, isInfinite);
        if (!isInfinite) return;
        var ends = !EnergyDI.IsInfiniteEnergyForever;
        m_textTimeRemainingInfiniteEnergy.Object.Active = ends;
        if (ends) crInfinite = StartRoutine(CountInfinite());
    }

    private IEnumerator CountInfinite()
    {
        while (EnergyDI.GetTimeInfiniteEnergyRemaining() is var left && left > TimeSpan.Zero)
        {
            m_textTimeRemainingInfiniteEnergy.Text = ExpirationTimeDisplayer.ToClock(left);
            yield return new WaitRealSeconds(1f);
        }
        crInfinite = null;
        OnInfiniteEnergyChanged();
    }
}

/// <summary>Shows the time left until an offer ends.</summary>
public sealed class ExpirationTimeDisplayer : Component
{
    private Routine? countdown;

    private bool isExpiryReported;

    public required Label textTime;

    /// <summary>Formats the time left.</summary>
    public Func<TimeSpan, string> format { get; init; } = ToClock;

    /// <summary>Called once when the time runs out, or as soon as the display starts if the time has already run out.</summary>
    public Action? onExpired;

    public DateTime expirationTime { get; set; } = Clock.Now.AddDays(99);

    public bool IsExpired => Clock.Now > expirationTime;

    /// <summary>Formats a time as hours, minutes and seconds. The hours can exceed 24.</summary>
    public static string ToClock(TimeSpan left) =>
        left < TimeSpan.Zero ? "00:00:00" : $"{(int)left.TotalHours:00}:{left.Minutes:00}:{left.Seconds:00}";

    /// <summary>Formats a time of at least a day like "6d 23:59:59", and a shorter time with <see cref="ToClock"/>.</summary>
    public static string ToClockWithDays(TimeSpan left) => left.TotalDays < 1 ? ToClock(left) : ToDaysAndClock(left);

    /// <summary>Formats a time like "6d 23:59:59", with "0d" if less than a day is left.</summary>
    public static string ToDaysAndClock(TimeSpan left)
    {
        if (left < TimeSpan.Zero) left = TimeSpan.Zero;
        // Some pages of the developer gallery open before a language is set.
        var days = LocalizationManager.CurrentLanguageId is null ? null : LocalizationManager.GetText("x d");
        return $"{StringFormat.FormatOrKeep(days ?? "{0}d", [left.Days])} {left.Hours:00}:{left.Minutes:00}:{left.Seconds:00}";
    }

    public void SetExpirationTime(DateTime fromTime, int durationHours) => expirationTime = fromTime.AddHours(durationHours);

    public void StartDisplay()
    {
        countdown?.Stop();
        isExpiryReported = false;
        if (Object.ActiveInHierarchy) countdown = StartRoutine(Run());
    }

    protected override void OnEnabled() => StartDisplay();

    private IEnumerator Run()
    {
        while (true)
        {
            var left = expirationTime - Clock.Now;
            textTime.Text = format(left);
            if (IsExpired && !isExpiryReported)
            {
                isExpiryReported = true;
                onExpired?.Invoke();
            }
            yield return new WaitRealSeconds(1f);
        }
    }
}
