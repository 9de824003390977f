using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row with the measured damage per second of a ship's or drone's guns.</summary>
public sealed class FirepowerRow
{
    public string CraftId { get; init; } = "";
    public int GunLevel { get; init; }
    public float Damage { get; init; }
}

public sealed class FirepowerTable : SoTableTwoId<FirepowerTable, FirepowerRow, string, int>
{
    protected internal override string InstancePath => "Database/Firepower Table";

    protected override void GetRowId(FirepowerRow row, out string id1, out int id2) => (id1, id2) = (row.CraftId, row.GunLevel);
}
