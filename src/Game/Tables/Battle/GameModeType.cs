namespace GameDataTable;

public enum GameModeType { Campaign, Endless, BossBattle }
