namespace Vantoria.Battle;

/// <summary>Scene names of the battle modes that count towards the player's progress.</summary>
public static class BattleScenes
{
    public const string Campaign = "Campaign";
    public const string BossMode = "BossMode";
    public const string EndlessMode = "EndlessMode";
}
