using Vantoria.Content.Drones;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Ships;

/// <summary>The player's ship in a battle. Each ship type is a child object with its own sprites and guns.</summary>
public static class PlayerShip
{
    /// <summary>Radius of the ship's hitbox, which is much smaller than its sprite.</summary>
    private const float HitRadius = 0.16f;

    /// <summary>Radius of the shield that protects the ship for a moment after it loses a life.</summary>
    private const float BubbleRadius = 0.8f;

    /// <summary>Radius of the shield that absorbs one hit. Small, so that it does not block bullets that would miss the ship.</summary>
    private const float ShieldRadius = 0.3f;

    [Template("Ship/player ship")]
    public static readonly Template<ShipManager> Template = new(() =>
    {
        var stats = new ObjectAttribute
        {
            id = "player",
            listAttributeNormal = new(
                new Attribute(AttributeId.Hp, 1f),
                new Attribute(AttributeId.Life, 1f),
                new Attribute(AttributeId.PowerLevel, 1f),
                new Attribute(AttributeId.BulletLevel, 10f) { FillValue = 1f },
                new Attribute(AttributeId.EvolutionLevel, 1f),
                new Attribute(AttributeId.PhysicDamageMultiplier, 1f)),
        };
        var damageable = new ObjectDamageable { objectAttribute = stats };
        // Lets the player see what hit the ship.
        var hitStop = (0.15f, 0.8f, 0.1f);
        var collider = new CircleCollider { Radius = HitRadius };
        var boosters = new SceneObject("boosters");
        var invulnerable = new ShieldInvulnerable { shipDamageable = damageable, shieldCollider = AddBubble(boosters) };
        boosters.Add(new SceneObject("invulnerable") { invulnerable });
        boosters.Add(new SceneObject("super power") { new SuperPower { objectAttribute = stats } });
        // No fixed duration, because the booster ends when the player has used up its slow-motion time.
        var slowTime = new SlowTimeWhenTouchUp { infinityDuration = true };
        boosters.Add(new SceneObject("slow time") { slowTime, new SlowTimeSound { booster = slowTime } });
        boosters.Add(BuildShield(boosters, damageable));
        var ships = ShipTable.Rows.ConvertAll(row => new ShipInfo(row.Id, ShipVariant.Build(row.Id, stats, damageable)));
        var movement = new ShipMovement();
        var ship = new SceneObject("player ship", LayerLibrary.Player, TagLibrary.Player)
        {
            stats, damageable, collider,
            new ShipManager { listShip = ships },
            movement,
            new PlayerShipInput { shipMovement = movement, shipSize = new Vector2(1.2f, 1.4f) },
            new PlayerShipSingleton(),
            new ShipDeadHandle
            {
                shipAttribute = stats, shipDamageable = damageable, shipCollider = collider, shieldInvulnerable = invulnerable,
                lifeExplosion = Explosions.LostLife with { HitStop = hitStop }, explosion = Explosions.Medium with { HitStop = hitStop },
            },
            new ShipReviver { shipAttribute = stats, shipDamageable = damageable, shipCollider = collider, shieldInvulnerable = invulnerable },
            new ComponentManager { childComponentsManagedParent = boosters },
            boosters,
            BuildBoosterEffects(),
        };
        ship.Add(BuildCollector(ship));
        DroneSlots.AddTo(ship);
        foreach (var (_, variant) in ships) ship.Add(variant);
        return ship;
    });

    /// <summary>A complete ship that does not fire, for previews on screens such as the hangar.</summary>
    [Template("Ship/Ship Preview")]
    public static readonly Template<ShipPreviewer> Preview = new(() =>
    {
        var ship = Template.Build();
        return new SceneObject("ship preview") { new ShipPreviewer { ship = ship }, ship };
    });

    /// <summary>Builds the effects of the boosters. Each is visible for as long as its booster lasts.</summary>
    private static SceneObject BuildBoosterEffects()
    {
        var (safe, shield, power) = (ShipBubble.Build(Glow.Cyan), ShipBubble.Build(Glow.Violet, Color.Hex("#ff9cff")), BuildPowerEffect());
        var looks = new SceneObject("booster looks")
        {
            new ShieldInvulnerableEffect { vfx = safe },
            new ShieldWithHPEffect { vfx = shield },
            new SuperPowerEffect { vfx = power },
        };
        foreach (var look in (ReadOnlySpan<ParticleEmitter>)[safe, shield, power])
        {
            look.Object.Active = false;
            looks.Add(look.Object);
        }
        return looks;
    }

    /// <summary>Builds the visual effect of the super power booster.</summary>
    private static ParticleEmitter BuildPowerEffect()
    {
        var aura = new ParticleEmitter
        {
            Sprites = [Art.Sprite("fx/arrow_up"), Art.Sprite("fx/sparkle"), Art.Sprite("fx/sparkle")],
            Material = Material.Additive,
            Order = BattleOrder.Player - 6,
            UsesWorldSpace = false,
            Loop = true,
            Rate = 26f,
            SpawnArea = new Vector2(1.7f, 1f),
            Life = (0.4f, 0.8f),
            Direction = 0f,
            Spread = 0f,
            Speed = (1.2f, 2.4f),
            Size = (0.15f, 0.34f),
            SizeOverLife = new Curve(0.3f, 1f, 0f),
            Color = SuperPowerLook.Glow.Fading,
        };
        var light = new SpriteRenderer
        {
            Sprite = Art.Sprite("fx/glow"),
            Size = new Vector2(3.6f),
            Color = SuperPowerLook.Glow.Middle.WithAlpha(0.7f),
            Material = Material.Additive,
            Order = BattleOrder.Player - 7,
        };
        ParticleEmitter[] bang =
        [
            EffectParts.Flash(2f), EffectParts.Blast(5f, 0.45f, SuperPowerLook.Gold), EffectParts.Spikes(18, 0.6f, 15f, 0.5f, SuperPowerLook.Gold),
        ];
        _ = new SceneObject("power") { aura, new ShakeCameraOnEnable(), new SceneObject("light") { light, new Pulse { amount = 0.12f, rate = 3f } } }
            .With([.. bang.Select(part => new SceneObject("bang") { part })]);
        foreach (var part in bang) (part.PlayOnEnable, part.Order) = (false, BattleOrder.PlayerFlash);
        return aura;
    }

    /// <summary>Shakes the camera when the super power booster starts.</summary>
    private sealed class ShakeCameraOnEnable : Component
    {
        protected override void OnEnabled() => CameraController.Instance?.Shake(new ShakeSetting(0.08f), 0.5f);
    }

    private static SceneObject BuildCollector(SceneObject ship)
    {
        var flash = SpecialEffects.Catch.Build();
        return new SceneObject("collector", LayerLibrary.Collector)
        {
            new CircleCollider { Radius = 0.9f }, new ItemCollector { collectorTarget = ship, vfx = flash.Require<ParticleEmitter>() }, flash,
        };
    }

    /// <summary>Adds a disabled shield collider. <see cref="ShieldInvulnerable"/> enables it after the ship loses a life.</summary>
    private static CircleCollider AddBubble(SceneObject parent)
    {
        var collider = new CircleCollider { Radius = BubbleRadius, Enabled = false };
        parent.Add(new SceneObject("bubble", LayerLibrary.Shield) { collider });
        return collider;
    }

    private static SceneObject BuildShield(SceneObject parent, ObjectDamageable ship)
    {
        var stats = new ObjectAttribute { id = "shield" };
        var damageable = new ObjectDamageable { objectAttribute = stats };
        var collider = new CircleCollider { Radius = ShieldRadius, Enabled = false };
        parent.Add(new SceneObject("shield", LayerLibrary.Shield) { stats, damageable, collider });
        return new SceneObject("shield with hp")
        {
            new ShieldWithHP { shipDamageable = ship, shieldDamageable = damageable, shieldCollider = collider },
        };
    }
}

/// <summary>Plays sounds when time slows down and when it returns to normal.</summary>
internal sealed class SlowTimeSound : Component
{
    private static readonly SoundData SlowDown = new("Battle", "Slow Time"), SpeedUp = new("Battle", "Slow Time End");
    private bool isSlow;

    public required SlowTimeWhenTouchUp booster;

    // The ship's death ends the slowdown. Without this reset, the sound of its end would play when the ship is revived.
    protected override void OnDisabled() => isSlow = false;

    protected override void OnUpdate()
    {
        if (isSlow == booster.IsSlowing) return;
        isSlow = booster.IsSlowing;
        (isSlow ? SlowDown : SpeedUp).Play();
    }
}
