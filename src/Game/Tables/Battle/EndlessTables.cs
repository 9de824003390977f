using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row for one stage of endless mode, with waves from several campaign levels.</summary>
public sealed class EndlessStageRow
{
    private GameItem? rewardCached;

    public int Stage { get; init; }
    public int Energy { get; init; }
    public int TotalWave { get; init; }
    public int MinCampaignLevel { get; init; }
    public int MaxCampaignLevel { get; init; }

    internal string RewardJson { get; init; } = "";

    /// <summary>Copy of the stage's reward, with its amount multiplied by <see cref="GameConfigLibrary.gameDataModifier"/>.</summary>
    public GameItem Reward => (rewardCached ??= ItemCell.ReadScaled(RewardJson)).Clone();
}

public sealed class EndlessStageTable : SoTableOneId<EndlessStageTable, EndlessStageRow, int>
{
    protected internal override string InstancePath => "Database/Endless Stage Table";

    public static GameItem? GetReward(int stage) => GetRowByIdWithLog(stage)?.Reward;

    public static int GetEnergy(int stage) => GetRowByIdWithLog(stage)?.Energy ?? 999;

    protected override int GetRowId(EndlessStageRow row) => row.Stage;
}

/// <summary>Table row for a wave of an endless stage that is not drawn at random: the opening or a boss.</summary>
public sealed class EndlessWaveBossRow
{
    public static readonly string waveTemplateFolder = "EndlessBattleData/BossWaveTemplate";

    public int Stage { get; init; }
    public int Wave { get; init; }

    [Column("waveTemplate")]
    internal string WaveTemplateName { get; init; } = "";

    /// <summary>Name of the wave's template. For a boss wave, this is also the id of the boss.</summary>
    public string BossId => WaveTemplateName;

    public Template? WaveTemplate => field ??= Resources.Load<Template>($"{waveTemplateFolder}/{WaveTemplateName}");
}

public sealed class EndlessWaveBossTable : SoTableTwoId<EndlessWaveBossTable, EndlessWaveBossRow, int, int>
{
    protected internal override string InstancePath => "Database/Endless Wave Boss Table";

    protected override void GetRowId(EndlessWaveBossRow row, out int id1, out int id2) => (id1, id2) = (row.Stage, row.Wave);
}
