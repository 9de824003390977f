using System.Collections;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Gives energy back as time passes, also for the time when the game was closed.</summary>
public sealed class EnergyManager : Singleton<EnergyManager>
{
    internal const int SecondsBetweenCounts = 60;

    private Routine? timer;

    public static EnergyManager? Instance => InstanceOrNull;

    public int m_recoveryPerSeconds { get; init; } = 300;
    public int m_amountEnergyPerRecovery { get; init; } = 5;

    public double RecoveryPerMinute => m_amountEnergyPerRecovery * 60.0 / m_recoveryPerSeconds;

    /// <summary>In seconds; 0 or less when it is due.</summary>
    public long GetTimeRemainingToRecovery() => m_recoveryPerSeconds - EnergyDI.GetSecondsSinceRecovery();

    /// <summary>In seconds; 0 or less when energy is full.</summary>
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
        EnergyDI.onAmountChanged.SubscribeUntilDestroy(energy => Go(energy.currentEnergy < energy.maxEnergy), this);
        // A higher VIP level makes room for more.
        VipDI.onVipPointChanged.SubscribeUntilDestroy(_ => GoIfNotFull(), this);
        if (!CatchUp()) GoIfNotFull();
        while (true)
        {
            yield return new WaitRealSeconds(SecondsBetweenCounts);
            EnergyDI.CountPlayed(SecondsBetweenCounts);
        }
    }

    /// <summary>Gives what the time since the last recovery was worth, and tells whether that was anything.</summary>
    private bool CatchUp()
    {
        var recoveries = EnergyDI.GetSecondsSinceRecovery() / m_recoveryPerSeconds;
        var before = EnergyDI.Amount;
        EnergyDI.RecoveryEnergy((int)Math.Min(recoveries * m_amountEnergyPerRecovery, EnergyDI.MaxAmount));
        return EnergyDI.Amount != before;
    }

    private void GoIfNotFull() => Go(EnergyDI.Amount < EnergyDI.MaxAmount);

    private void Go(bool isWaiting)
    {
        timer?.Stop();
        timer = isWaiting ? StartRoutine(WaitForRecovery()) : null;
    }

    private IEnumerator WaitForRecovery()
    {
        // At least to the next frame, when this routine is known as the timer. By the clock: no frame comes while the player is in
        // another window.
        do yield return new WaitRealSeconds(Math.Clamp(GetTimeRemainingToRecovery(), 0f, 1f));
        while (GetTimeRemainingToRecovery() > 0);
        // The event of the recovery starts the next timer, and must not find this one.
        timer = null;
        Log.Info("Recovery Energy");
        CatchUp();
    }
}
