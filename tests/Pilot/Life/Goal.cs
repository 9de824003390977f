namespace Vantoria.Pilot;

/// <summary>A battle that the simulated player wants to play.</summary>
internal sealed record Goal(GameModeType Mode, int Level, DifficultType Difficult)
{
    private const int DefeatsUntilChange = 2;

    /// <summary>Chooses the next battle. One battle in ten is in boss mode, and one in ten in endless mode.</summary>
    /// <param name="lost">Battles lost today. The player does not retry them on Medium or Hard.</param>
    public static Goal Choose(Memory memory, IReadOnlySet<Goal> lost)
    {
        var turn = memory.Battles % 10;
        var level = CampaignLevelDI.MaxLevelCompleted;
        if (turn == 9 && level >= GameModeSelectorManager.campaignLevelToUnlockBossMode) return new(GameModeType.BossBattle, 0, DifficultType.Easy);
        var stage = EndlessModeDI.CurrentStage;
        if (turn == 4 && level >= GameModeSelectorManager.campaignLevelToUnlockEndlessMode && !EndlessModeDI.IsEveryStageWon)
            return new(GameModeType.Endless, stage, DifficultType.Easy);
        var next = new Goal(GameModeType.Campaign, Math.Min(CampaignLevelDI.MaxLevelCanPlay, CampaignLevelTable.Rows.Count), DifficultType.Easy);
        // Replay a level on a harder difficulty every third battle, after repeated defeats, and once all levels are won on Easy.
        var needsChange = memory.Defeats >= DefeatsUntilChange || turn % 3 == 2 || CampaignLevelDI.GetLevelCompleted(next.Level, next.Difficult);
        return needsChange && FindHarderLevel(lost) is { } harder ? harder : next;
    }

    public override string ToString() => Mode switch
    {
        GameModeType.BossBattle => $"boss {Level}{Harder}",
        GameModeType.Endless => $"endless stage {Level}",
        _ => $"level {Level}{Harder}",
    };

    private string Harder => Difficult == DifficultType.Easy ? "" : $" {Difficult}";

    /// <summary>Returns the unlocked level on Medium or Hard that requires the most stars, because it pays best.</summary>
    private static Goal? FindHarderLevel(IReadOnlySet<Goal> lost) => CampaignLevelTable.Rows
        .TakeWhile(row => row.Level <= CampaignLevelDI.MaxLevelCompleted)
        .SelectMany(row => new[]
        {
            (Goal: new Goal(GameModeType.Campaign, row.Level, DifficultType.Medium), Required: row.MediumRequiredStar),
            (Goal: new Goal(GameModeType.Campaign, row.Level, DifficultType.Hard), Required: row.HardRequiredStar),
        })
        .Where(x => x.Required <= CampaignLevelDI.GetTotalStarReached() && !lost.Contains(x.Goal))
        .Where(x => !CampaignLevelDI.GetLevelCompleted(x.Goal.Level, x.Goal.Difficult))
        .OrderByDescending(x => x.Required)
        .Select(x => x.Goal)
        .FirstOrDefault();
}
