namespace Vantoria.Battle;

/// <summary>Base class for components that remove an enemy when it dies or leaves the screen.</summary>
public abstract class EnemyDead : Component
{
    private bool resetFirstTime;

    public Listeners<EnemyDeadInfo> onDead { get; } = [];

    public bool IsDead { get; private set; }

    public void Dead(SceneObject? killer) => Die(killer, ExecuteDead);

    public void DeadSilent(SceneObject? killer) => Die(killer, ExecuteDeadSilent);

    /// <summary>Restores the initial hit points. Only the first call affects a living enemy, so later calls do not heal it.</summary>
    public void ResetDead()
    {
        if (!IsDead && resetFirstTime) return;
        resetFirstTime = true;
        ExecuteResetDead();
    }

    protected abstract void ExecuteDead();

    protected virtual void ExecuteDeadSilent() => Object.Destroy();

    protected abstract void ExecuteResetDead();

    private void Die(SceneObject? killer, Action execute)
    {
        if (IsDead) return;
        IsDead = true;
        // If the action fails, the object may stay alive, and then the wave would never end.
        if (!SafeCall.Run(execute, this)) Object.Destroy();
        // The object exists until the end of this frame, so listeners can still read its components.
        var info = new EnemyDeadInfo { enemy = Object, killer = killer };
        onDead.InvokeSafely(this, info);
        GlobalStream.Battle.onEnemyDead.Emit(info);
    }
}

/// <summary>Makes an enemy explode and disappear when it dies.</summary>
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

/// <summary>Handles the death of an enemy with several parts. The enemy dies with its last part.</summary>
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

    private float HpPerPart => mainAttribute.ListAttribute.GetFillValue(AttributeId.Hp) / listPartInfo.Count;

    protected override void OnWake()
    {
        foreach (var part in listPartInfo) part.damageable.Events.OnTakeDamage.Add(result => OnPartDamaged(part, result));
        listPartInfoLiving = [.. listPartInfo];
    }

    protected override void OnStart()
    {
        foreach (var part in listPartInfo) UpdateHpBar(part);
    }

    protected override void ExecuteDead()
    {
        foreach (var part in listPartInfoLiving)
            if (part.damageable.IsAlive()) DestroyPart(part);
        listPartInfoLiving.Clear();
        // All parts are destroyed, so destroy the object that controls them, too. Otherwise, it would keep attacking.
        Object.Destroy();
    }

    protected override void ExecuteResetDead() => Log.Error("Hiện tại chưa hỗ trợ reset cho kiểu này!", this);

    private void OnPartDamaged(PartInfo part, DamageResult result)
    {
        if (!listPartInfoLiving.Contains(part)) return;
        part.hpLost += result.HpLost;
        if (part.hpLost >= HpPerPart || result.resultType == DamageResultType.Dead)
        {
            DestroyPart(part);
            listPartInfoLiving.Remove(part);
            if (listPartInfoLiving.Count == 0) Dead(result.damageMessage?.owner);
        }
        UpdateHpBar(part);
    }

    private void DestroyPart(PartInfo part)
    {
        death.SetOff(part.damageable.Transform.Position);
        foreach (var combat in part.damageable.Object.GetAllInChildren<EnemyCombat>()) combat.EndCombat(true);
        part.damageable.Object.Destroy();
    }

    private void UpdateHpBar(PartInfo part)
    {
        if (part.hpFillTransform is not { } bar || HpPerPart <= 0f) return;
        bar.LocalScale = bar.LocalScale with { X = MathF.Max(HpPerPart - part.hpLost, 0f) / HpPerPart };
    }
}
