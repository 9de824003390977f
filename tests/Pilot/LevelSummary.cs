namespace Vantoria.Pilot;

/// <summary>Builds the last line of the report, with the levels that need attention.</summary>
public static class LevelSummary
{
    private const float EmptySky = 0.15f, LongThinSky = 4f, ShortLife = 1.8f, HardlyWon = 0.45f, FewAttacks = 0.75f;
    private const float ShortBattle = 60f, LongBattle = 150f, SimilarSeconds = 5f, LongHarmless = 12f;

    public static string Of(IReadOnlyList<LevelReport> levels)
    {
        // Levels with a boss are excluded, because they always get harder towards the end.
        var calm = levels.Where(x => !x.HasBoss && x.Waves > 1).ToList();
        return $"All: won {levels.Average(x => x.Chance):0%}; below {HardlyWon:0%}: {Name(x => x.Chance < HardlyWon)}; "
            + $"the second half is harder on {calm.Count(x => x.HasHarderEnd)} of {calm.Count} without a boss; "
            + $"there, all waves last equally long, within {SimilarSeconds:0} s: "
            + $"{Name(x => calm.Contains(x) && x.WaveSeconds.Max() - x.WaveSeconds.Min() <= SimilarSeconds)}; "
            + $"enemies in sight, but no danger for more than {LongHarmless:0} s: {Name(x => x.LongestHarmless > LongHarmless)}; "
            + $"no enemy in sight for more than {EmptySky:0%}: {Name(x => x.Empty > EmptySky)}; "
            + $"{levels.Average(x => x.Enemies):0.0} enemies in sight, at most 2 for {levels.Average(x => x.NearlyEmpty):0.0%} of the time, "
            + $"and for more than {LongThinSky:0} s at once: {Name(x => x.LongestNearlyEmpty > LongThinSky)}; "
            + $"half of the enemies live less than {ShortLife:0.0} s: {Name(x => x.EnemyLifetime < ShortLife)}; "
            + $"without a boss, a leader or mini boss dies last in {calm.Select(x => x.HasLastOpponent).DefaultIfEmpty().Average():0%} and lives "
            + $"{calm.Where(x => x.HasLastOpponent > 0f).Select(x => x.LastOpponentLifetime).DefaultIfEmpty().Average():0.0} s; "
            + $"not in half of the battles: {Name(x => calm.Contains(x) && x.HasLastOpponent < 0.5f)}; "
            + $"under {ShortBattle:0} s: {Name(x => x.Seconds < ShortBattle)}; over {LongBattle:0} s: {Name(x => x.Seconds > LongBattle)}; "
            + $"the boss dies before it has used {FewAttacks:0%} of its attacks: {Name(x => x.BossShown < FewAttacks)}; "
            + "hardly ever leap, dart, dive or charge: "
            + Describe(levels.SelectMany(x => x.IdleSpecies.Select(species => $"{species} {x.Level}")), ", ");

        string Name(Predicate<LevelReport> isWeak) => Describe(levels.Where(x => isWeak(x)).Select(x => $"{x.Level}"));

        static string Describe(IEnumerable<string> weak, string separator = " ") =>
            weak.ToList() is { Count: > 0 } all ? $"{all.Count} ({string.Join(separator, all)})" : "none";
    }
}
