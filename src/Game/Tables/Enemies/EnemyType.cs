namespace GameDataTable;

public enum EnemyType { Null = -1, Monster, Rock, MiniBoss, Boss }
