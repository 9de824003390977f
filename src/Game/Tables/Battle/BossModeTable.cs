using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row for one level of boss mode.</summary>
public sealed class BossModeRow
{
    public static readonly string waveTemplateFolder = "BattleData/WavePrefab";

    private const string UnknownDifficult = "Chưa code loại difficult type này: ";

    private GameItem? easyCached;
    private GameItem? mediumCached;
    private GameItem? hardCached;

    public int Level { get; init; }
    public string BossId { get; init; } = "";

    /// <summary>Campaign level that must be completed to unlock the boss.</summary>
    public int CampaignLevelRequire { get; init; }

    [Column("waveTemplate")]
    internal string WaveTemplateName { get; init; } = "";

    internal string RewardEasyJson { get; init; } = "";
    internal string RewardMediumJson { get; init; } = "";
    internal string RewardHardJson { get; init; } = "";

    /// <summary>Maximum number of gems that a player can win at this level in total, on each difficulty.</summary>
    public int MaxGem { get => GameConfigLibrary.CeilGameDataModifier(field); init; }

    /// <summary>Probability in percent that a win on Easy gives gems.</summary>
    public float DropRateEasy { get; init; }

    public float DropRateMedium { get; init; }
    public float DropRateHard { get; init; }

    public int GemPerDrop => GameConfigLibrary.CeilGameDataModifier(10);

    /// <summary>Copy of the reward for the first win on Easy, scaled by <see cref="GameConfigLibrary.gameDataModifier"/>.</summary>
    public GameItem RewardEasy => (easyCached ??= ItemCell.ReadScaled(RewardEasyJson)).Clone();

    public GameItem RewardMedium => (mediumCached ??= ItemCell.ReadScaled(RewardMediumJson)).Clone();

    public GameItem RewardHard => (hardCached ??= ItemCell.ReadScaled(RewardHardJson)).Clone();

    public Template? WaveTemplate => field ??= Resources.Load<Template>($"{waveTemplateFolder}/{WaveTemplateName}");

    public GameItem? GetReward(DifficultType difficult) =>
        difficult.ChooseFrom<Func<GameItem>>([() => RewardEasy, () => RewardMedium, () => RewardHard], UnknownDifficult)?.Invoke();

    public float GetDropRate(DifficultType difficult) => difficult.ChooseFrom([DropRateEasy, DropRateMedium, DropRateHard], UnknownDifficult);
}

public sealed class BossModeTable : SoTableOneId<BossModeTable, BossModeRow, int>
{
    protected internal override string InstancePath => "Database/Boss Mode Table";

    public static float GetDropRate(int level, DifficultType difficult) => GetRowByIdWithLog(level)?.GetDropRate(difficult) ?? 0f;

    public static GameItem? GetReward(int level, DifficultType difficult) => GetRowByIdWithLog(level)?.GetReward(difficult);

    public static string? GetBossId(int level) => GetRowByIdWithLog(level)?.BossId;

    public static Template? GetWaveTemplate(int level) => GetRowByIdWithLog(level)?.WaveTemplate;

    protected override int GetRowId(BossModeRow row) => row.Level;
}
