using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Guns;

// Guns that protect their owner.
public sealed partial class GunKinds
{
    public GunBallShield BallShield(ObjectAttribute shooter)
    {
        var ring = new SceneObject("ring");
        return WithMuzzle(new GunBallShield
        {
            objectAttribute = shooter,
            bulletTemplate = ForSide(PlayerBullets.Orb, EnemyBullets.Big),
            ballContainer = ring.Transform,
            ballDistance = 1.35f,
            ballContainerRotateSpeed = side.PerSecond(150f),
            fireTimeAfterAllBallDestroyed = side.Seconds(1.5f),
        }, "Shield Up", 0f, ring);
    }

    /// <summary>Builds a gun that surrounds the shooter with a ring of balls, which turn into homing bullets one after another.</summary>
    public GunBallShieldFireSkill BallShieldFireSkill(ObjectAttribute shooter)
    {
        var ring = new SceneObject("ring");
        var skill = Homing(shooter);
        skill.bulletTemplate = ForSide(PlayerBullets.Fire, EnemyBullets.Flame);
        skill.fireRate = side.PerSecond(3f);
        skill.listBulletData = [new BulletData { physicDamage = 30f, speed = side.PerSecond(12f) }];
        return WithMuzzle(new GunBallShieldFireSkill
        {
            objectAttribute = shooter,
            bulletTemplate = ForSide(PlayerBullets.Orb, EnemyBullets.Big),
            gunSkill = skill,
            ballContainer = ring.Transform,
            ballDistance = 1.35f,
            ballContainerRotateSpeed = side.PerSecond(200f),
            fireTimeAfterAllBallDestroyed = side.Seconds(1f),
        }, "Shield Up", 0f, ring, skill.Object);
    }

    /// <summary>Builds a gun that puts up a wall of light, which stops enemy bullets.</summary>
    public static GunCallShield CallShield()
    {
        var wall = new SceneObject("wall", LayerLibrary.Shield)
        {
            new BoxCollider { Size = new Vector2(3.8f, 0.5f) },
            new BurstOnDisable { size = 3f },
            new LifetimeSounds { loop = BattleSounds.ShieldLoop },
            new SpriteRenderer
            {
                Sprite = Art.Sprite("fx/shield_arc"),
                Size = new Vector2(4.2f, 1.4f),
                Color = Glow.Cyan.Middle,
                Material = Material.Additive,
                Order = BattleOrder.Player + 1,
            },
        };
        wall.Active = false;
        var gun = new GunCallShield
        {
            shieldObject = wall,
            fireRate = 1f,
            shieldAppearDuration = 0.5f,
        };
        return Player.Mount(gun, new FireFeedback { gun = gun, sound = Sound("Shield Up") }, wall);
    }

    public static GunShieldInvulnerable Invulnerable(ObjectDamageable protects)
    {
        var sparkle = ShipBubble.Build(Glow.Cyan);
        var gun = new GunShieldInvulnerable
        {
            shipDamageable = protects,
            shieldVfx = sparkle,
            fireRate = 1f,
            firstShieldAfter = 0.5f,
        };
        return Player.Mount(gun, new FireFeedback { gun = gun, sound = Sound("Shield Up") }, sparkle.Object);
    }
}
