using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

public sealed class EnemyRow
{
    public static readonly string templateFolder = "Enemy";

    public string EnemyId { get; init; } = "";
    public EnemyType EnemyType { get; init; }
    internal string TemplatePath { get; init; } = "";
    public string KeyName { get; init; } = "";
    internal string UiPreviewPath { get; init; } = "";

    public Template? Template => field ??= Resources.Load<Template>($"{templateFolder}/{TemplatePath}");

    public Template? UIPreviewTemplate => field ??= Resources.Load<Template>($"{templateFolder}/UI Preview/{UiPreviewPath}");
}

public sealed class EnemyTable : SoTableOneId<EnemyTable, EnemyRow, string>
{
    protected internal override string InstancePath => "Database/Enemy Table";

    public static EnemyType GetEnemyType(string enemyId) => GetRowById(enemyId)?.EnemyType ?? EnemyType.Null;

    public static Template? GetTemplate(string enemyId) => GetRowById(enemyId)?.Template;

    public static string? GetKeyName(string enemyId) => GetRowById(enemyId)?.KeyName;

    public static Template? GetUIPreviewTemplate(string enemyId) => GetRowById(enemyId)?.UIPreviewTemplate;

    protected override string GetRowId(EnemyRow row) => row.EnemyId;
}
