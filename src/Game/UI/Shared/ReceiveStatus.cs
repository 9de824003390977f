namespace Vantoria.UI;

/// <summary>Whether a reward can be claimed now.</summary>
public enum ReceiveStatus { CanReceive, CannotReceive, Received }
