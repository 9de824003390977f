using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Parses an enemy at a fixed position, such as "@turret -3 2". "Formations.txt" explains the notation.</summary>
public sealed class PlacedReader(Bestiary bestiary)
{
    public static bool IsPlaced(string line) => line.Split('|')[0].Contains('@');

    public Placed Read(string line)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        var (difficult, who) = parts[0].Split(':', StringSplitOptions.TrimEntries) is [var when, var rest] ? (when, rest) : (null, parts[0]);
        if (difficult is not (null or "easy" or "medium" or "hard")) throw new LevelSyntaxException($"\"{difficult}\" must be easy, medium or hard.");
        var words = new WordReader(who.TrimStart('@', ' '));
        var id = words.Word("an enemy");
        var places = new List<Vector2>();
        while (!words.IsOver) places.Add(new Vector2(words.Number("x"), words.Number("y")));
        if (places.Count == 0) throw new LevelSyntaxException($"\"{parts[0]}\" needs a place, as in \"@{id} 0 4\".");

        var species = Bestiary.IsBossOrMini(id) ? null : bestiary.Require(id);
        var (delay, fire, gift) = (0f, species?.DefaultFire, (Gift?)null);
        foreach (var part in parts.Skip(1))
        {
            if (part.StartsWith("after ", StringComparison.Ordinal)) delay = WordReader.OnlyNumber(part[6..], "the seconds", 0f, 60f);
            else if (species is null) throw new LevelSyntaxException($"\"{id}\" has its own attacks and pickups; only \"after\" may follow.");
            else if (part.Contains('@')) fire = GroupReader.ReadFire(part);
            else gift = GroupReader.ReadGift(part);
        }
        if (species is null) bestiary.RequireInTable(id);
        var placed = species is null
            ? new Placed(id, difficult, delay, [.. places], null)
            : Placed.Of(species, difficult, delay, fire, gift, [.. places]);
        WaveRules.Check(placed, species);
        return placed;
    }
}
