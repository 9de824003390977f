using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>
/// How the campaign grows beyond what its waves say: groups follow each other sooner, more and more of the rank and file come a second time, and
/// all these shots fly slower.
/// </summary>
public sealed class Growth(Bestiary bestiary)
{
    private const float SlowestShot = 2.2f;

    /// <summary>Of the second rank, in the first and the last wave.</summary>
    private const float AtFirst = 0.6f, AtLast = 1.4f;

    /// <summary>Whoever is tougher comes once. The tougher half of them needs a gun, or he would only fill the sky.</summary>
    private const float RankAndFile = 4f, RankAndFileWithGun = 6f;

    private const float SecondDelay = 1f;

    /// <summary>How much longer the second rank rests between two shots.</summary>
    private const float SecondRest = 2.4f;

    /// <summary>Last level of the first chapter. Up to there the second rank never fires, so that newcomers face a full sky but few shots.</summary>
    private const int LastLevelWithSilentSecondRank = 12;

    /// <summary>Distance between a loop and that of its second rank, which is flown in the opposite direction.</summary>
    private const float LoopDistance = 0.9f;

    /// <summary>Average height above which the second rank's loop is the lower one.</summary>
    private const float HighLoop = 3f;

    public void AddTo(Level level)
    {
        foreach (var (i, wave) in level.Waves.Index())
        {
            if (!wave.HasBoss) Speed(wave, bestiary.HurryAt(level.Number));
            var spacing = new Spacing(bestiary);
            spacing.Arrange(wave);
            var share = bestiary.SecondRankAt(level.Number) * float.Lerp(AtFirst, AtLast, i / MathF.Max(1f, level.Waves.Count - 1f));
            if (!wave.HasBossOrMini) AddSecondRank(wave, share, spacing, firesToo: level.Number > LastLevelWithSilentSecondRank);
            SlowShots(wave, bestiary.ShotSpeedAt(level.Number));
        }
    }

    /// <summary>Within a group everybody keeps his distance.</summary>
    private static void Speed(Wave wave, float hurry)
    {
        Change(wave, x => x with { Begin = x.Begin / hurry, Delay = x.Delay - x.Begin + x.Begin / hurry });
        for (var i = 0; i < wave.Placed.Count; i++) wave.Placed[i] = wave.Placed[i].After(wave.Placed[i].Delay / hurry);
    }

    private static void SlowShots(Wave wave, float speed) => wave.ChangeEach(x => x.Fire is not { } fire ? x
        : x with { Fire = fire with { Speed = MathF.Max(fire.Speed * speed, MathF.Min(fire.Speed, SlowestShot)) } });

    /// <summary>
    /// Has a part of the rank and file come again, evenly spread: from the other side, a little later, without gifts and habits. It fires less
    /// often, so that it fills the sky with enemies rather than shots.
    /// </summary>
    private static void AddSecondRank(Wave wave, float share, Spacing spacing, bool firesToo)
    {
        var due = 0f;
        foreach (var first in wave.Enemies.Where(IsRankAndFile).ToList())
        {
            due += share;
            for (var delay = SecondDelay; due >= 1f; due--, delay += SecondDelay)
            {
                var flight = first.Flight.Mirrored() with { Habits = [] };
                var isHigh = flight.Path.Average(x => x.Y) > HighLoop;
                if (flight.Loops) flight = flight.Moved(new Vector2(0f, isHigh ? -LoopDistance : LoopDistance));
                var fire = firesToo && first.Fire is { } often ? often with { Every = often.Every * SecondRest } : null;
                var second = first with { Flight = flight, Fire = fire, Gift = null, Delay = first.Delay + delay, Begin = first.Begin + delay };
                if ((flight.Loops ? second : spacing.Place(second)) is { } coming) wave.Enemies.Add(coming);
            }
        }
    }

    private static bool IsRankAndFile(Enemy enemy) =>
        enemy is { IsLeader: false, Flight.FallSpeed: 0f } && enemy.Toughness <= (enemy.Fire is null ? RankAndFile : RankAndFileWithGun);

    private static void Change(Wave wave, Func<Enemy, Enemy> change)
    {
        for (var i = 0; i < wave.Enemies.Count; i++) wave.Enemies[i] = change(wave.Enemies[i]);
    }
}
