namespace GameDataTable;

/// <summary>The players whom an offer is meant for.</summary>
public enum UserTarget { Null = -1, All, NonPayer, Payer }
