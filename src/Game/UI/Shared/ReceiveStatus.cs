namespace Vantoria.UI;

/// <summary>What a reward that is shown can do for the player now.</summary>
public enum ReceiveStatus { CanReceive, CannotReceive, Received }
