namespace Vantoria.Battle;

/// <summary>Names of the scenes for all battle modes except <see cref="TryModeManager"/>.</summary>
public static class BattleScenes
{
    public const string Campaign = "Campaign";
    public const string BossMode = "BossMode";
    public const string EndlessMode = "EndlessMode";
}
