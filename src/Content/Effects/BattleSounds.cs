namespace Vantoria.Content.Effects;

/// <summary>Sounds that many things make at the same time, and so share their pause.</summary>
public static class BattleSounds
{
    public static readonly SoundData Hit = Sparse("Hit", 0.06f);
    public static readonly SoundData ShieldHit = Sparse("Shield Hit", 0.09f);
    public static readonly SoundData ShieldDown = Sparse("Shield Down", 0.2f);
    public static readonly SoundData EnemyShot = Sparse("Enemy Shot", 0.08f);
    public static readonly SoundData SmallExplosion = Sparse("Small Explosion", 0.09f);
    public static readonly SoundData MediumExplosion = Sparse("Medium Explosion", 0.12f);
    public static readonly SoundData BigExplosion = Sparse("Big Explosion", 0.25f);

    private static SoundData Sparse(string name, float gap) => new("Battle", name) { Gap = gap };
}
