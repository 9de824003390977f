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

    private const float SecondDelay = 1f, RankHeight = 0.9f, Beside = 0.55f;

    /// <summary>Until others have made room.</summary>
    private const float Wait = 3f, LongestWait = 9f;

    /// <summary>Nobody gives way further down, where he would lock the ship into its own part.</summary>
    private const float Low = 0.6f;

    /// <summary>The highest and outermost place.</summary>
    private const float High = 5.8f, Side = 3.1f;

    /// <summary>The heart and the pause button hide whoever rests there.</summary>
    private const float CornerX = 2.05f, CornerY = 5f;

    public void AddTo(Level level)
    {
        foreach (var (i, wave) in level.Waves.Index())
        {
            if (!wave.HasBoss) Speed(wave, bestiary.HurryAt(level.Number));
            LeaveCorners(wave);
            var taken = KeepApart(wave);
            var share = bestiary.SecondRankAt(level.Number) * float.Lerp(AtFirst, AtLast, i / MathF.Max(1f, level.Waves.Count - 1f));
            if (!wave.HasBossOrMini) AddSecondRank(wave, share, taken);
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

    /// <summary>The part of the rank and file that comes again, evenly spread: from the other side, a little later, with nothing but its gun.</summary>
    private static void AddSecondRank(Wave wave, float share, List<Resting> taken)
    {
        var due = 0f;
        foreach (var first in wave.Enemies.Where(IsRankAndFile).ToList())
        {
            due += share;
            for (var delay = SecondDelay; due >= 1f; due--, delay += SecondDelay)
            {
                var flight = first.Flight.Mirrored() with { Habits = [] };
                var second = first with { Flight = flight, Gift = null, Delay = first.Delay + delay, Begin = first.Begin + delay };
                if ((flight.Loops ? second : InFreePlace(second, group: null, taken)) is { } coming) wave.Enemies.Add(coming);
            }
        }
    }

    private static bool IsRankAndFile(Enemy enemy) =>
        enemy is { IsLeader: false, Flight.FallSpeed: 0f } && enemy.Toughness <= (enemy.Fire is null ? RankAndFile : RankAndFileWithGun);

    /// <summary>Where groups would rest in each other's faces, the later one gives way. Answers who rests where.</summary>
    private static List<Resting> KeepApart(Wave wave)
    {
        var taken = wave.Placed.SelectMany(x => x.Places.Select(place => new Resting(place, x.Delay, null, Resting.Large))).ToList();
        foreach (var i in Enumerable.Range(0, wave.Enemies.Count).Where(i => wave.Enemies[i].Flight.Rests).OrderBy(i => ArrivalOf(wave.Enemies[i])).ToList())
        {
            var enemy = wave.Enemies[i];
            wave.Enemies[i] = InFreePlace(enemy, (enemy.Id, enemy.Begin), taken) ?? enemy;
        }
        return taken;
    }

    /// <summary>The nearest row with room, or the same beside it; where there is none he waits until the others are fewer. None when the sky is full.</summary>
    /// <param name="group">Within which everybody stands as he was told to.</param>
    private static Enemy? InFreePlace(Enemy enemy, (string, float)? group, List<Resting> taken)
    {
        var goal = enemy.Flight.Path[^1];
        for (var wait = 0f; wait <= LongestWait; wait += Wait)
            foreach (var columns in (ReadOnlySpan<int>)[0, 1, -1, 2, -2])
                foreach (var rows in (ReadOnlySpan<int>)[0, 1, -1, 2, -2, 3, -3])
                {
                    var resting = new Resting(goal + new Vector2(columns * Beside, rows * RankHeight), ArrivalOf(enemy) + wait, group, Resting.SizeOf(enemy));
                    if (resting.Place != goal && !IsGoodPlace(resting.Place, rows) || taken.Exists(resting.Crowds)) continue;
                    taken.Add(resting);
                    return enemy with { Flight = enemy.Flight.To(resting.Place), Delay = enemy.Delay + wait, Begin = enemy.Begin + wait };
                }
        return null;
    }

    private static bool IsGoodPlace(Vector2 place, int rows) =>
        place.Y <= High && MathF.Abs(place.X) <= Side && (rows > 0 || place.Y >= Low) && !IsCorner(place);

    private static float ArrivalOf(Enemy enemy) => enemy.Delay + enemy.Flight.Seconds;

    private static bool IsCorner(Vector2 place) => MathF.Abs(place.X) > CornerX && place.Y > CornerY;

    /// <summary>An enemy that stays at a place from some moment on.</summary>
    private readonly record struct Resting(Vector2 Place, float Since, (string, float)? Group, float Size)
    {
        /// <summary>Width of an enemy without its wing tips. Those of the lowest toughness are drawn smaller.</summary>
        public const float Large = 0.95f;

        private const float Small = 0.6f, ToughnessOfSmall = 2f;

        /// <summary>Seconds after which most enemies of a group are shot.</summary>
        private const float Stay = 8.5f;

        /// <summary>Height compared with the width. Within one group enemies may overlap a little.</summary>
        private const float Height = 0.85f, InGroup = 0.86f;

        public static float SizeOf(Enemy enemy) => enemy.Toughness <= ToughnessOfSmall ? Small : Large;

        public bool Crowds(Resting other)
        {
            var offset = Vector2.Abs(Place - other.Place);
            var room = (Size + other.Size) / 2f * (Group is not null && Group == other.Group ? InGroup : 1f);
            return offset.X < room && offset.Y < room * Height && MathF.Abs(Since - other.Since) < Stay;
        }
    }

    private static void LeaveCorners(Wave wave)
    {
        Vector2 Seen(Vector2 place) => IsCorner(place) ? place with { Y = CornerY } : place;
        Change(wave, x => x.Flight.Rests ? x with { Flight = x.Flight.To(Seen(x.Flight.Path[^1])) } : x);
        for (var i = 0; i < wave.Placed.Count; i++)
            if (wave.Placed[i].Enemy?.Flight.FallSpeed is not > 0f) wave.Placed[i] = wave.Placed[i].At(Array.ConvertAll(wave.Placed[i].Places, Seen));
    }

    private static void Change(Wave wave, Func<Enemy, Enemy> change)
    {
        for (var i = 0; i < wave.Enemies.Count; i++) wave.Enemies[i] = change(wave.Enemies[i]);
    }
}
