using Vantoria.Content.Effects;

namespace Vantoria.Content.Bullets;

/// <summary>Bullets of ordinary enemies. The white core of a bullet's picture lies in the centre of its collider.</summary>
public static class EnemyBullets
{
    private static readonly ShotLook BoomerangLook = new("enemy_boomerang", HitEffects.HostileSpark) { Radius = 0.18f, Spin = 600f };

    [Template("Bullet/enemy/orb")]
    public static readonly Template<Bullet> Orb = Of(new("enemy_orb", HitEffects.HostileSpark), Flight.Straight);

    [Template("Bullet/enemy/small")]
    public static readonly Template<Bullet> Small = Of(new("enemy_small", HitEffects.HostileSpark) { Radius = 0.07f }, Flight.Straight);

    [Template("Bullet/enemy/big")]
    public static readonly Template<Bullet> Big = Of(new("enemy_big", HitEffects.HostileSplash) { Radius = 0.24f }, Flight.Straight);

    [Template("Bullet/enemy/capsule")]
    public static readonly Template<Bullet> Capsule = Of(new("enemy_capsule", HitEffects.HostileSpark), Flight.FromOutside);

    [Template("Bullet/enemy/drop")]
    public static readonly Template<Bullet> Drop = Of(new("enemy_drop", HitEffects.HostileSplash) { FacesVelocity = true }, Flight.Aim);

    [Template("Bullet/enemy/arrow")]
    public static readonly Template<Bullet> Arrow = Of(new("enemy_arrow", HitEffects.HostileSpark) { FacesVelocity = true }, Flight.AimAndRush);

    [Template("Bullet/enemy/stopper")]
    public static readonly Template<Bullet> Stopper =
        Of(new("enemy_big", HitEffects.HostileSpark) { Radius = 0.15f, Scale = 0.7f }, Flight.StopAndAim);

    /// <summary>Like <see cref="Stopper"/>, but hovers for longer, so that the player has to keep track of it.</summary>
    [Template("Bullet/enemy/light")]
    public static readonly Template<Bullet> Light =
        Of(new("enemy_big", HitEffects.HostileSpark) { Radius = 0.15f, Scale = 0.7f }, Flight.HoverAndAim);

    [Template("Bullet/enemy/sine")]
    public static readonly Template<Bullet> Sine = Of(new("enemy_sine", HitEffects.HostileSplash), Flight.Sine);

    [Template("Bullet/enemy/slow sine")]
    public static readonly Template<Bullet> SlowSine =
        Of(new("enemy_small", HitEffects.HostileSpark) { Radius = 0.08f, Scale = 1.2f }, Flight.SlowSine);

    [Template("Bullet/enemy/star")]
    public static readonly Template<Bullet> Star = Of(new("enemy_star", HitEffects.HostileShards) { Radius = 0.15f, Spin = 240f }, Flight.Curl);

    [Template("Bullet/enemy/boomerang")]
    public static readonly Template<Bullet> Boomerang = Of(BoomerangLook, Flight.Boomerang);

    /// <summary>Boomerang of ordinary enemies.</summary>
    [Template("Bullet/enemy/far boomerang")]
    public static readonly Template<Bullet> FarBoomerang = Of(BoomerangLook, Flight.FarBoomerang);

    [Template("Bullet/enemy/ring")]
    public static readonly Template<Bullet> Ring = Of(new("enemy_ring", HitEffects.HostileRing) { Radius = 0.18f }, Flight.WobblingBoomerang);

    [Template("Bullet/enemy/saw")]
    public static readonly Template<Bullet> Saw =
        Of(new("enemy_saw", HitEffects.HostileShards) { Radius = 0.22f, Spin = 500f }, Flight.BackThenForward);

    [Template("Bullet/enemy/crystal")]
    public static readonly Template<Bullet> Crystal =
        Of(new("enemy_crystal", HitEffects.HostileShards) { Radius = 0.13f, FacesVelocity = true }, Flight.Reflect);

    [Template("Bullet/enemy/homing")]
    public static readonly Template<Bullet> Homing =
        Of(new("enemy_homing", HitEffects.HostileSpark) { Radius = 0.14f, Trail = 0.2f }, Flight.Home);

    [Template("Bullet/enemy/homing burst")]
    public static readonly Template<Bullet> HomingBurst =
        Of(new("enemy_homing", HitEffects.HostileNova) { Radius = 0.18f, Scale = 1.3f, Trail = 0.28f }, Flight.HomeAndBurst);

    [Template("Bullet/enemy/flame")]
    public static readonly Template<Bullet> Flame =
        Of(new("enemy_flame", HitEffects.HostileSpark) { Radius = 0.15f, Trail = 0.22f }, Flight.HomeAndRush);

    [Template("Bullet/enemy/swinger")]
    public static readonly Template<Bullet> Swinger =
        Of(new("enemy_arrow", HitEffects.HostileSpark) { Scale = 0.9f, Trail = 0.16f }, Flight.SwingAndHome);

    [Template("Bullet/enemy/bubble")]
    public static readonly Template<Bullet> Bubble = Of(new("enemy_bubble", HitEffects.HostileRing) { Radius = 0.2f }, Flight.SwayAndHome);

    [Template("Bullet/enemy/bomb")]
    public static readonly Template<Bullet> Bomb = Of(new("enemy_bomb", HitEffects.HostileNova) { Radius = 0.2f }, Flight.Explode);

    [Template("Bullet/enemy/mine")]
    public static readonly Template<Bullet> Mine = Of(new("enemy_mine", HitEffects.HostileNova) { Radius = 0.24f, Spin = 60f }, Flight.Mine);

    [Template("Bullet/enemy/rain")]
    public static readonly Template<Bullet> Rain = Of(new("enemy_big", HitEffects.HostileSpark) { Radius = 0.24f }, Flight.Rain(Orb));

    [Template("Bullet/enemy/split")]
    public static readonly Template<Bullet> Split = Of(new("enemy_split", HitEffects.HostileShards) { Radius = 0.18f }, Flight.Split(Small));

    private static Template<Bullet> Of(ShotLook look, Func<Body, Side, BulletNormal> flight) => Shot.Of(Side.Enemy, look, flight);
}
