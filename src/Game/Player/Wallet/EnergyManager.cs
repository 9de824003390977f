using System.Collections;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Restores energy over time, even while the game is closed.</summary>
public sealed class EnergyManager : Singleton<EnergyManager>
{
    internal const int SecondsBetweenCounts = 60;

    private Routine? timer;

    public static EnergyManager? Instance => InstanceOrNull;

    public int m_recoveryPerSeconds { get; init; } = 300;
    public int m_amountEnergyPerRecovery { get; init; } = 5;

    public double RecoveryPerMinute => m_amountEnergyPerRecovery * 60.0 / m_recoveryPerSeconds;

    /// <summary>Seconds until the next recovery. 0 or less if it is due.</summary>
    public long GetTimeRemainingToRecovery() => m_recoveryPerSeconds - EnergyDI.GetSecondsSinceRecovery();

    /// <summary>Seconds until energy is full. 0 or less if energy is at or above its maximum.</summary>
    public long GetTimeRemainingToRecoveryFull()
    {
        var missing = EnergyDI.MaxAmount - EnergyDI.Amount;
        var recoveries = (long)MathF.Ceiling(missing / (float)m_amountEnergyPerRecovery);
        return m_recoveryPerSeconds * recoveries - EnergyDI.GetSecondsSinceRecovery();
    }

    protected override string DuplicateMessage => "Chỉ nên có một EnergyManager ---> xóa";

    protected override void OnStart() => StartRoutine(BeginAfterLogin());

    private IEnumerator BeginAfterLogin()
    {
        while (!SaveGame.IsDefaultLoggedIn) yield return null;
        EnergyDI.onAmountChanged.SubscribeUntilDestroy(energy => RestartTimer(energy.currentEnergy < energy.maxEnergy), this);
        // A higher VIP level raises the maximum, so energy may have to recover again.
        VipDI.onVipPointChanged.SubscribeUntilDestroy(_ => RestartTimerIfNotFull(), this);
        if (!AddRecoveredEnergy()) RestartTimerIfNotFull();
        while (true)
        {
            yield return new WaitRealSeconds(SecondsBetweenCounts);
            EnergyDI.CountInfiniteSeconds(SecondsBetweenCounts);
        }
    }

    /// <summary>Adds the energy for the time since the last recovery. Returns true if any was added.</summary>
    private bool AddRecoveredEnergy()
    {
        var recoveries = EnergyDI.GetSecondsSinceRecovery() / m_recoveryPerSeconds;
        var before = EnergyDI.Amount;
        EnergyDI.RecoveryEnergy((int)Math.Min(recoveries * m_amountEnergyPerRecovery, EnergyDI.MaxAmount));
        return EnergyDI.Amount != before;
    }

    private void RestartTimerIfNotFull() => RestartTimer(EnergyDI.Amount < EnergyDI.MaxAmount);

    private void RestartTimer(bool isWaiting)
    {
        timer?.Stop();
        timer = isWaiting ? StartRoutine(WaitForRecovery()) : null;
    }

    private IEnumerator WaitForRecovery()
    {
        // Wait at least once: if this routine finished inside StartRoutine, RestartTimer would store it as a running timer.
        // Wait at most 1 s before checking the clock again, because waits are paused while another window has the focus.
        do yield return new WaitRealSeconds(Math.Clamp(GetTimeRemainingToRecovery(), 0f, 1f));
        while (GetTimeRemainingToRecovery() > 0);
        // Clear the field first. Adding energy calls RestartTimer, which would otherwise stop this routine.
        timer = null;
        Log.Info("Recovery Energy");
        AddRecoveredEnergy();
    }
}
