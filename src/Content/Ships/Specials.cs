using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Ships;

/// <summary>Ships' special attacks, except those that only activate an additional gun.</summary>
internal static class Specials
{
    /// <summary>Distance from the ship to the centre of its rotating shields or knives. Closer to the ship, they would not reach enemies.</summary>
    private const float ShieldsAhead = 5f, KnivesAhead = 4.5f;

    private const float KnivesScale = 1.3f;

    [Template("Ship/battery")]
    public static readonly Template<Ship5_Battery> Battery = new(() =>
    {
        var collider = new CircleCollider { Radius = 0.28f };
        return new SceneObject("battery", LayerLibrary.PlayerBullet)
        {
            new Ship5_Battery { collider2D = collider },
            collider,
            new SceneObject("picture") { new SpriteRenderer { Sprite = Art.Sprite("special/battery"), Order = BattleOrder.PlayerShot + 2 },
                new Pulse { amount = 0.08f } },
        };
    });

    [Template("Ship/electric link")]
    public static readonly Template<Ship5_ElectricLink> Link = new(() => new SceneObject("electric link", LayerLibrary.PlayerBullet)
    {
        new Ship5_ElectricLink(),
        new BoxCollider { Size = new Vector2(1f, 0.2f), Offset = new Vector2(0.5f, 0f) },
        new SpriteRenderer { Sprite = Art.Sprite("special/electric_link"), Material = Material.Additive, Order = BattleOrder.PlayerShot + 1 },
        new ElectricFlicker(),
    });

    [Template("Ship/rotation shield")]
    public static readonly Template<Ship7_RotationShield> TurningShield = new(() =>
    {
        var picture =
            new SpriteRenderer { Sprite = Art.Sprite("special/rotation_shield"), Size = new Vector2(3.5f), Order = BattleOrder.PlayerShot - 1 };
        var area = new TriggerEnterAdapter();
        return new SceneObject("rotation shield")
        {
            new Ship7_RotationShield
            {
                listSpriteRenderer = [picture],
                causeDamageAreaAdapter = area,
                impactVfxTemplate = SpecialEffects.SawCuts,
                explosionVfxTemplate = SpecialEffects.ShieldExplosion,
                explosionSfx = BattleSounds.SmallExplosion,
                targetLayer = LayerLibrary.EnemyMask,
            },
            new SceneObject("picture")
            {
                picture,
                new GrowFromShip(),
                new AutoRotateAdvanced { minSpeed = 300f, maxSpeed = 300f, randomReverseSpeed = false, randomStartRotation = false },
                new Trail { Width = 0.5f, Seconds = 0.28f, Color = Glow.Green.Faint.Soft, Order = BattleOrder.PlayerShot - 2 },
                new LifetimeSounds { start = new SoundData("Battle", "Player Shot Blade") },
            },
            // On the layer of the player's bullets, so that it touches enemies and lets enemy bullets pass.
            new SceneObject("area", LayerLibrary.PlayerBullet) { area, new CircleCollider { Radius = 1.5f } },
        };
    });

    public static ShipEvolutionCombat ShipShadow(GunRack rack)
    {
        var (left, right, row) = (Shadow(rack), Shadow(rack), new SceneObject("row"));
        var special =
            new Ship4_EvolutionCombat_ShipShadow { row = row.With(left.Object, right.Object), shipShadowLeft = left, shipShadowRight = right };
        rack.AddSpecial(special, row);
        return special;
    }

    public static ShipEvolutionCombat ElectricLink(GunRack rack)
    {
        var special = new Ship5_EvolutionCombat_ElectricLink
        {
            objectAttribute = rack.Stats,
            batteryTemplate = Battery,
            electricLinkTemplate = Link,
            explosionVfxTemplate = SpecialEffects.ElectricExplosion,
            explosionSfx = new SoundData("Battle", "Lightning"),
            gunToGetPhysicDamage = rack.AddGun("special"),
            targetLayer = LayerLibrary.EnemyMask,
            explosionRadius = 1.6f,
        };
        rack.AddSpecial(special);
        return special;
    }

    public static ShipEvolutionCombat DroneAround(GunRack rack)
    {
        const float DroneSize = 0.46f;
        var pivot = new SceneObject("pivot");
        var special = new Ship6_EvolutionCombat_DroneAround { rotationPivot = pivot };
        for (var i = 0; i < 4; i++)
        {
            var body = new SceneObject("drone");
            var gun = (GunLaserAim)rack.AddHiddenGun("escort", body);
            // The hit test starts some way ahead of the drone, but the beam is drawn from the drone's tip.
            foreach (var beam in gun.listLaserVisual) beam.drawnStart = new Vector2(0f, DroneSize * 0.5f - beam.Transform.LocalPosition.Y);
            special.listDrone.Add(new Ship6_Drone { gunLaserAim = gun });
            pivot.Add(body.With(special.listDrone[i],
                new SpriteRenderer { Sprite = Art.Sprite("special/around_drone"), Size = new Vector2(DroneSize), Order = BattleOrder.Player + 1 }));
        }
        rack.AddSpecial(special, pivot);
        return special;
    }

    public static ShipEvolutionCombat RotationShield(GunRack rack)
    {
        var special = new Ship7_EvolutionCombat_RotationShield
        {
            objectAttribute = rack.Stats,
            rotationShieldTemplate = TurningShield,
            gunToUseBulletData = rack.AddGun("special"),
        };
        rack.AddSpecial(special).Add(new StayAheadOfShip { distance = ShieldsAhead });
        return special;
    }

    public static ShipEvolutionCombat RotationKnife(GunRack rack)
    {
        var pivot = new SceneObject("pivot")
        {
            new GrowFromShip { scale = KnivesScale },
            new LifetimeSounds { loop = new SoundData("Battle", "Blades Loop") },
            new SpriteRenderer
            {
                Sprite = Art.Sprite("special/knife_wake"), Color = Glow.Cyan.Middle.WithAlpha(0.25f), Material = Material.Additive,
                Order = BattleOrder.PlayerShot - 1,
            },
        };
        var special = new Ship8_EvolutionCombat_RotationKnife
        {
            objectAttribute = rack.Stats,
            rotationPivot = pivot,
            gunToUseBulletData = rack.AddGun("special"),
            impactVfxTemplate = HitEffects.Blade,
        };
        for (var i = 0; i < 4; i++)
        {
            var touch = new TriggerEnterAdapter();
            special.listKnife.Add(touch);
            pivot.Add(new SceneObject("knife", LayerLibrary.PlayerBullet)
            {
                touch,
                new BoxCollider { Size = new Vector2(0.3f, 0.85f) },
                new SpriteRenderer
                {
                    Sprite = Art.Sprite("special/knife"), Size = new Vector2(0.46f, 1.02f), Color = Color.White.WithAlpha(0.35f),
                    Order = BattleOrder.PlayerShot,
                },
            });
        }
        rack.AddSpecial(special, pivot).Add(new StayAheadOfShip { distance = KnivesAhead });
        return special;
    }

    public static ShipEvolutionCombat BallFireHoming(GunRack rack)
    {
        var special = new Ship10_EvolutionCombat_BallFireHoming
        {
            objectAttribute = rack.Stats,
            bulletTemplate = PlayerBullets.HomingFireBall,
            ball_GunToUseBulletData = rack.AddGun("special"),
            homing_GunToUseBulletData = rack.AddGun("special_homing"),
        };
        var carrier = rack.AddSpecial(special);
        foreach (var lean in (ReadOnlySpan<float>)[18f, -18f])
        {
            var barrel = new SceneObject("barrel").Placed(-lean * 0.025f, 0.4f);
            barrel.Transform.LocalRotation = lean;
            carrier.Add(barrel);
            special.listBarrel.Add(barrel.Transform);
        }
        return special;
    }

    private static Ship4Shadow Shadow(GunRack rack)
    {
        var body = new SceneObject("shadow");
        var shadow = new Ship4Shadow { listCombatObject = [rack.AddHiddenGun("shadow", body).Object] };
        var picture = new SceneObject("picture")
        {
            new SpriteRenderer { Sprite = Art.Sprite("ship/ship_4"), Color = new Color(1.1f, 0.85f, 1.9f, 0.7f), Order = BattleOrder.Player - 6 },
        };
        picture.Transform.LocalScale = new Vector2(ShipVariant.Scale * 0.85f);
        body.With(shadow, picture, new Trail { Width = 0.7f, Seconds = 0.3f, Color = Glow.Violet.Faint.Soft, Order = BattleOrder.Player - 7 });
        return shadow;
    }
}

/// <summary>Makes electricity flicker by flipping its sprite and changing its brightness at random.</summary>
internal sealed class ElectricFlicker : Component
{
    private SpriteRenderer picture = null!;
    private float nextFlip;

    protected override void OnWake() => picture = Object.Require<SpriteRenderer>();

    protected override void OnUpdate()
    {
        if (Time.Now < nextFlip) return;
        nextFlip = Time.Now + 0.05f;
        picture.FlipY = !picture.FlipY;
        picture.Alpha = 0.7f + 0.5f * (float)Rng.ForEffects.NextDouble();
    }
}
