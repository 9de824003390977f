using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>
/// Reads who stands in a place of his own: "hard: @turret -3 2 | after 4 | 3@3 | level". All but the place may be left out. More places are
/// where he patrols.
/// </summary>
public sealed class PlacedReader(Bestiary bestiary)
{
    public static bool IsPlaced(string line) => line.Split('|')[0].Contains('@');

    public Placed Read(string line)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        var (difficult, who) = parts[0].Split(':', StringSplitOptions.TrimEntries) is [var when, var rest] ? (when, rest) : (null, parts[0]);
        if (difficult is not (null or "easy" or "medium" or "hard")) throw new SlipException($"\"{difficult}\" is none of easy, medium and hard.");
        var words = new Words(who.TrimStart('@', ' '));
        var id = words.Word("an enemy");
        var places = new List<Vector2>();
        while (!words.IsOver) places.Add(new Vector2(words.Number("x"), words.Number("y")));
        if (places.Count == 0) throw new SlipException($"\"{parts[0]}\" needs a place, as in \"@{id} 0 4\".");

        var species = Bestiary.IsBossOrMini(id) ? null : bestiary.Need(id);
        var (delay, fire, gift) = (0f, species?.Usual, (Gift?)null);
        foreach (var part in parts.Skip(1))
        {
            if (part.StartsWith("after ", StringComparison.Ordinal)) delay = Words.OnlyNumber(part[6..], "the seconds", 0f, 60f);
            else if (species is null) throw new SlipException($"\"{id}\" knows himself how he fights and what he leaves; only \"after\" may follow.");
            else if (part.Contains('@')) fire = GroupReader.ReadFire(part);
            else gift = GroupReader.ReadGift(part);
        }
        if (species is null) bestiary.NeedInTable(id);
        var placed = species is null
            ? new Placed(id, difficult, delay, [.. places], null)
            : Placed.Of(species, difficult, delay, fire, gift, [.. places]);
        WaveRules.Check(placed, species);
        return placed;
    }
}
