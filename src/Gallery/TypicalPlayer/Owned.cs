namespace Vantoria.Gallery;

public sealed record OwnedShip(string Id, int Power = 1, int BulletLevel = 10, int Evolution = 1)
{
    /// <summary>Evolution opens then.</summary>
    public bool IsComplete => Power >= ShipUpgradePowerTable.GetMaxPowerLevel(Id) && BulletLevel >= ShipUpgradeBulletTable.GetMaxMaxBulletLevel(Id);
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
