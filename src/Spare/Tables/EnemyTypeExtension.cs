/*
 * Maps enemy type names to EnemyType through a fixed dictionary; an unknown name is logged and
 * becomes EnemyType.Null instead of throwing.
 */
namespace GameDataTable;

public static class EnemyTypeExtension
{
    private static readonly Dictionary<string, EnemyType> Types = new()
    {
        ["monster"] = EnemyType.Monster,
        ["rock"] = EnemyType.Rock,
        ["mini_boss"] = EnemyType.MiniBoss,
        ["boss"] = EnemyType.Boss,
    };

    public static EnemyType StringToType(string text)
    {
        if (Types.TryGetValue(text, out var type)) return type;
        Log.Error("Chưa code enemyType này: " + text);
        return EnemyType.Null;
    }
}
