namespace Vantoria.UI;

public enum ReceiveStatus { CanReceive, CannotReceive, Received }
