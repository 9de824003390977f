namespace Vantoria.Battle;

/// <summary>The scenes in which battles are fought that count; a ship is tried elsewhere.</summary>
public static class BattleScenes
{
    public const string Campaign = "Campaign";
    public const string BossMode = "BossMode";
    public const string EndlessMode = "EndlessMode";
}
