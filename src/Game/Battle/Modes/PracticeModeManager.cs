using System.Collections;

namespace Vantoria.Battle;

/// <summary>A battle that cannot be lost: each death is forgiven, nothing can be repeated, and the win pays a little.</summary>
public abstract class PracticeModeManager : BattleModeManager
{
    private const int Coins = 100;

    private bool isPaid;

    /// <summary>For the books.</summary>
    protected abstract string Where { get; }

    /// <summary>Few enough that he falls while the player still enjoys his guns; none for a wave that should have no boss.</summary>
    /// <param name="wave">Counted from 1.</param>
    protected abstract float? HpOfBoss(int wave);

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
        if (HpOfBoss(wave) is not { } hp)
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
