using Vantoria.Content.Ships;

namespace Vantoria.Gallery;

/// <summary>Lets a ship or drone fire at one target, and measures the damage per second.</summary>
public sealed class GunTrial : IDisposable
{
    /// <summary>Side lengths, in units, of the square targets that stand for a small enemy and a boss.</summary>
    public const float Small = 0.8f, Boss = 2.6f;

    /// <summary>Distances in units from the ship or drone to a small target.</summary>
    public static readonly float[] Distances = [3f, 4.5f, 6f, 7.5f];

    private const float BossDistance = 6f, SettleSeconds = 1.2f;
    private static readonly Vector2 CraftPosition = new(0f, -4.2f);

    private readonly Host host = new();
    private readonly ListAttribute stats;
    private readonly BoxCollider target;
    private double damageTaken;

    public GunTrial(string craft, float framesPerSecond = 60f)
    {
        host.FramesPerSecond = framesPerSecond;
        Start.Install();
        Scenes.Load("gun trial", new SceneTemplate(() => [.. BattleWorld.Build()]));
        host.Frame();
        var attributes = new ObjectAttribute { id = "target", listAttributeNormal = new(new Attribute(AttributeId.Hp, 1e12f)) };
        var damageable = new ObjectDamageable { objectAttribute = attributes };
        target = new BoxCollider();
        host.Add(new SceneObject("target", LayerLibrary.Enemy, TagLibrary.Monster) { attributes, damageable, target });
        damageable.ResetDamage();
        damageable.Events.OnTakeDamage.Add(result => damageTaken += result.HpLost);
        stats = (craft.StartsWith("ship", StringComparison.Ordinal) ? Ship(craft) : Drone(craft)).ListAttribute;
    }

    public int MaxLevel => (int)stats.GetValue(AttributeId.BulletLevel);

    /// <summary>Sets the ship's power and evolution levels, which a player would have to buy.</summary>
    public void SetLevels(int powerLevel, int evolutionLevel)
    {
        stats.SetBaseValueRootForce(AttributeId.PowerLevel, powerLevel);
        stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, evolutionLevel);
    }

    /// <summary>Returns the damage per second to a small enemy straight ahead, averaged over all distances.</summary>
    public float MeasureSmallTarget(int gunLevel, float seconds) => Distances.Average(x => Measure(gunLevel, Small, x, seconds));

    public float MeasureBossTarget(int gunLevel, float seconds) => Measure(gunLevel, Boss, BossDistance, seconds);

    public void Dispose() => host.Dispose();

    private float Measure(int gunLevel, float size, float distance, float seconds)
    {
        stats.SetFillValue(AttributeId.BulletLevel, gunLevel);
        target.Size = new Vector2(size);
        target.Transform.Position = CraftPosition + new Vector2(0f, distance);
        host.Run(SettleSeconds);
        // Damage comes in bursts, so fit a line to the total damage instead of calculating an average.
        damageTaken = 0.0;
        var (count, sumX, sumY, sumXX, sumXY) = ((int)(seconds * host.FramesPerSecond), 0.0, 0.0, 0.0, 0.0);
        for (var i = 0; i < count; i++)
        {
            host.Frame();
            var x = i / (double)host.FramesPerSecond;
            (sumX, sumY, sumXX, sumXY) = (sumX + x, sumY + damageTaken, sumXX + x * x, sumXY + x * damageTaken);
        }
        return (float)((count * sumXY - sumX * sumY) / (count * sumXX - sumX * sumX));
    }

    private ObjectAttribute Ship(string id)
    {
        var ship = PlayerShip.Template.Build();
        ship.At = CraftPosition;
        host.Add(ship);
        var own = ship.Require<ObjectAttribute>();
        own.ListAttribute.SetBaseValueRootForce(AttributeId.BulletLevel, ShipBulletTable.maxBulletLevel);
        own.ListAttribute.SetBaseValueRootForce(AttributeId.PowerLevel, 0f);
        ship.Require<PlayerShipInput>().Enabled = false;
        ship.Require<ShipManager>().SwitchToShip(id, startCombat: true);
        return own;
    }

    private ObjectAttribute Drone(string id)
    {
        var drone = DroneTable.GetDroneTemplate(id)!.Build();
        drone.At = CraftPosition;
        host.Add(drone);
        drone.Require<DroneMovement>().targetToFollow = host.Add(new SceneObject("place").Placed(CraftPosition.X, CraftPosition.Y)).Transform;
        drone.Require<DroneInstaller>().combat.StartCombat(useDelayStart: false);
        return drone.Require<ObjectAttribute>();
    }
}
