using System.Globalization;

namespace Vantoria.Pilot;

/// <summary>Combined results of all attempts at one level.</summary>
public sealed class LevelReport(int level, IReadOnlyList<Outcome> tries)
{
    public const string Head = "level\tchance\tseconds\tlives lost\tcoins\tguns\tslowest frame ms\tseconds per wave\tdeaths per wave\tmost deadly"
        + "\tenemies in sight\tbullets in sight\tnobody in sight\tlongest time without enemies\tan enemy lives"
        + "\tboss lifetime\tdamage per second to boss\tboss attacks seen\tdrones\toverlapping enemies\tseconds to gun level 3"
        + "\tat most 2 in sight\tlongest time with at most 2\tlongest wait for the last enemy"
        + "\tmini or earlier boss lifetime\tdamage per second to mini or earlier boss\tleap, dart, dive or charge"
        + "\tlongest time without danger, and its wave\tan enemy lives in each wave\tbullets in sight in each wave"
        + "\tlast enemy\tenemies in sight in each second of the waves";

    /// <summary>Probability of winning without a revive, calculated from the deaths in each wave.</summary>
    public float Chance
    {
        get
        {
            // With few attempts, the deaths per wave give a better estimate of the chance to win than the number of wins.
            float[] chances = [1f, .. new float[tries[0].Lives - 1]];
            for (var wave = 0; wave < Waves; wave++)
            {
                var after = new float[chances.Length];
                foreach (var outcome in tries)
                    for (var i = 0; i + outcome.Deaths[wave] < after.Length; i++) after[i + outcome.Deaths[wave]] += chances[i] / tries.Count;
                chances = after;
            }
            return chances.Sum();
        }
    }

    public int Level => level;

    public int Waves => tries[0].Deaths.Length;

    public bool HasBoss => Median(x => x.BossSeconds) > 0f;

    /// <summary>True if the ship dies more often in the second half of the waves.</summary>
    public bool HasHarderEnd => tries.Sum(x => x.Deaths[^(Waves / 2)..].Sum()) > tries.Sum(x => x.Deaths[..(Waves / 2)].Sum());

    /// <summary>Time without an enemy on screen, as a fraction of the battle.</summary>
    public float Empty => tries.Average(x => x.Empty);

    /// <summary>Fraction of the battle with at most two enemies on screen. Boss fights and announcements are not counted.</summary>
    public float NearlyEmpty => tries.Average(x => x.NearlyEmpty);

    /// <summary>Longest time in seconds with at most two enemies on screen, averaged over all attempts.</summary>
    public float LongestNearlyEmpty => tries.Average(x => x.LongestNearlyEmpty);

    /// <summary>Longest time in seconds with enemies in sight, but without a threat to the ship, in any attempt.</summary>
    public float LongestHarmless => tries.Max(x => x.LongestHarmless);

    /// <summary>Average duration of each wave in seconds.</summary>
    public IReadOnlyList<float> WaveSeconds => [.. Enumerable.Range(0, Waves).Select(wave => tries.Average(x => x.Seconds[wave]))];

    /// <summary>Average number of enemies on screen.</summary>
    public float Enemies => tries.Average(x => x.Enemies);

    /// <summary>Median lifetime of an enemy in seconds.</summary>
    public float EnemyLifetime => Median(x => x.EnemyLifetime);

    /// <summary>Fraction of the battles in which a leader, a mini boss or a boss dies last.</summary>
    public float HasLastOpponent => tries.Average(x => x.LastEnemy?.IsOpponent == true ? 1f : 0f);

    /// <summary>Median lifetime in seconds of the leader, mini boss or boss that dies last. 0 if none does.</summary>
    public float LastOpponentLifetime =>
        ScreenStats.Median(tries.Select(x => x.LastEnemy).OfType<LastEnemy>().Where(x => x.IsOpponent).Select(x => x.Seconds));

    public float Seconds => Median(x => x.Seconds.Sum());

    public double LivesLost => tries.Average(x => x.Deaths.Sum());

    /// <summary>Fraction of its attacks that the boss used: the lowest value of all won battles. Null without a boss or a win.</summary>
    public float? BossShown => HasBoss ? tries.Where(x => x.Deaths.Sum() < x.Lives).Select(x => (float?)x.BossShown).Min() : null;

    /// <summary>Common enemies that can leap, dart, dive or charge, by species, added up over all attempts.</summary>
    public IEnumerable<SpeciesAttacks> Attacks => tries.SelectMany(x => x.Attacks).GroupBy(x => x.Species)
        .Select(x => new SpeciesAttacks(x.Key, x.Sum(y => y.Enemies), x.Sum(y => y.Attackers)));

    /// <summary>Species that can leap, dart, dive or charge, but with fewer than one attacker in two battles.</summary>
    public IEnumerable<string> IdleSpecies => Attacks.Where(x => 2 * x.Attackers < tries.Count).Select(x => x.Species);

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"{level}\t{Chance:0%}\t{Seconds:0}\t{LivesLost:0.0}\t{Median(x => x.Coins):0}\t" +
        $"{tries.Average(x => x.Guns):0.#}\t{tries.Max(x => x.SlowestFrame):0}\t" +
        $"{PerWave(x => x.Seconds, "0")}\t{PerWave(x => Array.ConvertAll(x.Deaths, y => (float)y), "0.##")}\t{MostDeadly()}\t" +
        $"{Enemies:0.0}\t{tries.Average(x => x.Shots):0.0}\t{Empty:0%}\t{tries.Max(x => x.LongestEmpty):0.0}\t" +
        $"{EnemyLifetime:0.0}\t{Median(x => x.BossSeconds):0}\t{Median(x => x.BossDamage):0}\t" +
        $"{BossShown?.ToString("0%", CultureInfo.InvariantCulture) ?? "-"}\t{tries.Average(x => x.Drones):0.0}\t" +
        $"{tries.Average(x => x.Covered):0.0}\t{Median(x => x.SecondsToGuns):0.0}\t{NearlyEmpty:0.0%}\t{LongestNearlyEmpty:0.0}\t" +
        $"{tries.Max(x => x.LongestHeld):0.0}\t{Median(x => x.EarlierBossSeconds):0}\t{Median(x => x.EarlierBossDamage):0}\t" +
        $"{string.Join(", ", Attacks.Select(x => $"{x.Species} {x.Attackers} of {x.Enemies}"))}\t" +
        $"{LongestHarmless:0.0} in wave {tries.MaxBy(x => x.LongestHarmless)!.HarmlessWave + 1}\t" +
        $"{PerWave(x => x.EnemyLifetimes, "0.0")}\t{string.Join(' ', Enumerable.Range(0, Waves).Select(BulletsIn))}\t{DescribeLastEnemies()}\t" +
        $"{string.Join(" | ", Enumerable.Range(0, Waves).Select(CrowdsIn))}");

    /// <summary>Lists the number of enemies on screen in each second of a wave, until the wave is over in half of the attempts.</summary>
    private string CrowdsIn(int wave) => string.Join(' ', tries.SelectMany(x => x.Crowds).Where(x => x.Wave == wave).GroupBy(x => x.Second)
        .Where(x => 2 * x.Count() > tries.Count).OrderBy(x => x.Key).Select(x => x.Average(y => y.Enemies).ToString("0", CultureInfo.InvariantCulture)));

    private string BulletsIn(int wave) => tries.SelectMany(x => x.Crowds).Where(x => x.Wave == wave).Select(x => x.Bullets)
        .DefaultIfEmpty().Average().ToString("0.0", CultureInfo.InvariantCulture);

    private string PerWave(Func<Outcome, float[]> of, string format) =>
        string.Join(' ', tries[0].Deaths.Select((_, wave) => tries.Average(x => of(x)[wave]).ToString(format, CultureInfo.InvariantCulture)));

    private string MostDeadly() =>
        string.Join(", ", tries.SelectMany(x => x.Killers).CountBy(x => x).OrderByDescending(x => x.Value).Take(5).Select(x => $"{x.Value} {x.Key}"));

    private string DescribeLastEnemies() => string.Join(", ", tries.Select(x => x.LastEnemy).OfType<LastEnemy>()
        .GroupBy(x => (x.Species, x.IsOpponent)).OrderByDescending(x => x.Count()).Select(x => string.Create(CultureInfo.InvariantCulture,
            $"{x.Count()} {x.Key.Species}{(x.Key.IsOpponent ? "!" : "")} {x.Average(y => y.Seconds):0.0} s")));

    private float Median(Func<Outcome, float> of) => ScreenStats.Median(tries.Select(of));
}
