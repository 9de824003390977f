using System.Text.Json;
using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>One wave of a campaign level: the files that describe its enemies, and its template.</summary>
public sealed class CampaignBattleRow
{
    public static readonly string moveDataFolder = "BattleData/MoveData";
    public static readonly string statDataFolder = "BattleData/StatData";
    public static readonly string combatDataFolder = "BattleData/CombatData";
    public static readonly string waveTemplateFolder = "BattleData/WaveTemplate";

    private List<EnemyBattleData>? listEnemyBattleData;

    public int Level { get; init; }
    public int Wave { get; init; }
    internal string MoveData { get; init; } = "";
    internal string StatData { get; init; } = "";
    internal string CombatData { get; init; } = "";

    [Column("waveTemplate")]
    internal string WaveTemplateName { get; init; } = "";

    /// <summary>The same records for every battle. A wave whose files do not fit together stays empty.</summary>
    public List<EnemyBattleData> ListEnemy
    {
        get
        {
            if (listEnemyBattleData is null) InitListEnemyBattleData();
            return listEnemyBattleData!;
        }
    }

    public Template? WaveTemplate => field ??= Resources.Load<Template>($"{waveTemplateFolder}/{WaveTemplateName}");

    public void InitListEnemyBattleData()
    {
        listEnemyBattleData = [];
        var (moveFile, statFile) = ($"{moveDataFolder}/{MoveData}", $"{statDataFolder}/{StatData}");
        var moves = Load(moveFile, "MoveData", "Cannot load move data at path: ", EnemyMoveDataParser.CreateListMoveDataFromJson);
        var stats = Load(statFile, "StatData", "Cannot load stat data at path: ", EnemyStatDataParser.CreateListStatDataFromJson);
        var combats = Load($"{combatDataFolder}/{CombatData}", "CombatData", null, EnemyCombatDataParser.CreateListCombatDataFromJson);
        if (moves.Count != stats.Count)
        {
            Log.Error("Enemy Battle Data Error: MoveData và StatData không có số lượng bằng nhau!");
            return;
        }
        for (var i = 0; i < moves.Count; i++)
        {
            listEnemyBattleData.Add(new EnemyBattleData
            {
                moveData = moves[i],
                statData = stats[i],
                combatData = i < combats.Count ? combats[i] : null,
            });
        }
    }

    private static List<T> Load<T>(string path, string kind, string? missing, Func<string, List<T>> parse)
    {
        var text = Resources.Load<string>(path);
        try
        {
            if (text?.Length > 0) return parse(text);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException)
        {
            throw new InvalidDataException($"\"{path}\" is no list of enemies: {error.Explain()}");
        }
        if (text is not null) Log.Error($"{kind} empty at path: {path}");
        else if (missing is not null) Log.Error(missing + path);
        // Enemies that never fire need no file.
        else Log.Info("Level này không có combat data: " + path);
        return [];
    }
}

public sealed class CampaignBattleTable : SoTableTwoId<CampaignBattleTable, CampaignBattleRow, int, int>
{
    protected internal override string InstancePath => "Database/Campaign Battle Table";

    public static CampaignBattleRow? GetWave(int level, int wave) => GetRowById(level, wave);

    public static List<EnemyBattleData>? GetLisEnemyBattleData(int level, int wave) => GetWave(level, wave)?.ListEnemy;

    public static List<Template?> GetListWaveTemplate(int level) => GetListRowById(level).ConvertAll(row => row.WaveTemplate);

    protected override void GetRowId(CampaignBattleRow row, out int id1, out int id2) => (id1, id2) = (row.Level, row.Wave);
}
