namespace Vantoria.Player;

public enum DifficultType { Easy, Medium, Hard }
