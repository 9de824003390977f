using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for battles that cannot be lost, because every revive is free.</summary>
public abstract class PracticeModeManager : BattleModeManager
{
    private const int Coins = 100;

    private bool isPaid;

    protected abstract string Where { get; }

    /// <summary>Returns the hit points of the wave's boss. Null if there is none.</summary>
    /// <param name="wave">Number of the wave, starting at 1.</param>
    protected abstract float? GetBossHp(int wave);

    protected override void OnWake()
    {
        base.OnWake();
        popupWin.SetActiveButtonReplayActive(false);
        popupPause.SetActiveButtonReplay(false);
    }

    protected override void OnDestroyed()
    {
        DropItemManager.Instance?.RemoveOnlyDropShipId();
        DropItemManager.Instance?.RemoveOnlyDropDroneId();
    }

    protected override void OnStartAdditionEnemy(SceneObject enemy)
    {
        if (!IsBoss(enemy)) return;
        var wave = currentWaveIndex + 1;
        if (GetBossHp(wave) is not { } hp)
        {
            Log.Error("Chưa code mod hp cho boss ở wave này: " + wave, this);
            return;
        }
        var boss = enemy.Require<ObjectAttribute>().ListAttribute;
        boss.SetBaseValueRoot(AttributeId.Hp, hp);
        boss.ResetFillValue(AttributeId.Hp);
    }

    protected override IEnumerator AfterDeath()
    {
        Revive();
        yield break;
    }

    protected override IEnumerator AfterWin()
    {
        PayOnce();
        popupWin.Show(battleStatus);
        yield break;
    }

    protected virtual void Pay() => MoneyDI.PlusCoin(Coins, Where, "win reward");

    protected sealed override void PayOnce()
    {
        if (isPaid) return;
        isPaid = true;
        battleStatus.totalCoin = Coins;
        Pay();
    }
}
