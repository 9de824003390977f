namespace Vantoria.Items;

/// <summary>What an item is, which decides where the player's own are kept.</summary>
public enum GameItemType
{
    Null = -1,
    Normal,
    Money,
    Energy,
    InfiniteEnergy,
    Ship,
    Drone,
    EvolutionStone,
    TicketUseShip,
    Chest,
    SpecialMission,
    ChestEvolutionStone,
}
