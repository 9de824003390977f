using System.Collections;

namespace Vantoria.Battle;

/// <summary>One corner of the electric field.</summary>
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

/// <summary>The current between two batteries. Picture and collider run one unit to the right of its object.</summary>
public sealed class Ship5_ElectricLink : Component
{
    public Ship5_Battery? battery1;
    public Ship5_Battery? battery2;
    public Action<Collider>? onContact;

    public void UpdateLink()
    {
        if (battery1 is null || battery2 is null) return;
        var way = battery2.Transform.Position - battery1.Transform.Position;
        Transform.SetPositionAndRotation(battery1.Transform.Position, Vector2.UnitX.AngleTo(way));
        Transform.LocalScale = Transform.LocalScale with { X = way.Length() };
    }

    protected override void OnUpdate() => UpdateLink();

    protected override void OnTriggerEnter(Collider other) => onContact?.Invoke(other);
}

/// <summary>Batteries over the upper screen, each linked to every other: an enemy that touches them sets off an explosion.</summary>
public sealed class Ship5_EvolutionCombat_ElectricLink : ShipSpecialWithDamage
{
    /// <summary>Kills whatever it meets, and stays a number when multipliers and defences come to it.</summary>
    private const float Deadly = 1e30f;

    private const float FlightDuration = 1f, BetweenBatteries = 0.2f, FromEdge = 0.5f, MinDistance = 2f;
    private const int MaxAttempts = 200;

    private readonly List<Ship5_Battery> listBattery = [];
    private readonly List<Ship5_ElectricLink> listElectricLink = [];
    private readonly List<Collider> near = [];
    private Pool<Ship5_Battery> batteryPool = null!;
    private Pool<Ship5_ElectricLink> electricLinkPool = null!;

    public required Template<Ship5_Battery> batteryTemplate;
    public required Template<Ship5_ElectricLink> electricLinkTemplate;
    public required Template<ParticleEmitter> explosionVfxTemplate;

    /// <summary>Tells what bosses take; everything smaller dies.</summary>
    public required GunUseBulletData gunToGetPhysicDamage;

    public required int targetLayer;
    public int numberBattery = 5;
    public float explosionRadius = 1.6f;
    public float physicDamageMultiplier = 1f;

    /// <summary>Heard where an explosion goes off.</summary>
    public SoundData? explosionSfx;

    protected override void OnWake()
    {
        batteryPool = PoolManager.Instance.GetOrCreatePool(batteryTemplate);
        electricLinkPool = PoolManager.Instance.GetOrCreatePool(electricLinkTemplate);
    }

    protected override IEnumerator MainCombatTimeline()
    {
        Tween? lastFlight = null;
        foreach (var place in DrawPlaces())
        {
            lastFlight = ThrowBattery(place);
            yield return new WaitSeconds(BetweenBatteries);
        }
        while (lastFlight is { IsActive: true }) yield return null;

        LinkBatteries();
        foreach (var battery in listBattery) battery.collider2D.Enabled = true;
        for (var start = Time.Now; Time.Now - start <= activeDuration && listBattery.Count > 0;) yield return null;
        CleanUp();
    }

    protected override void CleanUp()
    {
        foreach (var link in listElectricLink) electricLinkPool.PutIn(link);
        listElectricLink.Clear();
        foreach (var battery in listBattery) batteryPool.PutIn(battery);
        listBattery.Clear();
    }

    /// <summary>Far enough from each other, for as long as there is room.</summary>
    private List<Vector2> DrawPlaces()
    {
        var screen = ScreenInWorld.Instance;
        var lowest = screen.Center.Y - 0.25f * screen.BoxSizeInWorld.Y;
        var places = new List<Vector2>(numberBattery);
        for (var draws = 0; places.Count < numberBattery; draws++)
        {
            var place = new Vector2(Rng.Range(screen.minPosX + FromEdge, screen.maxPosX - FromEdge), Rng.Range(lowest, screen.maxPosY - FromEdge));
            if (draws >= MaxAttempts || places.TrueForAll(x => Vector2.DistanceSquared(x, place) > MinDistance * MinDistance)) places.Add(place);
        }
        return places;
    }

    private Tween ThrowBattery(Vector2 place)
    {
        var battery = batteryPool.GetOut(active: false);
        listBattery.Add(battery);
        battery.collider2D.Enabled = false;
        battery.Transform.Position = Transform.Position;
        battery.onContact = other => OnBatteryContact(battery, other);
        battery.Object.Active = true;
        return battery.DoMove(place, FlightDuration);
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
        var place = battery.Transform.Position;
        batteryPool.PutIn(battery);
        for (var i = listElectricLink.Count - 1; i >= 0; i--)
        {
            var link = listElectricLink[i];
            if (link.battery1 != battery && link.battery2 != battery) continue;
            listElectricLink.RemoveAt(i);
            electricLinkPool.PutIn(link);
        }
        ExplosionAtPosition(place);
    }

    private void OnLinkContact(Ship5_ElectricLink link, Collider other)
    {
        if (!IsEnemy(other) || !listElectricLink.Remove(link)) return;
        electricLinkPool.PutIn(link);
        ExplosionAtPosition(other.Transform.Position);
    }

    private void ExplosionAtPosition(Vector2 position)
    {
        Contacts.FindInCircle(position, explosionRadius, targetLayer, near);
        foreach (var collider in near)
        {
            if (collider.Object.GetInParents<ObjectAttribute>() is not { } stats || stats.Object.Get<Damageable>() is not { } enemy) continue;
            var type = EnemyTable.GetEnemyType(stats.id);
            if (type == EnemyType.Null) continue;
            var hit = HitOf(gunToGetPhysicDamage, physicDamageMultiplier);
            if (type is not (EnemyType.MiniBoss or EnemyType.Boss)) hit.physicDamage = Deadly;
            enemy.TakeDamage(hit);
        }
        explosionVfxTemplate.PlayAt(position, seconds: 3f);
        explosionSfx?.PlayIfNotInFrame(position);
    }

    private static bool IsEnemy(Collider other) =>
        other.Object.GetInParents<ObjectAttribute>() is { } stats && EnemyTable.GetEnemyType(stats.id) != EnemyType.Null;
}
