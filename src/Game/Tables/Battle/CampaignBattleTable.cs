using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row for one wave of a campaign level.</summary>
public sealed class CampaignBattleRow
{
    public static readonly string waveTemplateFolder = "BattleData/WaveTemplate";

    private List<EnemyBattleData>? listEnemyBattleData;

    public int Level { get; init; }
    public int Wave { get; init; }

    internal string MoveData { get; init; } = "";
    internal string StatData { get; init; } = "";
    internal string CombatData { get; init; } = "";

    [Column("waveTemplate")]
    internal string WaveTemplateName { get; init; } = "";

    /// <summary>Data of the wave's enemies. Battles share this list, so never change it.</summary>
    public List<EnemyBattleData> ListEnemy
    {
        get
        {
            if (listEnemyBattleData is null) InitListEnemyBattleData();
            return listEnemyBattleData!;
        }
    }

    public Template? WaveTemplate => field ??= Resources.Load<Template>($"{waveTemplateFolder}/{WaveTemplateName}");

    public void InitListEnemyBattleData() => listEnemyBattleData = EnemyBattleFiles.Load(MoveData, StatData, CombatData);
}

public sealed class CampaignBattleTable : SoTableTwoId<CampaignBattleTable, CampaignBattleRow, int, int>
{
    protected internal override string InstancePath => "Database/Campaign Battle Table";

    public static CampaignBattleRow? GetWave(int level, int wave) => GetRowById(level, wave);

    public static List<EnemyBattleData>? GetLisEnemyBattleData(int level, int wave) => GetWave(level, wave)?.ListEnemy;

    public static List<Template?> GetListWaveTemplate(int level) => GetListRowById(level).ConvertAll(row => row.WaveTemplate);

    protected override void GetRowId(CampaignBattleRow row, out int id1, out int id2) => (id1, id2) = (row.Level, row.Wave);
}
