using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>The scrolling layers behind a battle, the farthest first.</summary>
public sealed class BackgroundInGameRow
{
    public int Id { get; init; }

    /// <summary>Resource paths of the pictures.</summary>
    [Column("listLayerSprite")]
    internal string LayerPathsJson { get; init; } = "";

    public List<Sprite> ListLayerSprite =>
        field ??= [.. Resources.ParseJson(LayerPathsJson).EnumerateArray().Select(path => Art.Sprite(path.GetString()!))];
}

public sealed class BackgroundInGameTable : SoTableOneId<BackgroundInGameTable, BackgroundInGameRow, int>
{
    protected internal override string InstancePath => "Database/BackgroundInGame Table";

    protected override int GetRowId(BackgroundInGameRow row) => row.Id;
}
