namespace GameDataTable;

/// <summary>The group of players that an offer is for.</summary>
public enum UserTarget { Null = -1, All, NonPayer, Payer }
