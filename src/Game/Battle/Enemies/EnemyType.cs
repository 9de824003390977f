namespace Vantoria.Battle;

public enum EnemyType { Null = -1, Monster, Rock, MiniBoss, Boss }
