using System.Numerics;
using GameDataTable;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>What a level gets without a word in its waves: guests on the harder difficulties, and gun levels.</summary>
public sealed class Extras(Bestiary bestiary)
{
    private const float GuestDelay = 2f;

    /// <summary>
    /// Later a player has one good ship and many poor ones, and a strange ship would be a trap: super powers take their place. Bosses follow the
    /// same rule, in BossBody.cs.
    /// </summary>
    private const int LastLevelWithShips = 24;

    /// <summary>The most that an enemy with one of the battle's first gun levels can have.</summary>
    private const float EarlyToughness = 1f;

    /// <summary>Number of additional early gun levels, because a ship misses some.</summary>
    private const int Spare = 1;

    /// <summary>From this chance on a gift is never a ship.</summary>
    private const float Generous = 50f;

    /// <summary>Where guests wait, in turn, or further on where nobody else is.</summary>
    private static readonly Vector2[] GuestPlaces =
    [
        new(-2.7f, 5.1f), new(2.7f, 4.4f), new(-1.4f, 5.5f), new(1.4f, 5.5f), new(0f, 5.7f),
        new(3f, 5.7f), new(-3f, 3.7f), new(3f, 3f), new(-3f, 2.4f), new(0f, 2f),
    ];

    /// <summary>Whoever has so much room to the next one does not touch him.</summary>
    private const float Room = 0.9f;

    private readonly Growth growth = new(bestiary);

    public void AddTo(Level level)
    {
        InviteGuests(level);
        growth.AddTo(level);
        if (level.Number > LastLevelWithShips) level.Waves.ForEach(wave => wave.ChangeEach(WithoutShip));
        var gunLevels = level.Waves.Exists(x => x.HasBossOrMini) ? bestiary.GunLevels!.Value.BeforeBoss : bestiary.GunLevels!.Value.AWave;
        foreach (var (i, wave) in level.Waves.Index())
        {
            if (wave.HasBossOrMini) continue;
            if (i == 0) ArmEarly(wave, gunLevels);
            else Arm(wave, gunLevels);
        }
    }

    private static Enemy WithoutShip(Enemy enemy) =>
        enemy.Gift is { Percent: > 0f and < Generous } gift ? enemy with { Gift = gift with { Only = EnemyGift.SuperPower } } : enemy;

    /// <summary>One joins each wave on Medium and two on Hard, from another side each time, unless the wave says itself who comes then.</summary>
    private void InviteGuests(Level level)
    {
        if (level.Guests.Count == 0) return;
        foreach (var (i, wave) in level.Waves.Index())
        {
            if (wave.HasBossOrMini || wave.Placed.Exists(x => x.Difficult is not null)) continue;
            Invite(wave, "medium", i);
            Invite(wave, "hard", i);
            Invite(wave, "hard", i + 1);
        }

        void Invite(Wave wave, string difficult, int turn)
        {
            var species = bestiary.Need(level.Guests[turn % level.Guests.Count]);
            wave.Placed.Add(Placed.Of(species, difficult, GuestDelay + turn % 2, species.Usual, null, FreePlace(wave, difficult, turn)));
        }
    }

    /// <summary>Those who fly on and on need no room.</summary>
    private static Vector2 FreePlace(Wave wave, string difficult, int turn)
    {
        var taken = wave.Enemies.Where(x => x.Flight.Rests).Select(x => x.Flight.Path[^1])
            .Concat(wave.Placed.Where(x => x.Difficult is null || x.Difficult == difficult).SelectMany(x => x.Places)).ToList();
        float RoomAt(Vector2 place) => taken.Select(x => Vector2.Distance(x, place)).Append(Room).Min();
        return Enumerable.Range(turn, GuestPlaces.Length).Select(i => GuestPlaces[i % GuestPlaces.Length]).MaxBy(RoomAt);
    }

    /// <summary>
    /// Has the enemies whose gifts the ship can catch soonest bring gun levels, because a battle begins with a single one. A few hits destroy them.
    /// Gifts that the level file names come on top.
    /// </summary>
    private static void ArmEarly(Wave wave, int gunLevels)
    {
        var empty = wave.Enemies.Index().Where(x => x.Item.Gift is null);
        foreach (var (i, enemy) in empty.OrderBy(x => SecondsUntilGift(x.Item)).Take(gunLevels + Spare).ToList())
            wave.Enemies[i] = enemy with { Gift = new Gift(0f, EnemyGift.BulletLevelUp), Toughness = MathF.Min(enemy.Toughness, EarlyToughness) };
    }

    /// <summary>
    /// Estimates when the ship catches what an enemy drops: the enemy arrives, the ship flies below it from the middle, and the gift falls.
    /// </summary>
    private static float SecondsUntilGift(Enemy enemy)
    {
        const float ShipSpeed = 2f, GiftSpeed = 3f, FallStart = 8.4f, FallEnd = 4f;
        var flight = enemy.Flight;
        var (place, seconds) = flight switch
        {
            { FallSpeed: > 0f } => (flight.Path[0] with { Y = FallEnd }, (FallStart - FallEnd) / flight.FallSpeed),
            { Loops: true } => Arrival(Math.Max(0, Array.FindIndex(flight.Path, WaveRules.IsInSight))),
            _ => Arrival(flight.Path.Length - 1),
        };
        return enemy.Delay + seconds + MathF.Abs(place.X) / ShipSpeed + place.Y / GiftSpeed;

        (Vector2 Place, float Seconds) Arrival(int point) => (flight.Path[point], flight.Seconds * point / MathF.Max(1f, flight.Path.Length - 1f));
    }

    /// <summary>Some of those who carry nothing give a gun level, evenly spread, until there are enough.</summary>
    private static void Arm(Wave wave, int gunLevels)
    {
        var missing = gunLevels - wave.Enemies.Count(x => x.Gift?.Bonus == EnemyGift.BulletLevelUp);
        var empty = Enumerable.Range(0, wave.Enemies.Count).Where(i => wave.Enemies[i].Gift is null).ToList();
        for (var i = 1; i <= Math.Min(missing, empty.Count); i++)
        {
            var place = empty[i * empty.Count / (Math.Min(missing, empty.Count) + 1)];
            wave.Enemies[place] = wave.Enemies[place] with { Gift = new Gift(0f, EnemyGift.BulletLevelUp) };
        }
    }
}
