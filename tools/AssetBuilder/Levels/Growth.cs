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

    private const float SecondDelay = 1f, LateDelay = 6f, RankHeight = 0.9f, Room = 0.7f;

    /// <summary>Nobody gives way further down, where he would lock the ship into its own part.</summary>
    private const float Low = 0.6f;

    /// <summary>The highest and outermost place.</summary>
    private const float High = 5.8f, Side = 3.1f;

    /// <summary>The heart and the pause button hide whoever rests there.</summary>
    private const float CornerX = 2.4f, CornerY = 5f;

    public void AddTo(Level level)
    {
        foreach (var (i, wave) in level.Waves.Index())
        {
            if (!wave.HasBoss)
            {
                Speed(wave, bestiary.HurryAt(level.Number));
                var share = bestiary.SecondRankAt(level.Number) * float.Lerp(AtFirst, AtLast, i / MathF.Max(1f, level.Waves.Count - 1f));
                if (!wave.HasBossOrMini) AddSecondRank(wave, share);
            }
            SlowShots(wave, bestiary.ShotSpeedAt(level.Number));
            LeaveCorners(wave);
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

    /// <summary>The part of the rank and file that comes again, evenly spread: from the other side, a little later, with nothing but its gun.</summary>
    private static void AddSecondRank(Wave wave, float share)
    {
        var (taken, due) = (PlacesOf(wave), 0f);
        foreach (var first in wave.Enemies.Where(IsRankAndFile).ToList())
        {
            due += share;
            for (var delay = SecondDelay; due >= 1f; due--, delay += SecondDelay)
            {
                var flight = first.Flight.Mirrored() with { Habits = [] };
                var second = first with { Flight = flight, Gift = null, Delay = first.Delay + delay, Begin = first.Begin + delay };
                wave.Enemies.Add(flight.Loops ? second : InFreePlace(second, taken));
            }
        }
    }

    private static bool IsRankAndFile(Enemy enemy) =>
        enemy is { IsLeader: false, Flight.FallSpeed: 0f } && enemy.Toughness <= (enemy.Fire is null ? RankAndFile : RankAndFileWithGun);

    private static List<Vector2> PlacesOf(Wave wave) =>
    [
        .. wave.Enemies.Where(x => x.Flight.Rests).Select(x => x.Flight.Path[^1]),
        .. wave.Placed.SelectMany(x => x.Places),
    ];

    /// <summary>The nearest row with room; where there is none he waits until the others are fewer.</summary>
    private static Enemy InFreePlace(Enemy enemy, List<Vector2> taken)
    {
        var goal = enemy.Flight.Path[^1];
        foreach (var rows in (ReadOnlySpan<int>)[0, 1, -1, 2, -2, 3, -3])
        {
            var place = goal + new Vector2(0f, rows * RankHeight);
            var isOutside = place.Y > High || MathF.Abs(place.X) > Side || rows < 0 && place.Y < Low;
            if (isOutside || taken.Exists(x => Vector2.Distance(x, place) < Room)) continue;
            taken.Add(place);
            return enemy with { Flight = enemy.Flight.To(place) };
        }
        return enemy with { Delay = enemy.Delay + LateDelay, Begin = enemy.Begin + LateDelay };
    }

    private static void LeaveCorners(Wave wave)
    {
        Vector2 Seen(Vector2 place) => MathF.Abs(place.X) > CornerX && place.Y > CornerY ? place with { Y = CornerY } : place;
        Change(wave, x => x.Flight.Rests ? x with { Flight = x.Flight.To(Seen(x.Flight.Path[^1])) } : x);
        for (var i = 0; i < wave.Placed.Count; i++)
            if (wave.Placed[i].Enemy?.Flight.FallSpeed is not > 0f) wave.Placed[i] = wave.Placed[i].At(Array.ConvertAll(wave.Placed[i].Places, Seen));
    }

    private static void Change(Wave wave, Func<Enemy, Enemy> change)
    {
        for (var i = 0; i < wave.Enemies.Count; i++) wave.Enemies[i] = change(wave.Enemies[i]);
    }
}
