using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Applies changes to a formation. "use Wings | mirror | after 6" mirrors "Wings" and starts it 6 seconds later.</summary>
public sealed class Changes(Bestiary bestiary)
{
    public Wave Apply(Wave formation, IEnumerable<string> changes) => changes.Aggregate(formation, Apply);

    private Wave Apply(Wave wave, string change)
    {
        if (change.Split('=', StringSplitOptions.TrimEntries) is [var old, var other]) return Replace(wave, old, other);
        var words = new WordReader(change);
        var changed = words.Word("a change") switch
        {
            "mirror" => Move(wave, x => x.Mirrored(), x => x with { X = -x.X }),
            "shift" => Shift(wave, new Vector2(words.Number("x"), words.Number("y"))),
            "after" => After(wave, words.Number("the seconds", 0f, 60f)),
            "pace" => Pace(wave, words.Number("the pace", 0.2f, 5f)),
            "fire" => Fire(wave, words.Take("none") ? null : GroupReader.ReadFire(words.Word("how often and how fast"))),
            "gift" => Gift(wave, words.Take("none") ? null : GroupReader.ReadGift(words.Word("a gift"))),
            "then" => Then(wave, words.Rest()),
            _ => throw new LevelSyntaxException($"\"{change}\" is not a change. Use mirror, shift, after, pace, fire, gift, then or old=new."),
        };
        words.End();
        return changed;
    }

    private Wave Replace(Wave wave, string old, string other)
    {
        var ids = wave.Enemies.Select(x => x.Id).Concat(wave.Placed.Select(x => x.Id)).Distinct().ToList();
        if (!ids.Contains(old)) throw new LevelSyntaxException($"There is no \"{old}\" in \"{wave.Name}\", only {string.Join(", ", ids)}.");
        var species = bestiary.Require(other);
        if (species.Kind == Kind.Stands && wave.Enemies.Exists(x => x.Id == old))
            throw new LevelSyntaxException($"\"{other}\" cannot fly, so it cannot replace \"{old}\".");
        Fire? FireOf(Enemy? enemy) => species.DefaultFire is null ? null : enemy?.Fire;
        return wave.With(
            wave.Enemies.Select(x => x.Id == old ? x with { Id = other, Toughness = species.Toughness, Fire = FireOf(x) } : x),
            wave.Placed.Select(x => x.Id == old ? Placed.Of(species, x.Difficult, x.Delay, FireOf(x.Enemy), x.Enemy?.Gift, x.Places) : x));
    }

    private static Wave Shift(Wave wave, Vector2 by) => Move(wave, x => x.Moved(by), x => x + by);

    private static Wave Move(Wave wave, Func<Flight, Flight> flight, Func<Vector2, Vector2> place) => wave.With(
        wave.Enemies.Select(x => x with { Flight = flight(x.Flight) }),
        wave.Placed.Select(x => x.At(Array.ConvertAll(x.Places, y => place(y)))));

    private static Wave After(Wave wave, float seconds) => wave.With(
        wave.Enemies.Select(x => x with { Delay = x.Delay + seconds, Begin = x.Begin + seconds }),
        wave.Placed.Select(x => x.After(x.Delay + seconds)));

    private static Wave Pace(Wave wave, float pace) => wave.With(
        wave.Enemies.Select(x => x with { Delay = x.Delay / pace, Begin = x.Begin / pace, Flight = x.Flight.Faster(pace) }),
        wave.Placed.Select(x => x.After(x.Delay / pace)));

    private Wave Fire(Wave wave, Fire? fire) => Everybody(wave, x => x with { Fire = CanFire(x.Id) ? fire : null });

    private static Wave Gift(Wave wave, Gift? gift) => Everybody(wave, x => x with { Gift = x.Gift is null ? null : gift });

    private static Wave Then(Wave wave, string habits) => wave.With(
        wave.Enemies.Select((x, i) => x with { Flight = x.Flight with { Habits = GroupReader.ReadHabits(habits, i) } }), wave.Placed);

    private static Wave Everybody(Wave wave, Func<Enemy, Enemy> change) => wave.With(
        wave.Enemies.Select(change),
        wave.Placed.Select(x => x.Enemy is { } enemy ? x with { Enemy = change(enemy) } : x));

    private bool CanFire(string id) => bestiary.Require(id).DefaultFire is not null;
}
