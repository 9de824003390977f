using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row with the scrolling background layers of a battle, from far to near.</summary>
public sealed class BackgroundInGameRow
{
    public int Id { get; init; }

    /// <summary>JSON array with the resource paths of the sprites.</summary>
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
