/*
 * Holds the SoundData objects that battle code shares, so that a sound's key is written in one
 * place. The second string must match the name in the sound definitions; the field name is free to
 * differ from it.
 */
namespace Vantoria.Content.Effects;

/// <summary>Battle sounds that several classes share. They are defined in assets/Sound/Battle.json.</summary>
public static class BattleSounds
{
    public static readonly SoundData Hit = new("Battle", "Hit");
    public static readonly SoundData ShieldHit = new("Battle", "Shield Hit");
    public static readonly SoundData ShieldLoop = new("Battle", "Shield Loop");
    public static readonly SoundData ShieldDown = new("Battle", "Shield Down");
    public static readonly SoundData EnemyShot = new("Battle", "Enemy Shot");
    public static readonly SoundData EnemyShotBig = new("Battle", "Enemy Shot Big");
    public static readonly SoundData SmallExplosion = new("Battle", "Small Explosion");
    /// <summary>
    /// Also part of the explosion that Drones passes to the Mantis's installer, so a change here
    /// affects that too.
    /// </summary>
    public static readonly SoundData MediumExplosion = new("Battle", "Medium Explosion");
    public static readonly SoundData BigExplosion = new("Battle", "Big Explosion");
    public static readonly SoundData SuperPowerLoop = new("Battle", "Super Power Loop");
    public static readonly SoundData SuperPowerEnd = new("Battle", "Super Power End");
    public static readonly SoundData Charge = new("Battle", "Charge");
}
