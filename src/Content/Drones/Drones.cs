/*
 * Builds the templates for the drones and their hangar preview. Drones with guns go through Of,
 * which joins stats, movement, guns and combat with an installer; WithGuns supplies the plain
 * installer, and Mantis passes its own. Monarch is assembled separately, with a collider and a
 * target sensor in place of guns. The look's id ties the parts together: it names the object,
 * selects sprites and guns, and is the key of the displayed name.
 */
using Vantoria.Content.Effects;
using Vantoria.Content.Guns;

namespace Vantoria.Content.Drones;

/// <summary>The ten drones. Each is named after an insect, and flies like one.</summary>
public static class Drones
{
    /// <summary>Turn speed in degrees per second. High enough for the drone to ram enemies beside and below it.</summary>
    private const float RammingTurnSpeed = 700f;

    private static readonly Explosion LeavingExplosion = new(Explosions.MediumEffect, BattleSounds.MediumExplosion, 2f);

    /// <summary>
    /// The arguments are joint, wingbeat, hover and glow. Here the wings beat 2.2 times per second,
    /// narrow to 1 - 0.12 = 0.88 of their width and swing 5 degrees either way.
    /// </summary>
    [Template("Drone/drone_1")]
    public static readonly Template<DroneInstaller> Firefly =
        WithGuns(new("drone_1", new(0.09f, -0.18f), new(2.2f, 0.12f, 5f), new(0.03f, 0.5f, 0.05f, 0.9f), Glow.Cyan));

    [Template("Drone/drone_2")]
    public static readonly Template<DroneInstaller> Ladybird =
        WithGuns(new("drone_2", new(0.17f, 0.12f), new(0.7f, 0.05f, 10f), new(0.02f, 0.35f, 0.03f, 0.6f), Glow.Cyan));

    [Template("Drone/drone_3")]
    public static readonly Template<DroneInstaller> Cricket =
        WithGuns(new("drone_3", new(0.09f, -0.06f), new(1.6f, 0.1f, 4f), new(0.01f, 0.8f, 0.13f, 1.6f), Glow.Amber));

    /// <summary>
    /// DroneMotion also tilts a drone by 60 degrees per unit of sideways hover, here up to 0.14 *
    /// 60 = 8.4 degrees.
    /// </summary>
    [Template("Drone/drone_4")]
    public static readonly Template<DroneInstaller> Moth =
        WithGuns(new("drone_4", new(0.04f, 0f), new(3.4f, 0.38f, 8f), new(0.14f, 0.7f, 0.09f, 1.3f), Glow.Violet));

    [Template("Drone/drone_5")]
    public static readonly Template<DroneInstaller> Cicada =
        WithGuns(new("drone_5", new(0.11f, -0.2f), new(13f, 0.1f, 3f), new(0.015f, 5f, 0.015f, 6f), Glow.Cyan));

    /// <summary>
    /// The vertical rate is twice the sideways rate, so the hover traces a figure of eight lying on
    /// its side.
    /// </summary>
    [Template("Drone/drone_6")]
    public static readonly Template<DroneInstaller> Honeybee =
        WithGuns(new("drone_6", new(0.02f, -0.02f), new(9f, 0.1f, 4f), new(0.11f, 1.1f, 0.06f, 2.2f), Glow.Amber));

    /// <summary>
    /// With a fold of 0 the wings keep their full width and only swing.
    /// </summary>
    [Template("Drone/drone_7")]
    public static readonly Template<DroneInstaller> Scarab =
        WithGuns(new("drone_7", new(0.04f, 0.32f), new(0.8f, 0f, 9f), new(0.02f, 0.25f, 0.04f, 0.45f), Glow.Green));

    [Template("Drone/drone_8")]
    public static readonly Template<DroneInstaller> Mantis = Of(
        new("drone_8", new(0.07f, -0.06f), new(1.1f, 0.08f, 12f), new(0.1f, 0.45f, 0.03f, 0.9f), Glow.Violet),
        (stats, combat, movement) => new Drone8Installer
        {
            combat = combat, movement = movement, objectAttribute = stats, explosion = LeavingExplosion, targetLayer = LayerLibrary.EnemyMask,
        });

    [Template("Drone/drone_9")]
    public static readonly Template<DroneInstaller> Dragonfly =
        WithGuns(new("drone_9", new(0.09f, -0.04f), new(15f, 0.16f, 4f), new(0.05f, 0.3f, 0.05f, 0.4f), Glow.Amber));

    [Template("Drone/drone_10")]
    public static readonly Template<DroneInstaller> Monarch = new(() =>
    {
        var look = new DroneLook("drone_10", new(0.07f, -0.06f), new(1.7f, 0.34f, 9f), new(0.08f, 0.4f, 0.1f, 0.8f), Glow.Amber);
        // The body itself is on the bullet layer and carries the collider, so the drone acts as
        // the projectile.
        var (stats, movement, body) = (Stats(look.Id), new DroneMovement(), new SceneObject(look.Id, LayerLibrary.PlayerBullet));
        var sensor = new TargetSensorOnScreen { targetLayer = LayerLibrary.EnemyMask };
        var combat = new Drone10_Combat
        {
            objectAttribute = stats,
            ownerTransform = body.Transform,
            droneMovement = movement,
            targetSensor = sensor,
            damageVfxTemplate = HitEffects.Blast,
            rotateSpeed = RammingTurnSpeed,
        };
        return body.With(
            stats, movement, sensor, combat,
            new Drone10_AutoFillData { objectAttribute = stats, drone10Combat = combat },
            new DroneInstallerSimple { combat = combat, movement = movement },
            new CircleCollider { Radius = 0.3f },
            new Trail { Width = 0.45f, Seconds = 0.28f, Color = Glow.Cyan.Faint.Soft, Order = BattleOrder.PlayerShot - 1 },
            look.Build());
    });

    [Template("Drone/Drone Preview")]
    public static readonly Template<DronePreviewer> Preview = new(() =>
    {
        // Raised, so that the hangar's panel does not cover the flame.
        var container = new SceneObject("drones").Placed(0f, 0.05f);
        // The previewer must stay above the container: DroneMotion searches its parents for it to
        // switch to the hangar's flame and hover.
        return new SceneObject("drone preview") { new DronePreviewer { listDroneContainer = container }, container };
    });

    private static Template<DroneInstaller> WithGuns(DroneLook look) =>
        Of(look, (_, combat, movement) => new DroneInstallerSimple { combat = combat, movement = movement });

    /// <summary>
    /// The look is created once and shared, which works because it is immutable. Stats and
    /// components are created inside the factory, separately for each drone.
    /// </summary>
    private static Template<DroneInstaller> Of(
        DroneLook look, Func<ObjectAttribute, DroneCombat, DroneMovement, DroneInstaller> installer) => new(() =>
    {
        var (stats, movement, guns) = (Stats(look.Id), new DroneMovement(), new SceneObject("guns"));
        foreach (var kind in CraftGuns.All)
        {
            // Honeybee, for example, takes only kinds whose Craft is "drone_6". If none matches,
            // the guns object stays empty without an error.
            if (kind.Craft != look.Id) continue;
            var gun = kind.Build(stats);
            gun.autoFire = true;
            guns.Add(gun.Object);
        }
        // The guns have autoFire set, but their parent starts inactive and is handed to the combat
        // component as its attack.
        guns.Active = false;
        var combat = new DroneCombatSimple { attack = guns };
        // The look must be a direct child of the object with the installer, because DroneArrival
        // requires the installer on its parent.
        return new SceneObject(look.Id) { stats, movement, combat, installer(stats, combat, movement), guns, look.Build() };
    });

    private static ObjectAttribute Stats(string id) => new()
    {
        id = id,
        listAttributeNormal = new(new Attribute(AttributeId.BulletLevel, DroneDI.maxPowerLevel) { FillValue = 1f }),
    };
}
