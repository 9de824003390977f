using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Moves enemies apart, so that they do not cover each other after their arrival.</summary>
internal sealed class Spacing(Bestiary bestiary)
{
    /// <summary>Seconds by which an enemy is delayed each time that there is no free position nearby.</summary>
    private const float WaitStep = 1f;

    /// <summary>Maximum time in seconds by which an enemy is delayed until a position becomes free.</summary>
    private const float MaxWaitSeconds = 2f;

    /// <summary>Maximum distance in units by which an enemy is moved.</summary>
    private const float MaxOffset = 4f;

    /// <summary>Distance in units between two neighbouring <see cref="Offsets"/>.</summary>
    private const float Step = 0.4f;

    /// <summary>Enemies are not moved below this height, where they would trap the ship.</summary>
    private const float MinHeight = 0.6f;

    /// <summary>Size of the last opponent, as a multiple of its normal size. Must match LastOpponent.cs.</summary>
    public const float LastOpponentScale = 1.6f;

    /// <summary>Enemies that rest higher than this would be half hidden by the screen's edge.</summary>
    private const float MaxHeight = 5.2f;

    private const float Side = 3.1f;

    /// <summary>Coordinates beyond which the hearts and the pause button cover enemies.</summary>
    private const float CornerX = 2.05f, CornerY = 5f;

    /// <summary>Offsets by which an enemy can be moved, shortest first. The first one is zero.</summary>
    private static readonly Vector2[] Offsets =
    [
        .. from x in Enumerable.Range(-10, 21)
           from y in Enumerable.Range(-10, 21)
           let offset = new Vector2(x, y) * Step
           where offset.Length() <= MaxOffset
           orderby offset.Length()
           select offset,
    ];

    private readonly List<Resting> taken = [];

    /// <summary>
    /// Moves the enemies of a wave to free positions, and keeps groups of enemies together if possible. Others make space for the last opponent.
    /// </summary>
    public void Arrange(Wave wave)
    {
        LowerGroups(wave);
        LeaveCorners(wave);
        taken.AddRange(wave.Placed.SelectMany(x => x.Places.Select(place =>
            new Resting(place, x.Enemy is { } enemy ? ArrivalOf(enemy) : x.Delay, bestiary.SizeOf(x.Id), null))));
        var groups = GetGroups(wave)
            .OrderByDescending(group => group.Any(x => x.Item.LastOpponentHp is not null)).ThenBy(group => group.Min(x => ArrivalOf(x.Item)));
        foreach (var group in groups)
        {
            // If no offset suits the whole group, Find returns zero, and Place moves each enemy separately.
            var shared = Array.Find(Offsets, offset => group.All(x => IsFree(RestingAt(offset, x.Item, 0f, group.Key), offset)));
            foreach (var (i, enemy) in group)
                wave.Enemies[i] = Place(enemy with { Flight = enemy.Flight.To(enemy.Flight.Path[^1] + shared) }, group.Key) ?? enemy;
        }
    }

    /// <summary>Moves the enemy to a free position, and delays it if necessary. Returns null if the delay would be too long.</summary>
    /// <param name="group">Id and start time of the enemy's group, whose enemies may be closer together.</param>
    private Enemy? Place(Enemy enemy, (string, float) group)
    {
        for (var wait = 0f; wait <= MaxWaitSeconds; wait += WaitStep)
            foreach (var offset in Offsets)
            {
                var resting = RestingAt(offset, enemy, wait, group);
                if (!IsFree(resting, offset)) continue;
                taken.Add(resting);
                return enemy with { Flight = enemy.Flight.To(resting.Place), Delay = enemy.Delay + wait, Begin = enemy.Begin + wait };
            }
        return null;
    }

    private static float ArrivalOf(Enemy enemy) => enemy.Delay + enemy.Flight.Seconds;

    private static bool IsCorner(Vector2 place) => MathF.Abs(place.X) > CornerX && place.Y > CornerY;

    /// <summary>Returns the resting enemies with their indices. Lines of the same species with the same start count as one group.</summary>
    private static List<IGrouping<(string Id, float Begin), (int Index, Enemy Item)>> GetGroups(Wave wave) =>
        [.. wave.Enemies.Index().Where(x => x.Item.Flight.Rests).GroupBy(x => (x.Item.Id, x.Item.Begin))];

    /// <summary>Moves groups down whose highest enemy would rest above <see cref="MaxHeight"/>.</summary>
    private static void LowerGroups(Wave wave)
    {
        foreach (var group in GetGroups(wave))
        {
            var excess = group.Max(x => x.Item.Flight.Path[^1].Y) - MaxHeight;
            if (excess <= 0f) continue;
            foreach (var (i, enemy) in group)
                wave.Enemies[i] = enemy with { Flight = enemy.Flight.To(enemy.Flight.Path[^1] - new Vector2(0f, excess)) };
        }
    }

    private static void LeaveCorners(Wave wave)
    {
        Vector2 Seen(Vector2 place) => IsCorner(place) ? place with { Y = CornerY } : place;
        for (var i = 0; i < wave.Enemies.Count; i++)
            if (wave.Enemies[i] is { Flight: { Rests: true } flight } enemy)
                wave.Enemies[i] = enemy with { Flight = flight.To(Seen(flight.Path[^1])) };
        for (var i = 0; i < wave.Placed.Count; i++)
            if (wave.Placed[i].Enemy?.Flight.FallSpeed is not > 0f) wave.Placed[i] = wave.Placed[i].At(Array.ConvertAll(wave.Placed[i].Places, Seen));
    }

    private Resting RestingAt(Vector2 offset, Enemy enemy, float wait, (string, float) group) =>
        new(enemy.Flight.Path[^1] + offset, ArrivalOf(enemy) + wait, SizeOf(enemy), group);

    private Vector2 SizeOf(Enemy enemy) => bestiary.SizeOf(enemy.Id) * (enemy.LastOpponentHp is null ? 1f : LastOpponentScale);

    private bool IsFree(Resting resting, Vector2 offset) =>
        (offset == Vector2.Zero || IsGoodPlace(resting.Place, offset.Y > 0f)) && !taken.Exists(resting.Covers);

    private static bool IsGoodPlace(Vector2 place, bool isRaised) =>
        place.Y <= MaxHeight && MathF.Abs(place.X) <= Side && (isRaised || place.Y >= MinHeight) && !IsCorner(place);

    /// <summary>A position that is occupied by an enemy from a certain time on.</summary>
    private readonly record struct Resting(Vector2 Place, float Since, Vector2 Size, (string, float)? Group)
    {
        /// <summary>Seconds from an enemy's arrival until it has usually been shot down.</summary>
        private const float Stay = 8.5f;

        /// <summary>Minimum distance between two enemies, and between two of the same group, as a fraction of the images' size.</summary>
        // Below 1, because the images' corners are empty.
        private const float Needed = 0.85f, NeededInGroup = 0.78f;

        public bool Covers(Resting other)
        {
            var distance = Vector2.Abs(Place - other.Place);
            var room = (Size + other.Size) / 2f * (Group is not null && Group == other.Group ? NeededInGroup : Needed);
            return distance.X < room.X && distance.Y < room.Y && MathF.Abs(Since - other.Since) < Stay;
        }
    }
}
