using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Bullets that only one or a few bosses fire, so that players recognise these bosses.</summary>
internal static class SignatureBullets
{
    [Template("Bullet/enemy/buoy")]
    public static readonly Template<Bullet> Buoy = Red("buoy", spin: 120f);

    [Template("Bullet/enemy/rivet")]
    public static readonly Template<Bullet> Rivet = Amber("rivet", spin: 300f);

    [Template("Bullet/enemy/sting")]
    public static readonly Template<Bullet> Sting = Amber("sting");

    [Template("Bullet/enemy/splash")]
    public static readonly Template<Bullet> Splash = Red("splash");

    [Template("Bullet/enemy/snowball")]
    public static readonly Template<Bullet> Snowball = Red("snowball", spin: 90f);

    [Template("Bullet/enemy/fan")]
    public static readonly Template<Bullet> Fan = Red("fan");

    [Template("Bullet/enemy/peanut")]
    public static readonly Template<Bullet> Peanut = Amber("peanut", spin: 260f);

    [Template("Bullet/enemy/cymbal")]
    public static readonly Template<Bullet> Cymbal = Red("cymbal", spin: 60f);

    [Template("Bullet/enemy/lightning ball")]
    public static readonly Template<Bullet> Spark = Red("spark");

    [Template("Bullet/enemy/egg")]
    public static readonly Template<Bullet> Egg = Red("egg", spin: 140f);

    [Template("Bullet/enemy/petal")]
    public static readonly Template<Bullet> Petal = Red("petal", spin: 180f);

    [Template("Bullet/enemy/tooth")]
    public static readonly Template<Bullet> Tooth = Amber("tooth");

    [Template("Bullet/enemy/pumpkin")]
    public static readonly Template<Bullet> Pumpkin = Amber("pumpkin", radius: 0.13f);

    [Template("Bullet/enemy/pip")]
    public static readonly Template<Bullet> Pip = Amber("pip");

    [Template("Bullet/enemy/note")]
    public static readonly Template<Bullet> Note = Red("note", upright: true);

    [Template("Bullet/enemy/gear")]
    public static readonly Template<Bullet> Gear = Amber("gear", spin: 200f, radius: 0.12f);

    [Template("Bullet/enemy/quill")]
    public static readonly Template<Bullet> Quill = Red("quill");

    [Template("Bullet/enemy/weight")]
    public static readonly Template<Bullet> Weight = Amber("weight", upright: true);

    [Template("Bullet/enemy/mask")]
    public static readonly Template<Bullet> Mask = Red("mask", upright: true);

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
    public static readonly Template<Bullet> SplashBrick = BossBullets.BrickOf("enemy_splash", HitEffects.HostileSpark);

    [Template("Bullet/enemy/snow brick")]
    public static readonly Template<Bullet> SnowBrick = BossBullets.BrickOf("enemy_snowball", HitEffects.HostileSpark);

    [Template("Bullet/enemy/fan brick")]
    public static readonly Template<Bullet> FanBrick = BossBullets.BrickOf("enemy_fan", HitEffects.HostileSpark);

    [Template("Bullet/enemy/peanut brick")]
    public static readonly Template<Bullet> PeanutBrick = BossBullets.BrickOf("enemy_peanut", HitEffects.HostilePink);

    [Template("Bullet/enemy/pumpkin brick")]
    public static readonly Template<Bullet> PumpkinBrick = BossBullets.BrickOf("enemy_pumpkin", HitEffects.HostilePink);

    [Template("Bullet/enemy/gear brick")]
    public static readonly Template<Bullet> GearBrick = BossBullets.BrickOf("enemy_gear", HitEffects.HostilePink);

    private static Template<Bullet> Returning(string art) =>
        Shot.Of(Side.Enemy, new($"enemy_{art}", HitEffects.HostilePink) { Radius = 0.18f, Spin = 420f }, Flight.Boomerang);

    private static Template<Bullet> Red(string art, float spin = 0f, float radius = 0.11f, bool upright = false) =>
        Of(art, HitEffects.HostileSpark, spin, radius, upright);

    private static Template<Bullet> Amber(string art, float spin = 0f, float radius = 0.11f, bool upright = false) =>
        Of(art, HitEffects.HostilePink, spin, radius, upright);

    private static Template<Bullet> Of(string art, Template<ParticleEmitter> hit, float spin, float radius, bool upright) =>
        Shot.Of(Side.Enemy, new($"enemy_{art}", hit) { Radius = radius, Spin = spin, FacesVelocity = spin == 0f && !upright }, Flight.Straight);
}
