using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>
/// Makes the campaign harder than its level files describe. Groups of enemies follow each other faster, and common enemies are duplicated. The
/// duplicates are called the "second rank". To compensate, all bullets fly slower.
/// </summary>
public sealed class Growth(Bestiary bestiary)
{
    private const float MinBulletSpeed = 2.2f;

    /// <summary>Multipliers for the number of duplicated enemies in the first and in the last wave of a level.</summary>
    private const float FirstWaveFactor = 0.6f, LastWaveFactor = 1.4f;

    /// <summary>
    /// Maximum toughness of an enemy that is duplicated. It is lower for enemies without a gun: tough ones would crowd the screen for a long time,
    /// but pose no threat.
    /// </summary>
    private const float MaxToughness = 4f, MaxToughnessWithGun = 6f;

    private const float SecondDelay = 2f;

    /// <summary>Multiplier for the time between two shots of an enemy that was added as a duplicate.</summary>
    private const float FirePauseFactor = 2.4f;

    /// <summary>
    /// Last level of the first chapter. Up to this level, enemies that are added as duplicates never fire, so that new players see many enemies but
    /// few bullets.
    /// </summary>
    private const int LastLevelWithSilentSecondRank = 12;

    /// <summary>Seconds after which a waiting enemy of the first chapter jumps at the ship.</summary>
    private const float RestSeconds = 14f;

    /// <summary>Distance in units between the looping paths of an enemy and its duplicate. The duplicate flies in the opposite direction.</summary>
    private const float LoopDistance = 1.1f;

    /// <summary>Average height in units above which a looping path is duplicated below the original. Lower paths are duplicated above it.</summary>
    private const float HighLoop = 3f;

    public void AddTo(Level level)
    {
        foreach (var (i, wave) in level.Waves.Index())
        {
            if (!wave.HasBoss) StartSooner(wave, bestiary.HurryAt(level.Number));
            var spacing = new Spacing(bestiary);
            spacing.Arrange(wave);
            var fraction = bestiary.SecondRankAt(level.Number) * float.Lerp(FirstWaveFactor, LastWaveFactor,
                i / MathF.Max(1f, level.Waves.Count - 1f));
            if (!wave.HasBossOrMini) AddSecondRank(wave, fraction, spacing, firesToo: level.Number > LastLevelWithSilentSecondRank);
            SlowShots(wave, bestiary.ShotSpeedAt(level.Number));
            if (level.Number <= LastLevelWithSilentSecondRank) Change(wave, JumpAfterRest);
        }
    }

    /// <summary>Starts all groups sooner. The delays within a group stay the same.</summary>
    private static void StartSooner(Wave wave, float hurry)
    {
        Change(wave, x => x with { Begin = x.Begin / hurry, Delay = x.Delay - x.Begin + x.Begin / hurry });
        for (var i = 0; i < wave.Placed.Count; i++) wave.Placed[i] = wave.Placed[i].After(wave.Placed[i].Delay / hurry);
    }

    private static void SlowShots(Wave wave, float speed) => wave.ChangeEach(x => x.Fire is not { } fire ? x
        : x with { Fire = fire with { Speed = MathF.Max(fire.Speed * speed, MathF.Min(fire.Speed, MinBulletSpeed)) } });

    /// <summary>
    /// Duplicates a fraction of the common enemies, evenly distributed. The duplicates are mirrored, appear a little later, and have no pickups or
    /// special behaviour. They fire less often or not at all, so that the wave gets more enemies, but hardly more bullets.
    /// </summary>
    private static void AddSecondRank(Wave wave, float fraction, Spacing spacing, bool firesToo)
    {
        var due = 0f;
        foreach (var first in wave.Enemies.Where(IsCommon).ToList())
        {
            due += fraction;
            for (var delay = SecondDelay; due >= 1f; due--, delay += SecondDelay)
            {
                var flight = first.Flight.Mirrored() with { Habits = [] };
                var isHigh = flight.Path.Average(x => x.Y) > HighLoop;
                if (flight.Loops) flight = flight.Moved(new Vector2(0f, isHigh ? -LoopDistance : LoopDistance));
                var fire = firesToo && first.Fire is { } often ? often with { Every = often.Every * FirePauseFactor } : null;
                var second = first with { Flight = flight, Fire = fire, Gift = null, Delay = first.Delay + delay, Begin = first.Begin + delay };
                if ((flight.Loops ? second : spacing.Place(second)) is { } coming) wave.Enemies.Add(coming);
            }
        }
    }

    /// <summary>Makes an enemy jump at the ship after a long rest. Otherwise, an overlooked enemy could keep the wave from ending.</summary>
    private static Enemy JumpAfterRest(Enemy enemy) => enemy is { Flight: { Rests: true, Habits.Count: 0 } flight }
        ? enemy with { Flight = flight with { Habits = [new Habit(HabitKind.Jump, RestSeconds, RestSeconds)] } }
        : enemy;

    private static bool IsCommon(Enemy enemy) =>
        enemy is { IsLeader: false, Flight.FallSpeed: 0f } && enemy.Toughness <= (enemy.Fire is null ? MaxToughness : MaxToughnessWithGun);

    private static void Change(Wave wave, Func<Enemy, Enemy> change)
    {
        for (var i = 0; i < wave.Enemies.Count; i++) wave.Enemies[i] = change(wave.Enemies[i]);
    }
}
