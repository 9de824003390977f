namespace Vantoria.Gallery;

/// <summary>Rewards of a campaign level. Replays pay for waves and kills. Until the level is finished, their numbers are estimates.</summary>
public sealed class LevelPay
{
    private readonly CampaignLevelRow row;

    public LevelPay(int level)
    {
        row = CampaignLevelTable.GetRowByIdLog(level) ?? throw new InvalidDataException($"The campaign has no level {level}.");
        var waves = CampaignBattleTable.GetListRowById(level);
        // While a level is being designed, it has only one or two waves, so estimate the final numbers.
        var isWritten = waves.Count > 2;
        Waves = isWritten ? waves.Count : HasBoss ? 4 : level <= 36 ? 5 : 6;
        Kills = isWritten ? waves.Sum(wave => wave.ListEnemy.Count) : Math.Min(150, 40 + level);
    }

    public int Level => row.Level;
    public bool HasBoss => row.BossRewardAmount > 0;
    public int Waves { get; }
    public int Kills { get; }

    public int FirstWin(DifficultType difficult) => row.GetRewardByDifficult(difficult);

    public int Replay(DifficultType difficult) => CampaignModeManager.GetReplayCoins(row, difficult, Waves - 1, Kills);
}
