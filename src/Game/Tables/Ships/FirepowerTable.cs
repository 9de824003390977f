using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>What the guns of a ship or drone do to a boss straight ahead in a second, at one gun level. It is measured: the content check says when it is wrong.</summary>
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
