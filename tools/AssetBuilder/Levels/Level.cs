using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>A level as described in its file, or a named battle outside the campaign.</summary>
/// <param name="Number">For a named battle, the number of an equally hard campaign level.</param>
/// <param name="Place">File and line where the level starts, for error messages.</param>
public sealed record Level(int Number, string Place)
{
    /// <summary>Name of a battle outside the campaign. Null for a campaign level.</summary>
    public string? Name { get; init; }

    public List<Wave> Waves { get; } = [];

    /// <summary>Enemies that join each wave on the harder difficulties, unless the wave defines its own.</summary>
    public List<string> Guests { get; } = [];

    /// <summary>Factors for the enemies' hit points in the first and last wave, interpolated in between.</summary>
    public (float First, float Last) Tough { get; set; } = (1f, 1f);

    /// <summary>Factors for the time between two shots, one for each wave. The last one is for all further waves.</summary>
    /// <remarks>With 0.5, the enemies of a wave fire twice as many shots.</remarks>
    public List<float> Pauses { get; set; } = [1f];

    /// <summary>Divisor for the pauses between the groups of a wave, in addition to <see cref="Bestiary.HurryAt"/>.</summary>
    /// <remarks>The last wave ignores it.</remarks>
    public float Hurry { get; set; } = 1f;

    public float ToughIn(int wave) => float.Lerp(Tough.First, Tough.Last, wave / MathF.Max(1f, Waves.Count - 1f));

    public float PausesIn(int wave) => Pauses[Math.Min(wave, Pauses.Count - 1)];

    public string FileOfWave(int wave) => $"{Name?.ToLowerInvariant() ?? $"campaign_{Number}"}_{wave}";
}

/// <param name="Place">File and line where the wave starts, for error messages.</param>
public sealed record Wave(string Name, string Place)
{
    public List<Enemy> Enemies { get; } = [];
    public List<Placed> Placed { get; } = [];
    public Sway? Sway { get; set; }

    /// <summary>True if the wave contains a boss. Mini bosses do not count.</summary>
    public bool HasBoss => Placed.Exists(x => Bestiary.IsBoss(x.Id));

    public bool HasBossOrMini => Placed.Exists(x => Bestiary.IsBossOrMini(x.Id));

    /// <summary>Changes all enemies, including those at fixed positions, but not bosses.</summary>
    public void ChangeEach(Func<Enemy, Enemy> change)
    {
        for (var i = 0; i < Enemies.Count; i++) Enemies[i] = change(Enemies[i]);
        for (var i = 0; i < Placed.Count; i++)
            if (Placed[i].Enemy is { } enemy) Placed[i] = Placed[i] with { Enemy = change(enemy) };
    }

    /// <summary>Returns a copy of the wave with other enemies.</summary>
    /// <param name="placed">Enemies and bosses at fixed positions.</param>
    public Wave With(IEnumerable<Enemy> enemies, IEnumerable<Placed> placed)
    {
        var wave = new Wave(Name, Place) { Sway = Sway };
        wave.Add(enemies, placed);
        return wave;
    }

    public void Add(IEnumerable<Enemy> enemies, IEnumerable<Placed> placed)
    {
        Enemies.AddRange(enemies);
        Placed.AddRange(placed);
    }
}

/// <summary>Moves the whole wave back and forth along an axis.</summary>
/// <param name="Reach">Distance in units to each side.</param>
/// <param name="Seconds">Seconds from one side to the other.</param>
public sealed record Sway(char Axis, float Reach, float Seconds);

/// <summary>Seconds between two shots, and the speed of the bullets.</summary>
public sealed record Fire(float Every, float Speed);

/// <summary>A pickup that an enemy drops. It is either random or guaranteed.</summary>
/// <param name="Percent">Probability of a random pickup, in percent.</param>
/// <param name="Bonus">The guaranteed <see cref="GameDataTable.EnemyGift"/>; 0 for a random pickup.</param>
/// <param name="Only">The only <see cref="GameDataTable.EnemyGift"/> that a random pickup can be; 0 for any.</param>
public sealed record Gift(float Percent, int Bonus, int Only = 0);

/// <summary>One enemy of a wave, with its stats and its movement.</summary>
public sealed record Enemy(string Id)
{
    public required float Toughness { get; init; }
    public bool IsLeader { get; init; }

    /// <summary>Hit points of the leader that ends a level. Null for all others, whose toughness determines them.</summary>
    public float? LastOpponentHp { get; init; }

    /// <summary>Seconds after the start of the wave at which the enemy appears.</summary>
    public float Delay { get; init; }

    /// <summary>Seconds after the start of the wave at which this enemy's group starts.</summary>
    public float Begin { get; init; }

    public required Flight Flight { get; init; }
    public Fire? Fire { get; init; }
    public Gift? Gift { get; init; }
}

/// <summary>An enemy or boss that flies to a fixed position, or patrols between several.</summary>
/// <param name="Difficult">The only difficulty on which the enemy appears. Null for all.</param>
/// <param name="Places">The fixed position, or those between which the enemy patrols.</param>
/// <param name="Enemy">The enemy's stats and movement. Null for bosses and mini bosses: their code defines both.</param>
public sealed record Placed(string Id, string? Difficult, float Delay, Vector2[] Places, Enemy? Enemy)
{
    /// <summary>Y coordinate, above the screen, from which enemies fly to their fixed positions.</summary>
    private const float WaitingHeight = 9f;

    private const float ArrivalSeconds = 1.8f, FallSpeed = 2f;

    public static Placed Of(Species species, string? difficult, float delay, Fire? fire, Gift? gift, params Vector2[] places)
    {
        var enemy = new Enemy(species.Id)
        {
            Toughness = species.Toughness,
            Delay = delay,
            Flight = new Flight
            {
                Path = PathTo(places), Seconds = ArrivalSeconds, FallSpeed = species.Kind == Kind.Falls ? FallSpeed : 0f, Habits = species.Habits,
            },
            Fire = fire,
            Gift = gift,
        };
        return new Placed(species.Id, difficult, delay, places, enemy);
    }

    public Placed At(Vector2[] places) =>
        this with { Places = places, Enemy = Enemy is null ? null : Enemy with { Flight = Enemy.Flight with { Path = PathTo(places) } } };

    public Placed After(float delay) => this with { Delay = delay, Enemy = Enemy is null ? null : Enemy with { Delay = delay } };

    private static Vector2[] PathTo(Vector2[] places) => [places[0] with { Y = WaitingHeight }, places[0]];
}

/// <summary>How an enemy arrives, and what it does after its arrival.</summary>
public sealed record Flight
{
    /// <summary>Height in units above the middle of the screen at which falling enemies start.</summary>
    public const float FallStart = 8.4f;

    /// <summary>Points of the path. A falling enemy only has a starting point.</summary>
    public required Vector2[] Path { get; init; }

    public float Seconds { get; init; }
    public bool Curved { get; init; }
    public bool Loops { get; init; }
    public Appearance Appearance { get; init; }

    /// <summary>Units per second. 0 for enemies that do not fall.</summary>
    public float FallSpeed { get; init; }

    public IReadOnlyList<Habit> Habits { get; init; } = [];

    /// <summary>True if the path ends at a fixed position.</summary>
    public bool Rests => !Loops && FallSpeed == 0f;

    /// <summary>Returns the same path with another destination.</summary>
    public Flight To(Vector2 place) => this with { Path = [.. Path[..^1], place] };

    /// <summary>Returns a moved copy. Coordinates above or beside the screen are not changed.</summary>
    public Flight Moved(Vector2 by) =>
        this with { Path = [.. Path.Select(x => new Vector2(MathF.Abs(x.X) > 3.8f ? x.X : x.X + by.X, x.Y > 6.9f ? x.Y : x.Y + by.Y))] };

    public Flight Mirrored() => this with { Path = [.. Path.Select(x => x with { X = -x.X })] };

    public Flight Faster(float pace) => this with { Seconds = Seconds / pace, FallSpeed = FallSpeed * pace };
}

public enum Appearance { Flies, Warps, Pops }

public enum HabitKind { Jump, Swap, Dive, Dart, Run, Chase, Sore }

/// <summary>An action of an enemy after its arrival.</summary>
/// <param name="First">Seconds until the action starts. For Run and Chase, its duration in seconds.</param>
/// <param name="Again">Seconds until the action is repeated. Only used for Dive and Dart.</param>
public sealed record Habit(HabitKind Kind, float First, float Again);
