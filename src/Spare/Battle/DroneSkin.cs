namespace Vantoria.Battle;

public sealed class DroneSkin : ShipSkin;
