namespace Vantoria.Battle;

/// <summary>
/// Names of the scenes for battles that count towards the player's progress. Battles for trying out a ship or drone do not count, so their scene is
/// named in <see cref="TryModeManager"/>.
/// </summary>
public static class BattleScenes
{
    public const string Campaign = "Campaign";
    public const string BossMode = "BossMode";
    public const string EndlessMode = "EndlessMode";
}
