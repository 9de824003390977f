/*
 * Assembles the player's ship and then steers it, mounts its guns and animates it. Build puts the
 * same stats, picture, flash and flame objects into both the scene tree and the Turret, which
 * later changes them through these references. Mount swaps the guns and dresses the body; OnUpdate
 * then moves the ship towards the goal and reads the guns' fire times to count shots and add
 * recoil. Position belongs to the ship object, while lean, recoil and scale belong to its body
 * child, so the collider on the ship is not shifted by them.
 */
using Vantoria.Content.Effects;

namespace Vantoria.Gallery;

/// <summary>The player's ship. It follows the pointer, leans into curves, recoils with every shot, and never dies.</summary>
internal sealed class Turret : Component
{
    // Area in which the ship can move, between the panel and the targets.
    private static readonly Rect Field = new(new Vector2(-3.3f, -3.2f), new Vector2(3.3f, -0.2f));

    /// <summary>
    /// Offset of the engine on the positive X side, which Dress mirrors for the other one. X = 0
    /// means a single engine in the middle. A craft without an entry here is dressed as a drone.
    /// </summary>
    private static readonly Dictionary<string, (float X, float Y)> Engines = new()
    {
        ["ship_1"] = (0.33f, -1.1f), ["ship_2"] = (0.48f, -1.08f), ["ship_3"] = (0.2f, -1.12f), ["ship_4"] = (0.27f, -0.8f),
        ["ship_5"] = (0.3f, -1.08f),
        ["ship_6"] = (0.21f, -1.08f), ["ship_7"] = (0.35f, -1.1f), ["ship_8"] = (0.17f, -1.1f), ["ship_9"] = (0.32f, -1.08f),
        ["ship_10"] = (0f, -0.98f),
    };

    private Vector2 goal = new(0f, -2.4f);
    private Vector2 pointerBefore;
    /// <summary>
    /// How far the body is pushed back, from 0 to 0.09.
    /// </summary>
    private float recoil;
    private float lastFireTime;

    public required ObjectAttribute stats;
    public required ObjectDamageable damageable;
    public required SceneObject body;
    public required SpriteRenderer picture;
    public required HitFlash flash;

    public required SceneObject[] flames;

    public Gun[] Guns { get; private set; } = [];

    /// <summary>Number of shots and damage ticks since the gun was mounted.</summary>
    public int Fires { get; private set; }

    public static SceneObject Build()
    {
        var stats = new ObjectAttribute
        {
            listAttributeNormal = new(new Attribute(AttributeId.Hp, 1e9f), new Attribute(AttributeId.PhysicDamage, 12f),
                new Attribute(AttributeId.PowerLevel, 1f), new Attribute(AttributeId.BulletLevel, 15f)),
        };
        var damageable = new ObjectDamageable { objectAttribute = stats };
        var picture = new SpriteRenderer { Sprite = Art.Sprite("ship/ship_1"), Order = BattleOrder.Player };
        var flash = new HitFlash { Order = BattleOrder.Player + 1 };
        SceneObject[] flames = [Flame(), Flame()];
        var body = new SceneObject("body") { picture, flash, flames[0], flames[1] };
        var ship = new SceneObject("ship", LayerLibrary.Player, TagLibrary.Player)
        {
            stats, damageable, new CircleCollider { Radius = 0.16f },
            new Turret { stats = stats, damageable = damageable, body = body, picture = picture, flash = flash, flames = flames },
            body,
        };
        // Starts below the field, whose lower edge is at -3.2, so the ship flies in towards the
        // initial goal.
        ship.At = new Vector2(0f, -8f);
        return ship;
    }

    /// <summary>Replaces the guns. The new ones start to fire immediately.</summary>
    public void Mount(Gun[] mounted, string craft)
    {
        // The mounted guns are destroyed first, so the new array must not contain any of them.
        foreach (var gun in Guns) gun.Object.Destroy();
        Guns = mounted;
        Fires = 0;
        // Forgets the fire times of the old guns, so that Recoil starts its comparison afresh.
        lastFireTime = ObjectEngine.Never;
        foreach (var gun in mounted)
        {
            Object.Add(gun.Object);
            gun.autoFire = true;
        }
        Dress(craft);
    }

    /// <summary>Shows the sprite of the given ship or drone, with flames at its engines.</summary>
    private void Dress(string craft)
    {
        // The folder is the part before the first underscore, so "ship_3" gives "ship/ship_3". The
        // id must contain an underscore.
        picture.Sprite = Art.Sprite($"{craft[..craft.IndexOf('_')]}/{craft}");
        var isShip = Engines.TryGetValue(craft, out var engine);
        var (x, y) = isShip ? engine : (0f, -0.4f);
        (flames[0].At, flames[1].At) = (new Vector2(-x, y), new Vector2(x, y));
        // With x = 0 both flames lie on the same spot, so one is enough. This applies to drones
        // and ship_10.
        flames[1].Active = x > 0f;
        foreach (var flame in flames) flame.Require<Flicker>().size = isShip ? 1f : 0.5f;
        body.Transform.LocalScale = new Vector2(isShip ? 0.55f : 0.9f);
    }

    protected override void OnWake()
    {
        damageable.ResetDamage();
        damageable.Events.OnTakeDamage.Add(_ => flash.Flash());
    }

    protected override void OnUpdate()
    {
        FollowPointer();
        Recoil();
    }

    private void FollowPointer()
    {
        var pointer = Input.Pointer;
        // A resting pointer leaves the goal as it is. The position is remembered even when the
        // goal is not updated, so movement over the UI is not caught up later.
        if (pointer != pointerBefore && Camera.Main is { } camera && !Ui.IsTouchOver)
            goal = Vector2.Clamp(camera.ScreenToWorld(pointer), Field.Min, Field.Max);
        pointerBefore = pointer;
        // Unscaled time keeps the ship responsive in slow motion.
        var before = Transform.Position;
        // The exponential makes the speed independent of the frame rate. At 60 frames per second,
        // each frame covers 1 - e^(-13/60), about a fifth of the remaining way.
        Transform.Position = Vector2.Lerp(before, goal, 1f - MathF.Exp(-13f * Time.UnscaledDelta));
        // The lean grows with the horizontal distance still to go and reaches its limit of 22 at
        // 1.375 units.
        var lean = Math.Clamp((goal.X - before.X) * -16f, -22f, 22f);
        body.Transform.LocalRotation += (lean - body.Transform.LocalRotation) * (1f - MathF.Exp(-12f * Time.UnscaledDelta));
    }

    private void Recoil()
    {
        var latest = lastFireTime;
        foreach (var gun in Guns) latest = MathF.Max(latest, gun.lastTimeStartFire);
        // Only the latest time is compared, so guns that fire between the same two updates count
        // as one shot.
        if (latest != lastFireTime)
        {
            lastFireTime = latest;
            Fires++;
            recoil = MathF.Min(0.09f, recoil + 0.045f);
        }
        recoil *= MathF.Exp(-16f * Time.Delta);
        body.Transform.LocalPosition = new Vector2(0f, -recoil);
    }

    private static SceneObject Flame() => new("flame")
    {
        new SpriteRenderer { Sprite = Art.Sprite("fx/flame_cyan"), Order = BattleOrder.Player - 1, Material = Material.Additive }, new Flicker(),
    };
}

/// <summary>Makes the length of an engine's flame flicker.</summary>
internal sealed class Flicker : Component
{
    public float size = 1f;

    protected override void OnUpdate()
    {
        // The X position shifts the phase, so a ship's two flames do not flicker in step.
        var t = Time.Now * 40f + Transform.LocalPosition.X * 7f;
        // The two waves together keep the length between 0.77 and 1.23 times the size.
        Transform.LocalScale = size * new Vector2(1f, 1f + 0.14f * MathF.Sin(t) + 0.09f * MathF.Sin(t * 2.7f));
    }
}
