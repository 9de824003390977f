namespace Vantoria.Gallery;

/// <summary>What he wants, the dearest to him first.</summary>
public enum Rank { NewShip, MainShip, OtherShips, NewDrone, Drones, Chests }

/// <summary>Something that a player can buy for good, with its price in items; each list is one way to pay.</summary>
public sealed record Wish(string Name, Rank Rank, Action Take, List<GameItem>[] Prices);
