namespace Vantoria.Gallery;

/// <summary>Priority of a purchase, highest first.</summary>
public enum Rank { NewShip, MainShip, OtherShips, NewDrone, Drones, Chests }

/// <summary>A wish for a permanent purchase. Each list in <paramref name="Prices"/> is one way to pay.</summary>
public sealed record Wish(string Name, Rank Rank, Action Take, List<GameItem>[] Prices);
