namespace Vantoria.Gallery;

/// <summary>Priority of a purchase, highest first.</summary>
public enum Rank { NewShip, MainShip, OtherShips, NewDrone, Drones, Chests }

/// <summary>A permanent purchase that the simulated player wants to make.</summary>
/// <param name="Prices">Each list is one way to pay.</param>
public sealed record Wish(string Name, Rank Rank, Action Take, List<GameItem>[] Prices);
