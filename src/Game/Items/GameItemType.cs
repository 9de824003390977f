namespace Vantoria.Items;

/// <summary>Type of an item, which determines where the save game stores it.</summary>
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
