namespace Vantoria.Battle;

/// <summary>
/// The end of an enemy, told once: to the template's own listeners and to the battle. Whoever escapes ends silently and is told of all the same,
/// or its wave would wait for ever.
/// </summary>
public abstract class EnemyDead : Component
{
    private bool resetFirstTime;

    public Listeners<EnemyDeadInfo> onDead { get; } = [];

    public bool IsDead { get; private set; }

    /// <summary>Whoever is only a part of one enemy leaves it to the last part to tell the battle.</summary>
    protected virtual bool IsToldToBattle => true;

    public void Dead(SceneObject? killer) => End(killer, ExecuteDead);

    public void DeadSilent(SceneObject? killer) => End(killer, ExecuteDeadSilent);

    /// <summary>Makes a new enemy ready. It brings nobody back to life.</summary>
    public void ResetDead()
    {
        if (!IsDead && resetFirstTime) return;
        resetFirstTime = true;
        ExecuteResetDead();
    }

    protected abstract void ExecuteDead();

    protected virtual void ExecuteDeadSilent() => Object.Destroy();

    protected abstract void ExecuteResetDead();

    private void End(SceneObject? killer, Action execute)
    {
        if (IsDead) return;
        IsDead = true;
        // Whatever goes wrong in a death: a wave that never hears of it would never end.
        if (!SafeCall.Run(execute, this)) Object.Destroy();
        // The object is still there for the rest of the frame, so listeners can ask it who it was.
        var info = new EnemyDeadInfo { enemy = Object, killer = killer };
        onDead.InvokeSafely(this, info);
        if (IsToldToBattle) GlobalStream.Battle.onEnemyDead.Emit(info);
    }
}

/// <summary>Explodes and is gone.</summary>
public sealed class EnemyDeadNormal : EnemyDead
{
    public required ObjectDamageable damageable;
    public required Explosion death;

    protected override void OnWake() => damageable.Events.OnTakeDamage.Add(result =>
    {
        if (result.resultType == DamageResultType.Dead) Dead(result.damageMessage?.owner);
    });

    protected override void ExecuteDead()
    {
        death.SetOff(Transform.Position);
        Object.Destroy();
    }

    protected override void ExecuteResetDead() => damageable.ResetDamage();
}

/// <summary>An enemy of several parts with equal shares of its hit points. It is dead when the last part is.</summary>
public sealed class EnemyDeadMultiPart : EnemyDead
{
    public sealed class PartInfo
    {
        public required ObjectDamageable damageable;
        public Transform? hpFillTransform;
        public float hpLost;
    }

    private List<PartInfo> listPartInfoLiving = [];

    public required ObjectAttribute mainAttribute;
    public required List<PartInfo> listPartInfo;
    public required Explosion death;

    private float PartShare => mainAttribute.ListAttribute.GetFillValue(AttributeId.Hp) / listPartInfo.Count;

    protected override void OnWake()
    {
        foreach (var part in listPartInfo) part.damageable.Events.OnTakeDamage.Add(result => Hit(part, result));
        listPartInfoLiving = [.. listPartInfo];
    }

    protected override void OnStart()
    {
        foreach (var part in listPartInfo) ShowHp(part);
    }

    protected override void ExecuteDead()
    {
        foreach (var part in listPartInfoLiving)
            if (part.damageable.IsAlive()) EndPart(part);
        listPartInfoLiving.Clear();
        // What steers the parts must not strike on without them.
        Object.Destroy();
    }

    protected override void ExecuteResetDead()
    {
        foreach (var part in listPartInfo) part.damageable.ResetDamage();
    }

    private void Hit(PartInfo part, DamageResult result)
    {
        if (!listPartInfoLiving.Contains(part)) return;
        part.hpLost += result.HpLost;
        if (part.hpLost >= PartShare || result.resultType == DamageResultType.Dead)
        {
            EndPart(part);
            listPartInfoLiving.Remove(part);
            if (listPartInfoLiving.Count == 0) Dead(result.damageMessage?.owner);
        }
        ShowHp(part);
    }

    private void EndPart(PartInfo part)
    {
        death.SetOff(part.damageable.Transform.Position);
        foreach (var combat in part.damageable.Object.GetAllInChildren<EnemyCombat>()) combat.EndCombat(true);
        part.damageable.Object.Destroy();
    }

    private void ShowHp(PartInfo part)
    {
        if (part.hpFillTransform is not { } bar || PartShare <= 0f) return;
        bar.LocalScale = bar.LocalScale with { X = MathF.Max(PartShare - part.hpLost, 0f) / PartShare };
    }
}
