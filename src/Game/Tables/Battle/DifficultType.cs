namespace GameDataTable;

public enum DifficultType { Easy, Medium, Hard }
