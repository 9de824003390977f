using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>A level as its file describes it, or a battle with a name, which belongs to no campaign.</summary>
/// <param name="Number">Of a named battle the level that is as hard.</param>
/// <param name="Place">The file and line where it begins, for who must mend it.</param>
public sealed record Level(int Number, string Place)
{
    /// <summary>Only of a battle outside the campaign.</summary>
    public string? Name { get; init; }

    public List<Wave> Waves { get; } = [];

    /// <summary>Who joins each wave on the harder difficulties, unless the wave says so itself.</summary>
    public List<string> Guests { get; } = [];

    /// <summary>Everybody has so many times his hit points, in the first wave and in the last; in between on a straight line.</summary>
    public (float First, float Last) Tough { get; set; } = (1f, 1f);

    /// <summary>What that means on the two higher difficulties, beside what all levels there have.</summary>
    public (float Medium, float Hard) Harder { get; set; } = (1f, 1f);

    public float ToughIn(int wave) => float.Lerp(Tough.First, Tough.Last, wave / MathF.Max(1f, Waves.Count - 1f));

    public string FileOfWave(int wave) => $"{Name?.ToLowerInvariant() ?? $"campaign_{Number}"}_{wave}";
}

/// <param name="Place">The file and line where it begins.</param>
public sealed record Wave(string Name, string Place)
{
    public List<Enemy> Enemies { get; } = [];
    public List<Placed> Placed { get; } = [];
    public Sway? Sway { get; set; }

    /// <summary>Mini bosses may come in any wave, a boss only in the last one of his level.</summary>
    public bool HasBoss => Placed.Exists(x => Bestiary.IsBoss(x.Id));

    public bool HasBossOrMini => Placed.Exists(x => Bestiary.IsBossOrMini(x.Id));

    /// <summary>Also whoever is placed; bosses stay as they are.</summary>
    public void ChangeEach(Func<Enemy, Enemy> change)
    {
        for (var i = 0; i < Enemies.Count; i++) Enemies[i] = change(Enemies[i]);
        for (var i = 0; i < Placed.Count; i++)
            if (Placed[i].Enemy is { } enemy) Placed[i] = Placed[i] with { Enemy = change(enemy) };
    }

    /// <summary>The same wave with others in it.</summary>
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

/// <summary>The whole wave swings this far along an axis, from one side to the other in so many seconds.</summary>
public sealed record Sway(char Axis, float Reach, float Seconds);

/// <summary>Shoots every so many seconds, at a speed.</summary>
public sealed record Fire(float Every, float Speed);

/// <summary>A pickup that an enemy drops with a probability in percent, or always.</summary>
/// <param name="Bonus">The <see cref="GameDataTable.EnemyGift"/> that is always dropped; 0 if it depends on the probability.</param>
/// <param name="Only">The only <see cref="GameDataTable.EnemyGift"/> that the probability is about; 0 for any pickup.</param>
public sealed record Gift(float Percent, int Bonus, int Only = 0);

/// <summary>One that flies by the wave's data.</summary>
public sealed record Enemy(string Id)
{
    public required float Toughness { get; init; }
    public bool IsLeader { get; init; }

    /// <summary>Seconds after the start of the wave.</summary>
    public float Delay { get; init; }

    /// <summary>When the first one of his group comes.</summary>
    public float Begin { get; init; }

    public required Flight Flight { get; init; }
    public Fire? Fire { get; init; }
    public Gift? Gift { get; init; }
}

/// <summary>One that stands in the wave's template, above the screen until it is let go.</summary>
/// <param name="Difficult">Comes only then; none for always.</param>
/// <param name="Places">Where it goes, or patrols.</param>
/// <param name="Enemy">None for a boss, who knows his hit points and his ways himself.</param>
public sealed record Placed(string Id, string? Difficult, float Delay, Vector2[] Places, Enemy? Enemy)
{
    /// <summary>Whoever is placed comes from here.</summary>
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

/// <summary>How an enemy comes, and what it does then.</summary>
public sealed record Flight
{
    /// <summary>A fall knows only where it starts.</summary>
    public required Vector2[] Path { get; init; }

    public float Seconds { get; init; }
    public bool Curved { get; init; }
    public bool Loops { get; init; }
    public Appearance Appearance { get; init; }

    /// <summary>Units a second; 0 for those who fly.</summary>
    public float FallSpeed { get; init; }

    public IReadOnlyList<Habit> Habits { get; init; } = [];

    /// <summary>It ends at a place of its own.</summary>
    public bool Rests => !Loops && FallSpeed == 0f;

    /// <summary>The same way to another place.</summary>
    public Flight To(Vector2 place) => this with { Path = [.. Path[..^1], place] };

    /// <summary>Moves what is on the screen; where somebody comes in from stays outside.</summary>
    public Flight Moved(Vector2 by) =>
        this with { Path = [.. Path.Select(x => new Vector2(MathF.Abs(x.X) > 3.8f ? x.X : x.X + by.X, x.Y > 6.9f ? x.Y : x.Y + by.Y))] };

    public Flight Mirrored() => this with { Path = [.. Path.Select(x => x with { X = -x.X })] };

    public Flight Faster(float pace) => this with { Seconds = Seconds / pace, FallSpeed = FallSpeed * pace };
}

public enum Appearance { Flies, Warps, Pops }

public enum HabitKind { Jump, Swap, Dive, Dart, Run, Chase, Sore }

/// <summary>What an enemy does once it is there: for the first time after some seconds, then again after others.</summary>
public sealed record Habit(HabitKind Kind, float First, float Again);
