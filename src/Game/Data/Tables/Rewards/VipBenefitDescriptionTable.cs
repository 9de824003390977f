using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>One line of text about what a VIP level brings.</summary>
public sealed class VipBenefitDescriptionRow
{
    public int Level { get; init; }
    public int Index { get; init; }
    internal string KeyDescription { get; init; } = "";

    /// <summary>Stands in the place of "{0}".</summary>
    internal string Param { get; init; } = "";

    /// <summary>"name" when the parameter is the key of a name, empty when it is shown as written.</summary>
    internal string ParamKeyGroup { get; init; } = "";
}

public sealed class VipBenefitDescriptionTable : SoTableTwoId<VipBenefitDescriptionTable, VipBenefitDescriptionRow, int, int>
{
    protected internal override string InstancePath => "Database/Vip Benefit Description Table";

    protected override void GetRowId(VipBenefitDescriptionRow row, out int id1, out int id2) => (id1, id2) = (row.Level, row.Index);
}
