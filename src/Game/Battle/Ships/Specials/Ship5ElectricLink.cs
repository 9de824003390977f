using System.Collections;

namespace Vantoria.Battle;

/// <summary>Battery that forms one corner of the fifth ship's electric field.</summary>
public sealed class Ship5_Battery : Component
{
    private Tween? tweenMove;

    public required Collider collider2D;
    public Action<Collider>? onContact;

    public Tween DoMove(Vector2 endValue, float duration)
    {
        tweenMove?.Kill();
        return tweenMove = Transform.DoMove(endValue, duration);
    }

    protected override void OnDisabled() => tweenMove?.Kill();

    protected override void OnTriggerEnter(Collider other) => onContact?.Invoke(other);
}

/// <summary>Electric arc between two batteries. Its sprite and collider must be one unit long, because they are scaled to the distance.</summary>
public sealed class Ship5_ElectricLink : Component
{
    public Ship5_Battery? battery1;
    public Ship5_Battery? battery2;
    public Action<Collider>? onContact;

    public void UpdateLink()
    {
        if (battery1 is null || battery2 is null) return;
        var offset = battery2.Transform.Position - battery1.Transform.Position;
        Transform.SetPositionAndRotation(battery1.Transform.Position, Vector2.UnitX.AngleTo(offset));
        Transform.LocalScale = Transform.LocalScale with { X = offset.Length() };
    }

    protected override void OnUpdate() => UpdateLink();

    protected override void OnTriggerEnter(Collider other) => onContact?.Invoke(other);
}

/// <summary>Special attack of the fifth ship: linked batteries that explode when an enemy touches them.</summary>
public sealed class Ship5_EvolutionCombat_ElectricLink : ShipSpecialWithDamage
{
    /// <summary>Damage that kills anything, but stays finite when damage multipliers and defences are applied.</summary>
    private const float LethalDamage = 1e30f;

    private const float FlightDuration = 1f, BatteryIntervalSeconds = 0.2f, EdgeMargin = 0.5f, MinDistance = 2f;
    private const int MaxAttempts = 200;

    private readonly List<Ship5_Battery> listBattery = [];
    private readonly List<Ship5_ElectricLink> listElectricLink = [];
    private readonly List<Collider> nearby = [];
    private Pool<Ship5_Battery> batteryPool = null!;
    private Pool<Ship5_ElectricLink> electricLinkPool = null!;

    public required Template<Ship5_Battery> batteryTemplate;
    public required Template<Ship5_ElectricLink> electricLinkTemplate;
    public required Template<ParticleEmitter> explosionVfxTemplate;

    /// <summary>Gun whose bullet data sets the link's damage to bosses and mini bosses. The link kills all other enemies immediately.</summary>
    public required GunUseBulletData gunToGetPhysicDamage;

    public required int targetLayer;
    public int numberBattery = 5;
    public float explosionRadius = 3f;
    public float physicDamageMultiplier = 1f;

    public SoundData? explosionSfx;

    protected override void OnWake()
    {
        batteryPool = PoolManager.Instance.GetOrCreatePool(batteryTemplate);
        electricLinkPool = PoolManager.Instance.GetOrCreatePool(electricLinkTemplate);
    }

    protected override IEnumerator MainCombatTimeline()
    {
        Tween? lastFlight = null;
        foreach (var position in PickBatteryPositions())
        {
            lastFlight = ThrowBattery(position);
            yield return new WaitSeconds(BatteryIntervalSeconds);
        }
        while (lastFlight is { IsActive: true }) yield return null;

        LinkBatteries();
        foreach (var battery in listBattery) battery.collider2D.Enabled = true;
        for (var start = Time.Now; Time.Now - start <= activeDuration && listBattery.Count > 0;) yield return null;
        Log.Info("End", this);
        CleanUp();
    }

    protected override void CleanUp()
    {
        foreach (var link in listElectricLink) electricLinkPool.PutIn(link);
        listElectricLink.Clear();
        foreach (var battery in listBattery) batteryPool.PutIn(battery);
        listBattery.Clear();
    }

    /// <summary>Returns random positions at a minimum distance from each other. If space is short, some positions are closer.</summary>
    private List<Vector2> PickBatteryPositions()
    {
        var screen = ScreenInWorld.Instance;
        var lowest = screen.Center.Y - 0.25f * screen.BoxSizeInWorld.Y;
        var positions = new List<Vector2>(numberBattery);
        for (var attempts = 0; positions.Count < numberBattery; attempts++)
        {
            var position = new Vector2(
                Rng.Range(screen.minPosX + EdgeMargin, screen.maxPosX - EdgeMargin), Rng.Range(lowest, screen.maxPosY - EdgeMargin));
            if (attempts >= MaxAttempts || positions.TrueForAll(x => Vector2.DistanceSquared(x, position) > MinDistance * MinDistance))
                positions.Add(position);
        }
        return positions;
    }

    private Tween ThrowBattery(Vector2 position)
    {
        var battery = batteryPool.GetOut(active: false);
        listBattery.Add(battery);
        battery.collider2D.Enabled = false;
        battery.Transform.Position = Transform.Position;
        battery.onContact = other => OnBatteryContact(battery, other);
        battery.Object.Active = true;
        return battery.DoMove(position, FlightDuration);
    }

    private void LinkBatteries()
    {
        for (var i = 0; i < listBattery.Count; i++)
            for (var j = i + 1; j < listBattery.Count; j++)
            {
                var link = electricLinkPool.GetOut(active: false);
                listElectricLink.Add(link);
                (link.battery1, link.battery2) = (listBattery[i], listBattery[j]);
                link.onContact = other => OnLinkContact(link, other);
                link.UpdateLink();
                link.Object.Active = true;
            }
    }

    private void OnBatteryContact(Ship5_Battery battery, Collider other)
    {
        if (!IsEnemy(other) || !listBattery.Remove(battery)) return;
        var position = battery.Transform.Position;
        batteryPool.PutIn(battery);
        for (var i = listElectricLink.Count - 1; i >= 0; i--)
        {
            var link = listElectricLink[i];
            if (link.battery1 != battery && link.battery2 != battery) continue;
            listElectricLink.RemoveAt(i);
            electricLinkPool.PutIn(link);
        }
        ExplosionAtPosition(position);
    }

    private void OnLinkContact(Ship5_ElectricLink link, Collider other)
    {
        if (!IsEnemy(other) || !listElectricLink.Remove(link)) return;
        electricLinkPool.PutIn(link);
        ExplosionAtPosition(other.Transform.Position);
    }

    private void ExplosionAtPosition(Vector2 position)
    {
        Contacts.FindInCircle(position, explosionRadius, targetLayer, nearby);
        foreach (var collider in nearby)
        {
            if (collider.Object.GetInParents<ObjectAttribute>() is not { } stats || stats.Object.Get<Damageable>() is not { } enemy) continue;
            var type = EnemyTable.GetEnemyType(stats.id);
            if (type == EnemyType.Null) continue;
            var hit = CreateHit(gunToGetPhysicDamage, physicDamageMultiplier);
            if (type is EnemyType.MiniBoss or EnemyType.Boss)
                Log.Info($"damage: {FirstRowDamage(gunToGetPhysicDamage) * physicDamageMultiplier}", this);
            else hit.physicDamage = LethalDamage;
            enemy.TakeDamage(hit);
        }
        explosionVfxTemplate.PlayAt(position, seconds: 3f);
        explosionSfx?.PlayIfNotInFrame(position);
    }

    private static bool IsEnemy(Collider other) =>
        other.Object.GetInParents<ObjectAttribute>() is { } stats && EnemyTable.GetEnemyType(stats.id) != EnemyType.Null;
}
