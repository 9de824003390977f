using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Makes levels harder than their files specify: enemies appear sooner, and some of them attack sooner.</summary>
public sealed class Growth(Bestiary bestiary)
{
    private const float MinBulletSpeed = 2.2f;

    /// <summary>Maximum toughness of enemies whose shots are changed. Tougher ones live long enough to fire as written.</summary>
    private const float MaxToughness = 6f;

    /// <summary>Minimum number of seconds from an enemy's start to its first shot. Most are shot down soon after.</summary>
    private const float MinSecondsToShot = 1.5f;

    /// <summary>Minimum number of seconds between two shots of an enemy at a fixed position.</summary>
    private const float MinPauseOfPlaced = 1f;

    /// <summary>Seconds from the arrival of a warping or popping enemy to its first shot, so that the player sees the warning.</summary>
    private const float ShotAfterAppearance = 0.9f;

    /// <summary>If a group's first leap, dart or dive comes later than this many seconds after an arrival, one enemy attacks sooner.</summary>
    private const float LateAttack = 1.7f;

    /// <summary>Seconds from the arrival of this one enemy to its first attack.</summary>
    private const float EarlyAttack = 1.2f;

    /// <summary>Seconds until an enemy repeats a dive that was added by <see cref="AddDives"/>.</summary>
    /// <remarks>Levels should not contain this value, so that AttackStats.cs in tests/Pilot can tell these dives from others.</remarks>
    private const float DiveAgain = 5.5f;

    /// <summary>Last level of the first chapter, where new players face few bullets and attacks.</summary>
    public const int LastLevelForBeginners = 12;

    /// <summary>Seconds after which a waiting enemy of the first chapter jumps at the ship.</summary>
    private const float RestSeconds = 14f;

    /// <summary>Minimum distance in units between two enemies that follow each other on a loop.</summary>
    private const float LoopDistance = 0.6f;

    private static readonly Vector2 HalfScreen = new(3.6f, 6.4f);

    public void AddTo(Level level)
    {
        foreach (var (i, wave) in level.Waves.Index())
        {
            // The last wave belongs to a boss, a mini boss or the last opponent.
            if (i < level.Waves.Count - 1) StartSooner(wave, bestiary.HurryAt(level.Number) * level.Hurry, bestiary.LongestGapAt(level.Number));
            Change(wave, StartAtEdge);
            SpreadStreams(wave);
            new Spacing(bestiary).Arrange(wave);
            ChangeShots(wave, level.PausesIn(i), bestiary.ShotSpeedAt(level.Number));
            if (level.Number <= LastLevelForBeginners) Change(wave, JumpAfterRest);
            else
            {
                ChooseShooters(wave);
                AdvanceAttacks(wave);
                AddDives(wave);
            }
        }
    }

    /// <summary>Applies the level's own factors, and nothing that grows from level to level.</summary>
    public static void ApplyFactors(Level level)
    {
        foreach (var (i, wave) in level.Waves.Index())
        {
            MoveGroups(wave, begin => begin / level.Hurry);
            ChangeShots(wave, level.PausesIn(i), speed: 1f);
        }
    }

    /// <summary>Starts all groups sooner. The time between the enemies of a group stays the same.</summary>
    /// <param name="longestGap">Maximum number of seconds without a new enemy.</param>
    private static void StartSooner(Wave wave, float hurry, float longestGap)
    {
        MoveGroups(wave, begin => begin / hurry);
        // Start the first enemies that fly in at once. Others become visible only after a while, so the screen would stay empty.
        var first = wave.Enemies.Where(FliesIn).Select(x => x.Begin).DefaultIfEmpty().Min();
        Change(wave, x => FliesIn(x) && x.Begin == first ? x with { Begin = 0f, Delay = x.Delay - first } : x);
        ShortenGaps(wave, longestGap);
    }

    /// <summary>Starts groups sooner that would leave a gap of more than the given seconds after the last enemy before them.</summary>
    private static void ShortenGaps(Wave wave, float longestGap)
    {
        var begins = wave.Enemies.Select(x => x.Begin).Concat(wave.Placed.Select(x => x.Delay)).Distinct().Order().ToList();
        for (var i = 0; i < begins.Count; i++)
        {
            var begin = begins[i];
            var before = wave.Enemies.Where(x => x.Begin < begin).Select(x => x.Delay)
                .Concat(wave.Placed.Select(x => x.Delay).Where(delay => delay < begin)).Append(0f).Max();
            var excess = begin - before - longestGap;
            if (excess <= 0f) continue;
            MoveGroups(wave, x => x >= begin ? x - excess : x);
            for (var later = i; later < begins.Count; later++) begins[later] -= excess;
        }
    }

    /// <summary>Lets enemies on the same loop start later if they would cover each other.</summary>
    private static void SpreadStreams(Wave wave)
    {
        // Rounded, because the same place can differ slightly between two enemies of a row.
        static Vector2 StartOf(Enemy enemy) => Vector2.Round(enemy.Flight.Path[0] * 10f);
        foreach (var stream in wave.Enemies.Index().Where(x => x.Item.Flight.Loops).GroupBy(x => (x.Item.Id, x.Item.Begin, StartOf(x.Item))))
        {
            var flight = stream.First().Item.Flight;
            var length = flight.Path.Zip(flight.Path.Skip(1), Vector2.Distance).Sum();
            // If the loop is too short for all of them, fill it evenly.
            var (step, earliest) = (flight.Seconds * MathF.Min(LoopDistance / length, 1f / stream.Count()), 0f);
            foreach (var (i, enemy) in stream.OrderBy(x => x.Item.Delay))
            {
                wave.Enemies[i] = enemy with { Delay = MathF.Max(enemy.Delay, earliest) };
                earliest = wave.Enemies[i].Delay + step;
            }
        }
    }

    private static bool FliesIn(Enemy enemy) => enemy.Flight is { FallSpeed: 0f, Appearance: Appearance.Flies };

    /// <summary>Moves the path's points that are off screen close to the edge, so that the enemy is in sight sooner.</summary>
    private Enemy StartAtEdge(Enemy enemy)
    {
        if (!FliesIn(enemy)) return enemy;
        var size = bestiary.SizeOf(enemy.Id);
        var edge = HalfScreen + new Vector2(MathF.Max(size.X, size.Y) / 2f);
        return enemy with { Flight = enemy.Flight with { Path = Array.ConvertAll(enemy.Flight.Path, x => Vector2.Clamp(x, -edge, edge)) } };
    }

    /// <summary>Changes the start of all groups and placed enemies.</summary>
    private static void MoveGroups(Wave wave, Func<float, float> move)
    {
        Change(wave, x => x with { Begin = move(x.Begin), Delay = x.Delay - x.Begin + move(x.Begin) });
        for (var i = 0; i < wave.Placed.Count; i++) wave.Placed[i] = wave.Placed[i].After(move(wave.Placed[i].Delay));
    }

    /// <param name="pauses">Factor for the time between two shots. It does not apply to the last opponent.</param>
    /// <param name="speed">Factor for the speed of bullets.</param>
    private static void ChangeShots(Wave wave, float pauses, float speed)
    {
        wave.ChangeEach(x => x.Fire is not { } fire ? x
            : x with
            {
                Fire = new Fire(
                    fire.Every * (x.LastOpponentHp is null ? pauses : 1f), MathF.Max(fire.Speed * speed, MathF.Min(fire.Speed, MinBulletSpeed))),
            });
        // Placed enemies all keep their fire rate, while ChooseShooters lets only a few of the others fire.
        for (var i = 0; i < wave.Placed.Count; i++)
            if (wave.Placed[i].Enemy is { Fire: { } fire } enemy)
                wave.Placed[i] = wave.Placed[i] with { Enemy = enemy with { Fire = fire with { Every = MathF.Max(fire.Every, MinPauseOfPlaced) } } };
    }

    /// <summary>
    /// Lets a few enemies fire soon instead of all of them late, when most would already be shot down. If none were shot down, the number of shots
    /// would stay about the same. At least one enemy of each group fires.
    /// </summary>
    private static void ChooseShooters(Wave wave)
    {
        // Starts at one half, so that the number of shooters is rounded to the nearest integer.
        var due = 0.5f;
        foreach (var group in GetGroups(wave, x => x is { Fire: not null, Flight.FallSpeed: 0f, Toughness: <= MaxToughness, LastOpponentHp: null }))
        {
            var first = GetFirst(wave, group);
            foreach (var i in group)
            {
                var enemy = wave.Enemies[i];
                var every = GetShortestPause(enemy.Flight);
                due += every / enemy.Fire!.Every;
                var fires = i == first || due >= 1f;
                if (fires) due = MathF.Max(due - 1f, 0f);
                wave.Enemies[i] = enemy with { Fire = fires ? enemy.Fire with { Every = every } : null };
            }
        }
    }

    /// <summary>
    /// If a group's first attack would come late, lets one of its attackers attack early, because most others are shot down before they attack.
    /// </summary>
    private static void AdvanceAttacks(Wave wave)
    {
        foreach (var group in GetGroups(wave, x => x.Flight.Rests && x.Flight.Habits.Any(IsAttack)))
            if (group.SelectMany(i => wave.Enemies[i].Flight.Habits).Where(IsAttack).Min(x => x.First) > LateAttack)
                ChangeHabits(wave, GetFirst(wave, group), habits => habits.Select(x => IsAttack(x) ? x with { First = EarlyAttack } : x));
    }

    /// <summary>If nobody in a resting group would attack or fire, lets one of its enemies dive.</summary>
    private static void AddDives(Wave wave)
    {
        foreach (var group in GetGroups(wave, x => x.Flight.Rests))
            if (group.TrueForAll(i => wave.Enemies[i] is { Fire: null } enemy && enemy.Flight.Habits.All(x => x.Kind == HabitKind.Swap)))
                ChangeHabits(wave, GetFirst(wave, group), habits => habits.Append(new Habit(HabitKind.Dive, EarlyAttack, DiveAgain)));
    }

    private static bool IsAttack(Habit habit) => habit.Kind is HabitKind.Jump or HabitKind.Dart or HabitKind.Dive;

    /// <summary>Returns the shortest time to the first shot, and between two shots, with which the enemy is in sight when it fires.</summary>
    private static float GetShortestPause(Flight flight) => MathF.Max(MinSecondsToShot, flight switch
    {
        // Many loops begin and end off screen. With this fraction of a lap, the first twelve shots are in sight.
        { Loops: true } => flight.Seconds * 4f / 13f,
        { Appearance: not Appearance.Flies } => flight.Seconds + ShotAfterAppearance,
        // By then, enemies that fly in slowly have left the edge of the screen.
        _ => flight.Seconds * 0.6f,
    });

    /// <summary>Makes resting enemies jump at the ship. Otherwise, an enemy that the player ignores would keep the wave from ending.</summary>
    private static Enemy JumpAfterRest(Enemy enemy) => enemy is { Flight: { Rests: true, Habits.Count: 0 } flight }
        ? enemy with { Flight = flight with { Habits = [new Habit(HabitKind.Jump, RestSeconds, RestSeconds)] } }
        : enemy;

    /// <summary>Returns the indices of all matching enemies. Lines of the same species with the same start count as one group.</summary>
    private static List<List<int>> GetGroups(Wave wave, Predicate<Enemy> matches) =>
        [.. wave.Enemies.Index().Where(x => matches(x.Item)).GroupBy(x => (x.Item.Id, x.Item.Begin), x => x.Index).Select(x => x.ToList())];

    /// <summary>Returns the index of the group's leader. Without one, returns that of its first enemy.</summary>
    private static int GetFirst(Wave wave, List<int> group) => group.MaxBy(i => wave.Enemies[i].IsLeader);

    private static void ChangeHabits(Wave wave, int i, Func<IReadOnlyList<Habit>, IEnumerable<Habit>> change)
    {
        var (enemy, flight) = (wave.Enemies[i], wave.Enemies[i].Flight);
        wave.Enemies[i] = enemy with { Flight = flight with { Habits = [.. change(flight.Habits)] } };
    }

    private static void Change(Wave wave, Func<Enemy, Enemy> change)
    {
        for (var i = 0; i < wave.Enemies.Count; i++) wave.Enemies[i] = change(wave.Enemies[i]);
    }
}
