using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Guns.GunParts;

namespace Vantoria.Content.Guns;

/// <summary>
/// Every kind of gun, equipped for one side: whom it aims at, what it fires, its colours and its pace. Each stands on an object of its own,
/// to be hung below the shooter whose stats it takes; it gets its rows from a filler or from whoever builds it.
/// </summary>
public sealed partial class GunKinds(Side side)
{
    public static readonly GunKinds Player = new(Side.Player);

    /// <summary>They point down the screen.</summary>
    public static readonly GunKinds Enemy = new(Side.Enemy);

    /// <summary>Gives a gun of somebody's own what all guns of this side have.</summary>
    public T Equip<T>(T gun) where T : GunBulletNormal => Armed(gun, "Player Shot", 0.9f);

    private static SoundData Sound(string name) => new("Battle", name);

    /// <summary>What this side uses of its own: a bullet or a colour.</summary>
    private T Own<T>(T ships, T enemies) => side == Side.Player ? ships : enemies;

    private SoundData Shot(string ofShips) =>
        Own(Sound(ofShips), ofShips is "Player Shot Heavy" or "Missile" ? BattleSounds.EnemyShotBig : BattleSounds.EnemyShot);

    /// <param name="muzzle">Size of the muzzle flash; 0 for none.</param>
    private T Armed<T>(T gun, string sound, float muzzle, params ReadOnlySpan<EngineObject> parts) where T : GunBulletNormal
    {
        gun.shotSFX = Shot(sound);
        gun.fireRate = side.PerSecond(gun.fireRate);
        On(gun, parts);
        if (muzzle <= 0f) return gun;
        gun.muzzleVfx = Muzzle(side, muzzle);
        gun.Object.Add(gun.muzzleVfx.Object);
        return gun;
    }

    private T Burst<T>(T gun, string sound) where T : GunOneForAll
    {
        var flash = Muzzle(side);
        gun.bulletDataConfig.parallel = true;
        gun.fireRate = side.PerSecond(gun.fireRate);
        return On(gun, new GunOneForAllFireFxHybrid { fireSfx = Shot(sound), listFireVfx = [flash] }, flash.Object);
    }

    private T WithFlash<T>(T gun, string sound, params ReadOnlySpan<EngineObject> parts) where T : BarrelGun
    {
        var flash = Muzzle(side);
        gun.shotSFX = Shot(sound);
        gun.fireRate = side.PerSecond(gun.fireRate);
        return On(gun, [.. parts, new AnswerToFire { gun = gun, flash = flash }, flash.Object]);
    }

    private T On<T>(T gun, params ReadOnlySpan<EngineObject> parts) where T : Gun
    {
        new SceneObject("gun") { gun }.With(parts).Transform.LocalRotation = side.Heading;
        return gun;
    }
}
