namespace Vantoria.Battle;

/// <summary>Base class for components that make an enemy drop pickups.</summary>
public abstract class EnemyDrop : Component
{
    public required ObjectDamageable damageable;

    public abstract EnemyDropData? dropDataOriginal { get; }

    /// <summary>Sets the drop data. Returns false and changes nothing if this component needs another type of data.</summary>
    public abstract bool SetDropData(EnemyDropData? data);

    protected static bool TrySetData<T>(EnemyDropData? data, ref T? currentData, string errorMessage) where T : EnemyDropData
    {
        if (data is not null and not T)
        {
            Log.Error(errorMessage);
            return false;
        }
        currentData = (T?)data;
        return true;
    }
}

/// <summary>Decides at random what an ordinary enemy drops when it dies.</summary>
public sealed class EnemyDropClassic : EnemyDrop
{
    /// <summary>Probability in percent that an enemy drops a drone instead of the other pickups.</summary>
    private const float DroneDropPercent = 5f;

    public EnemyDropDataClassic? dropData = new() { dropDataType = EnemyDropDataType.Classic };

    public override EnemyDropData? dropDataOriginal => dropData;

    public override bool SetDropData(EnemyDropData? data) => TrySetData(data, ref dropData, "EnemyDropClassic cần EnemyDropDataClassic!");

    protected override void OnWake() => damageable.Events.OnTakeDamage.Add(result =>
    {
        if (result.resultType == DamageResultType.Dead) Drop();
    });

    private void Drop()
    {
        if (DropItemManager.Instance is not { } drops) return;
        var position = Transform.Position;
        if (GlobalVariable.Battle.IsEquipSuperPower && !GlobalVariable.Battle.droppedSuperPowerEquipped)
        {
            GlobalVariable.Battle.droppedSuperPowerEquipped = true;
            drops.DropSuperPower(position);
        }
        else if (GlobalVariable.Battle.IsEquipBulletLevelUp && !GlobalVariable.Battle.droppedBulletLevelUpEquipped)
        {
            GlobalVariable.Battle.droppedBulletLevelUpEquipped = true;
            drops.DropBulletLevelUp(position);
        }
        else if (dropData is { isDrop: true } data)
        {
            DropConfigured(drops, data, position);
        }
    }

    private static void DropConfigured(DropItemManager drops, EnemyDropDataClassic data, Vector2 position)
    {
        switch (data.dropBonusEnemy)
        {
            case 0: break;
            case EnemyGift.BulletLevelUp: drops.DropBulletLevelUp(position); return;
            case EnemyGift.SuperPower: drops.DropSuperPower(position); return;
            default: Log.Error("Chưa code loại dropBonusEnemy này: " + data.dropBonusEnemy); return;
        }
        var roll = Rng.Range(0f, 100f);
        if (roll > data.percentDrop)
        {
            if (roll <= data.percentDrop + DroneDropPercent) drops.DropDroneUnlockedWithTimePass(position);
            return;
        }
        if (data.dropType == EnemyGift.SuperPower) drops.DropSuperPowerWithTimePass(position);
        else if (data.dropType == EnemyGift.BulletLevelUp) drops.DropBulletLevelUpWithTimePass(position);
        else if (data.percentDrop >= EnemyGift.HighPercent) DropStrong(drops, position);
        else DropMixed(drops, position);
    }

    private static void DropStrong(DropItemManager drops, Vector2 position)
    {
        if (Rng.Range(0f, 100f) < 25f) drops.DropSuperPowerWithTimePass(position);
        else drops.DropBulletLevelUpWithTimePass(position);
    }

    /// <summary>Drops a random pickup. If the ship's bullets are fully upgraded, always drops the pickup for changing to another ship.</summary>
    private static void DropMixed(DropItemManager drops, Vector2 position)
    {
        if (PlayerShipSingleton.GetShipObject(0)?.Get<ObjectAttribute>() is not { } ship) return;
        if (PlayerShipSingleton.listShip.Count > 1) Log.Error("Chưa code TH có 2 player trở lên -> lấy player 1");
        var roll = Rng.Range(0f, 100f);
        if (ship.ListAttribute.GetFillValueNormalized(AttributeId.BulletLevel) >= 1f || roll < 35f) drops.DropShipWithTimePass(position);
        else if (roll < 60f) drops.DropDroneUnlockedWithTimePass(position);
        else drops.DropBulletLevelUpWithTimePass(position);
    }
}

/// <summary>Makes a boss drop pickups at random while it takes damage.</summary>
public sealed class EnemyDropBossClassic : EnemyDrop
{
    private float lastTimeDrop = -999f;

    public EnemyDropDataBossClassic? dropData = new() { dropDataType = EnemyDropDataType.BossClassic };

    /// <summary>Minimum seconds between two drop rolls.</summary>
    public float restTimeDrop = 5f;

    public override EnemyDropData? dropDataOriginal => dropData;

    public override bool SetDropData(EnemyDropData? data) => TrySetData(data, ref dropData, "EnemyDropBossClassic cần EnemyDropDataBossClassic!");

    protected override void OnWake() => damageable.Events.OnTakeDamage.Add(result =>
    {
        if (result.resultType == DamageResultType.Dead)
        {
            if (GlobalVariable.gameModeTypeSelected is GameModeType.Campaign or GameModeType.BossBattle)
                Log.Info("Drop Gem Here...nhưng chưa code :)))");
            return;
        }
        if (Time.Now - lastTimeDrop <= restTimeDrop) return;
        lastTimeDrop = Time.Now;
        Drop();
    });

    private void Drop()
    {
        if (dropData is not { isDrop: true } data || DropItemManager.Instance is not { } drops) return;
        if (Rng.Range(0f, 100f) < data.percentDrop) drops.DropShipWithTimePass(Transform.Position);
        else if (Rng.Range(0f, 100f) < 5f) drops.DropDroneUnlockedWithTimePass(Transform.Position);
    }
}
