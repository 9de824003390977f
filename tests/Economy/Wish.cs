namespace Vantoria.Economy;

/// <summary>Something that a player can buy for good, with its price in items; each list is one way to pay.</summary>
/// <param name="Rank">Lower comes first.</param>
public sealed record Wish(string Name, int Rank, Action Take, List<GameItem>[] Prices);
