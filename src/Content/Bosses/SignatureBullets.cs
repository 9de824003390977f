using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Bullets that only one or a few bosses fire, so that players recognise these bosses.</summary>
internal static class SignatureBullets
{
    [Template("Bullet/enemy/buoy")]
    public static readonly Template<Bullet> Buoy = Straight("buoy", spin: 120f);

    [Template("Bullet/enemy/rivet")]
    public static readonly Template<Bullet> Rivet = Straight("rivet", spin: 300f);

    [Template("Bullet/enemy/sting")]
    public static readonly Template<Bullet> Sting = Straight("sting");

    [Template("Bullet/enemy/splash")]
    public static readonly Template<Bullet> Splash = Straight("splash");

    [Template("Bullet/enemy/snowball")]
    public static readonly Template<Bullet> Snowball = Straight("snowball", spin: 90f);

    [Template("Bullet/enemy/fan")]
    public static readonly Template<Bullet> Fan = Straight("fan");

    [Template("Bullet/enemy/peanut")]
    public static readonly Template<Bullet> Peanut = Straight("peanut", spin: 260f);

    [Template("Bullet/enemy/cymbal")]
    public static readonly Template<Bullet> Cymbal = Straight("cymbal", spin: 60f);

    [Template("Bullet/enemy/lightning ball")]
    public static readonly Template<Bullet> Spark = Straight("spark");

    [Template("Bullet/enemy/egg")]
    public static readonly Template<Bullet> Egg = Straight("egg", spin: 140f);

    [Template("Bullet/enemy/petal")]
    public static readonly Template<Bullet> Petal = Straight("petal", spin: 180f);

    [Template("Bullet/enemy/tooth")]
    public static readonly Template<Bullet> Tooth = Straight("tooth");

    [Template("Bullet/enemy/pumpkin")]
    public static readonly Template<Bullet> Pumpkin = Straight("pumpkin", radius: 0.13f);

    [Template("Bullet/enemy/pip")]
    public static readonly Template<Bullet> Pip = Straight("pip");

    [Template("Bullet/enemy/note")]
    public static readonly Template<Bullet> Note = Straight("note", upright: true);

    [Template("Bullet/enemy/gear")]
    public static readonly Template<Bullet> Gear = Straight("gear", spin: 200f, radius: 0.12f);

    [Template("Bullet/enemy/quill")]
    public static readonly Template<Bullet> Quill = Straight("quill");

    [Template("Bullet/enemy/weight")]
    public static readonly Template<Bullet> Weight = Straight("weight", upright: true);

    [Template("Bullet/enemy/mask")]
    public static readonly Template<Bullet> Mask = Straight("mask", upright: true);

    // Bullets that fly back to the boss.

    [Template("Bullet/enemy/anchor")]
    public static readonly Template<Bullet> Anchor = Returning("anchor");

    [Template("Bullet/enemy/stick")]
    public static readonly Template<Bullet> Stick = Returning("stick");

    [Template("Bullet/enemy/leaf")]
    public static readonly Template<Bullet> Leaf = Returning("leaf");

    [Template("Bullet/enemy/hand")]
    public static readonly Template<Bullet> Hand = Returning("hand");

    // Variants of the bullets above, used to form walls.

    [Template("Bullet/enemy/splash brick")]
    public static readonly Template<Bullet> SplashBrick = BossBullets.BrickOf("enemy_splash");

    [Template("Bullet/enemy/snow brick")]
    public static readonly Template<Bullet> SnowBrick = BossBullets.BrickOf("enemy_snowball");

    [Template("Bullet/enemy/fan brick")]
    public static readonly Template<Bullet> FanBrick = BossBullets.BrickOf("enemy_fan");

    [Template("Bullet/enemy/peanut brick")]
    public static readonly Template<Bullet> PeanutBrick = BossBullets.BrickOf("enemy_peanut");

    [Template("Bullet/enemy/pumpkin brick")]
    public static readonly Template<Bullet> PumpkinBrick = BossBullets.BrickOf("enemy_pumpkin");

    [Template("Bullet/enemy/gear brick")]
    public static readonly Template<Bullet> GearBrick = BossBullets.BrickOf("enemy_gear");

    private static Template<Bullet> Returning(string art) =>
        Shot.Of(Side.Enemy, new($"enemy_{art}", HitEffects.HostileSpark) { Radius = 0.18f, Spin = 420f }, Flight.Boomerang);

    private static Template<Bullet> Straight(string art, float spin = 0f, float radius = 0.11f, bool upright = false) =>
        Shot.Of(Side.Enemy, new($"enemy_{art}", HitEffects.HostileSpark) { Radius = radius, Spin = spin, FacesVelocity = spin == 0f && !upright },
            Flight.Straight);
}
