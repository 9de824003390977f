namespace Vantoria.Gallery;

public sealed record OwnedShip(string Id, int Power = 1, int BulletLevel = 10, int Evolution = 1)
{
    /// <summary>Parses text such as "ship_7 p18 b15 e3" (power level, bullet level, evolution). Returns null if it is invalid.</summary>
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

    /// <summary>Returns a ship with its upgrades from the save, or without any if the ship is locked.</summary>
    public static OwnedShip FromSave(string id) =>
        ShipDI.GetShipDataUnlocked(id) is { } ship ? new(id, ship.powerLevel, ship.maxBulletLevel, ship.evolutionLevel) : new(id);

    /// <summary>True if the power level and the gun level are at their maximum, which unlocks evolution.</summary>
    public bool IsComplete => Power >= ShipUpgradePowerTable.GetMaxPowerLevel(Id) && BulletLevel >= ShipUpgradeBulletTable.GetMaxMaxBulletLevel(Id);

    /// <summary>Rough damage per second, by which simulated players compare ships.</summary>
    public float Damage => 265f * MathF.Pow(1.17f, ShipTable.GetIndex(Id)) * MathF.Pow(1.09f, BulletLevel - ShipDI.defaultMaxBulletLevel)
        * MathF.Pow(1.16f, Evolution - 1) * DamageMessageCreator.PowerFactor(Power);

    public override string ToString() => $"{Id} p{Power} b{BulletLevel} e{Evolution}";
}

public sealed record OwnedDrone(string Id, int Power = 1);

/// <summary>What a typical player owns at one moment of the game.</summary>
/// <param name="Day">1-based day of play.</param>
/// <param name="Level">Last level won.</param>
/// <param name="Ship">Ship in use.</param>
public sealed record Owned(
    int Day, int Level, int Stars, OwnedShip Ship, IReadOnlyList<OwnedShip> Ships, IReadOnlyList<OwnedDrone> Drones,
    IReadOnlyDictionary<string, double> Items)
{
    public double Amount(string itemId) => Items.GetValueOrDefault(itemId);
}
