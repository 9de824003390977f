using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Guns.GunParts;

namespace Vantoria.Content.Guns;

/// <summary>Builds guns for one side, without bullet data. The caller adds each gun's object to the shooter.</summary>
public sealed partial class GunKinds(Side side)
{
    public static readonly GunKinds Player = new(Side.Player);

    /// <summary>Builds guns for enemies. These guns point down the screen.</summary>
    public static readonly GunKinds Enemy = new(Side.Enemy);

    /// <summary>Gives a custom gun the player's shot sound, muzzle flash and fire rate, or the enemies' for <see cref="Enemy"/>.</summary>
    /// <param name="muzzle">Size of the muzzle flash.</param>
    public T Equip<T>(T gun, float muzzle = 0.9f) where T : GunBulletNormal => WithMuzzle(gun, "Player Shot", muzzle);

    private static SoundData Sound(string name) => new("Battle", name);

    private T ForSide<T>(T player, T enemy) => side == Side.Player ? player : enemy;

    private SoundData GetShotSound(string playerSound) =>
        ForSide(Sound(playerSound), playerSound is "Player Shot Heavy" or "Missile" ? BattleSounds.EnemyShotBig : BattleSounds.EnemyShot);

    /// <param name="muzzle">Size of the muzzle flash; 0 for none.</param>
    private T WithMuzzle<T>(T gun, string sound, float muzzle, params ReadOnlySpan<EngineObject> parts) where T : GunBulletNormal
    {
        gun.shotSFX = GetShotSound(sound);
        gun.fireRate = side.PerSecond(gun.fireRate);
        Mount(gun, parts);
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
        return Mount(gun, new GunOneForAllFireFxHybrid { fireSfx = GetShotSound(sound), listFireVfx = [flash] }, flash.Object);
    }

    private T WithFlash<T>(T gun, string sound, params ReadOnlySpan<EngineObject> parts) where T : BarrelGun
    {
        var flash = Muzzle(side);
        gun.shotSFX = GetShotSound(sound);
        gun.fireRate = side.PerSecond(gun.fireRate);
        return Mount(gun, [.. parts, new FireFeedback { gun = gun, flash = flash }, flash.Object]);
    }

    private T Mount<T>(T gun, params ReadOnlySpan<EngineObject> parts) where T : Gun
    {
        new SceneObject("gun") { gun }.With(parts).Transform.LocalRotation = side.Heading;
        return gun;
    }
}
