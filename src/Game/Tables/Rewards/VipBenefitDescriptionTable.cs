using Nimbrel.DataTableSystem.SoTableSystem;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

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

    /// <summary>The line in the current language, its value in green.</summary>
    public string GetTextDescription()
    {
        var text = LocalizationManager.GetText(KeyDescription, TextGroup.Description);
        if (string.IsNullOrEmpty(text))
        {
            Log.Error("Ủa sao description của key này null: " + KeyDescription);
            return "Null";
        }
        if (Param.Length == 0) return text;
        text = text.Replace("{0}", "<color=green>{0}</color>");
        if (ParamKeyGroup == "name") return StringFormat.Format(text, LocalizationManager.GetText(Param, TextGroup.Name));
        if (ParamKeyGroup.Length > 0) Log.Error("Chưa code cho parameter khác text group name: " + ParamKeyGroup);
        return StringFormat.Format(text, Param);
    }
}

public sealed class VipBenefitDescriptionTable : SoTableTwoId<VipBenefitDescriptionTable, VipBenefitDescriptionRow, int, int>
{
    protected internal override string InstancePath => "Database/Vip Benefit Description Table";

    public static string GetTextDescription(int level, int index) => GetRowByIdWithLog(level, index)?.GetTextDescription() ?? "";

    protected override void GetRowId(VipBenefitDescriptionRow row, out int id1, out int id2) => (id1, id2) = (row.Level, row.Index);
}
