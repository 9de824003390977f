using Nimbrel.LocalizationSystem;
using Vantoria.Content.Enemies;
using Vantoria.Content.Ships;

namespace Game.Tests.Battle;

/// <summary>Battle between the player's real ship and stationary enemies.</summary>
internal sealed class Skirmish : IDisposable
{
    private readonly ShipSpawner spawner;

    public Skirmish(string shipId = GlobalVariable.StarterShip, int seed = 1)
    {
        Host = new Host(seed).StartGame();
        LocalizationManager.SetLanguage("en");
        spawner = Enter(shipId);
    }

    private Skirmish(Host host, string shipId)
    {
        Host = host;
        spawner = Enter(shipId);
    }

    public Host Host { get; }

    public SceneObject Ship => spawner.ship;

    public ListAttribute Stats => Ship.Require<ObjectAttribute>().ListAttribute;

    public DroneManager Drones => Ship.Require<DroneManager>();

    /// <summary>Starts the next battle of the same player.</summary>
    public Skirmish Next(string shipId) => new(Host, shipId);

    public SceneObject CallDrone(string droneId) => DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime(droneId, Drones)!;

    public ObjectDamageable AddEnemy(Vector2 at, string id = "scout", float hp = 1000f, string tag = TagLibrary.Monster)
    {
        var stats = new ObjectAttribute { id = id, listAttributeNormal = new(new Attribute(AttributeId.Hp, hp) { FillValue = hp }) };
        var body = new EnemyBody(stats, "enemy/scout", tag: tag);
        body.Object.With(new EnemyInfo { enemyAttribute = stats }, new EnemyDeadNormal { damageable = body.Damageable, death = body.Death }).At = at;
        Host.Add(body.Object);
        return body.Damageable;
    }

    public void Dispose() => Host.Dispose();

    private ShipSpawner Enter(string shipId)
    {
        ShipSpawner shipSpawner = null!;
        Scenes.Load("skirmish", new SceneTemplate(() =>
        [
            .. BattleWorld.Build(),
            .. BattleRules.Build(BattleRules.SharedTunes),
            new SceneObject("battle") { (shipSpawner = new ShipSpawner { shipTemplate = PlayerShip.Template }) },
        ]));
        Host.Frame();
        var entry = shipSpawner.SpawnShip(shipId);
        Assert.True(Host.RunUntil(() => entry.IsFinished));
        return shipSpawner;
    }
}
