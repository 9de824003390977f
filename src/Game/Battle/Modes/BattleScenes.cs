namespace Vantoria.Battle;

/// <summary>Names of the scenes for battles that count towards the player's progress. Try mode has its own scene.</summary>
public static class BattleScenes
{
    public const string Campaign = "Campaign";
    public const string BossMode = "BossMode";
    public const string EndlessMode = "EndlessMode";
}
