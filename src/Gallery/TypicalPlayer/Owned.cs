namespace Vantoria.Gallery;

public sealed record OwnedShip(string Id, int Power = 1, int BulletLevel = 10, int Evolution = 1)
{
    /// <summary>Reads what <see cref="ToString"/> writes, such as "ship_7 p18 b15 e3"; a ship is new in whatever is left out.</summary>
    public static OwnedShip? Parse(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 0 || !ShipTable.DictRow.ContainsKey(parts[0])) return null;
        var ship = new OwnedShip(parts[0]);
        foreach (var part in parts[1..])
        {
            if (!int.TryParse(part[1..], out var level) || level < 1) return null;
            switch (part[0])
            {
                case 'p': ship = ship with { Power = level }; break;
                case 'b': ship = ship with { BulletLevel = level }; break;
                case 'e': ship = ship with { Evolution = level }; break;
                default: return null;
            }
        }
        return ship;
    }

    /// <summary>Evolution opens then.</summary>
    public bool IsComplete => Power >= ShipUpgradePowerTable.GetMaxPowerLevel(Id) && BulletLevel >= ShipUpgradeBulletTable.GetMaxMaxBulletLevel(Id);

    /// <summary>The number that the hangar shows.</summary>
    public float Damage => Firepower.OfShip(Id, BulletLevel, Power, Evolution);

    public override string ToString() => $"{Id} p{Power} b{BulletLevel} e{Evolution}";
}

public sealed record OwnedDrone(string Id, int Power = 1);

/// <summary>What a typical player has at some moment.</summary>
/// <param name="Day">The first day is 1.</param>
/// <param name="Level">The last one that he has won.</param>
/// <param name="Ship">The one he flies.</param>
public sealed record Owned(
    int Day, int Level, int Stars, OwnedShip Ship, IReadOnlyList<OwnedShip> Ships, IReadOnlyList<OwnedDrone> Drones,
    IReadOnlyDictionary<string, double> Items)
{
    public double Amount(string itemId) => Items.GetValueOrDefault(itemId);
}
