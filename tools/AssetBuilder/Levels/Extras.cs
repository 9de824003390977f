using System.Numerics;
using GameDataTable;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Adds the enemies and gun-level pickups that level files do not list.</summary>
public sealed class Extras(Bestiary bestiary)
{
    private const float GuestDelay = 2f;

    /// <summary>Enemies with an early gun-level pickup are weakened to this toughness.</summary>
    private const float MaxEarlyToughness = 0.25f;

    /// <summary>Number of additional gun-level pickups in the first wave, because players miss some.</summary>
    private const int Spare = 2;

    /// <summary>Positions for "guests", the extra enemies on Medium and Hard.</summary>
    private static readonly Vector2[] GuestPlaces =
    [
        new(-2.7f, 5.1f), new(2.7f, 4.4f), new(-1.4f, 5.5f), new(1.4f, 5.5f), new(0f, 5.7f),
        new(3f, 5.7f), new(-3f, 3.7f), new(3f, 3f), new(-3f, 2.4f), new(0f, 2f),
    ];

    /// <summary>Minimum distance in units between a free position and the nearest enemy.</summary>
    private const float FreeDistance = 0.9f;

    /// <summary>Highest position of the last opponent's upper edge, in units above the middle of the screen. Its crown and name are above.</summary>
    private const float MaxLastOpponentEdge = 4.3f;

    /// <summary>How the last opponent fires if the level file does not define it.</summary>
    private static readonly Fire LastOpponentFire = new(2f, 4f);

    /// <summary>How the last opponents of the first chapter fire.</summary>
    private static readonly Fire FireForBeginners = new(4.5f, 3f);

    /// <summary>Maximum number of seconds between two shots of the last opponent.</summary>
    private const float MaxPause = 2.3f;

    private readonly Growth growth = new(bestiary);

    public void AddTo(Level level)
    {
        ChooseLastOpponent(level);
        AddGuests(level);
        growth.AddTo(level);
        if (level.Number > EnemyGift.LastLevelWithShips) level.Waves.ForEach(wave => wave.ChangeEach(ReplaceShip));
        var needsMore = level.Number <= Growth.LastLevelForBeginners || level.Waves.Exists(x => x.HasBossOrMini);
        var gunLevels = needsMore ? bestiary.GunLevels!.Value.Larger : bestiary.GunLevels!.Value.Usual;
        foreach (var (i, wave) in level.Waves.Index())
        {
            if (wave.HasBossOrMini) continue;
            if (i == 0) AddEarlyGunLevels(wave, gunLevels);
            else AddGunLevels(wave, gunLevels);
        }
    }

    private static Enemy ReplaceShip(Enemy enemy) =>
        enemy.Gift is { Percent: > 0f and < EnemyGift.HighPercent } gift ? enemy with { Gift = gift with { Only = EnemyGift.SuperPower } } : enemy;

    /// <summary>
    /// Turns the leader that appears last into the level's last opponent, with its own hit points and space for its name above it.
    /// Levels that end with a boss or mini boss have none.
    /// </summary>
    private void ChooseLastOpponent(Level level)
    {
        if (level.Waves.LastOrDefault() is not { HasBossOrMini: false } wave) return;
        if (wave.Enemies.Where(x => x is { IsLeader: true, Flight.FallSpeed: 0f }).MaxBy(x => x.Delay) is not { } enemy) return;
        bestiary.RequireInTable(Bestiary.GetIdOfLastOpponent(enemy.Id));
        var (place, highest) = (enemy.Flight.Path[^1], MaxLastOpponentEdge - bestiary.SizeOf(enemy.Id).Y * Spacing.LastOpponentScale / 2f);
        wave.Enemies[wave.Enemies.IndexOf(enemy)] = enemy with
        {
            LastOpponentHp = bestiary.LastOpponentAt(level.Number),
            Flight = enemy.Flight.Rests ? enemy.Flight.To(place with { Y = MathF.Min(place.Y, highest) }) : enemy.Flight,
            Fire = level.Number <= Growth.LastLevelForBeginners ? FireForBeginners
                : enemy.Fire is { } fire ? fire with { Every = MathF.Min(fire.Every, MaxPause) } : LastOpponentFire,
        };
    }

    /// <summary>Adds one extra enemy to each wave on Medium, and two on Hard.</summary>
    private void AddGuests(Level level)
    {
        if (level.Guests.Count == 0) return;
        foreach (var (i, wave) in level.Waves.Index())
        {
            // Skip waves with a boss or the last opponent, and waves whose level file already adds enemies on some difficulty.
            if (wave.HasBossOrMini || wave.Enemies.Exists(x => x.LastOpponentHp is not null)) continue;
            if (wave.Placed.Exists(x => x.Difficult is not null)) continue;
            AddGuest(wave, "medium", i);
            AddGuest(wave, "hard", i);
            AddGuest(wave, "hard", i + 1);
        }

        void AddGuest(Wave wave, string difficult, int turn)
        {
            var species = bestiary.Require(level.Guests[turn % level.Guests.Count]);
            wave.Placed.Add(Placed.Of(species, difficult, GuestDelay + turn % 2, species.DefaultFire, null, FindFreePosition(wave, difficult, turn)));
        }
    }

    /// <summary>Returns the first free position for an extra enemy, or the least crowded one.</summary>
    private static Vector2 FindFreePosition(Wave wave, string difficult, int turn)
    {
        var taken = wave.Enemies.Where(x => x.Flight.Rests).Select(x => x.Flight.Path[^1])
            .Concat(wave.Placed.Where(x => x.Difficult is null || x.Difficult == difficult).SelectMany(x => x.Places)).ToList();
        float RoomAt(Vector2 place) => taken.Select(x => Vector2.Distance(x, place)).Append(FreeDistance).Min();
        return Enumerable.Range(turn, GuestPlaces.Length).Select(i => GuestPlaces[i % GuestPlaces.Length]).MaxBy(RoomAt);
    }

    private static int CountGunLevels(Wave wave) => wave.Enemies.Count(x => x.Gift?.Bonus == EnemyGift.BulletLevelUp);

    /// <summary>Adds pickups that raise the gun level as early as possible, because the ship starts with a weak gun.</summary>
    private static void AddEarlyGunLevels(Wave wave, int gunLevels)
    {
        var missing = gunLevels + Spare - CountGunLevels(wave);
        var empty = wave.Enemies.Index().Where(x => x.Item.Gift is null);
        foreach (var (i, enemy) in empty.OrderBy(x => SecondsUntilGift(x.Item)).Take(missing).ToList())
            wave.Enemies[i] = enemy with { Gift = new Gift(0f, EnemyGift.BulletLevelUp), Toughness = MathF.Min(enemy.Toughness, MaxEarlyToughness) };
    }

    /// <summary>Estimates when the ship would catch a pickup from this enemy, in seconds after the wave's start.</summary>
    private static float SecondsUntilGift(Enemy enemy)
    {
        const float ShipSpeed = 2f, GiftSpeed = 3f, FallEnd = 4f;
        var flight = enemy.Flight;
        var (place, seconds) = flight switch
        {
            { FallSpeed: > 0f } => (flight.Path[0] with { Y = FallEnd }, (Flight.FallStart - FallEnd) / flight.FallSpeed),
            { Loops: true } => Arrival(Math.Max(0, Array.FindIndex(flight.Path, WaveRules.IsInSight))),
            _ => Arrival(flight.Path.Length - 1),
        };
        return enemy.Delay + seconds + MathF.Abs(place.X) / ShipSpeed + place.Y / GiftSpeed;

        (Vector2 Place, float Seconds) Arrival(int point) => (flight.Path[point], flight.Seconds * point / MathF.Max(1f, flight.Path.Length - 1f));
    }

    /// <summary>Adds gun-level pickups until the wave has the given number: first to leaders that carry none, then evenly distributed.</summary>
    private static void AddGunLevels(Wave wave, int gunLevels)
    {
        var missing = gunLevels - CountGunLevels(wave);
        // A leader's crown promises a pickup.
        foreach (var (i, _) in wave.Enemies.Index().Where(x => x.Item is { IsLeader: true, Gift: null }).Take(missing).ToList())
        {
            AddGunLevel(i);
            missing--;
        }
        var empty = Enumerable.Range(0, wave.Enemies.Count).Where(i => wave.Enemies[i].Gift is null).ToList();
        for (var i = 1; i <= Math.Min(missing, empty.Count); i++) AddGunLevel(empty[i * empty.Count / (Math.Min(missing, empty.Count) + 1)]);

        void AddGunLevel(int index) => wave.Enemies[index] = wave.Enemies[index] with { Gift = new Gift(0f, EnemyGift.BulletLevelUp) };
    }
}
