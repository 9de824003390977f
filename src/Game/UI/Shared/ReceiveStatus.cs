namespace Vantoria.UI;

/// <summary>Where a reward stands that the player can claim once.</summary>
public enum ReceiveStatus { CanReceive, CannotReceive, Received }
