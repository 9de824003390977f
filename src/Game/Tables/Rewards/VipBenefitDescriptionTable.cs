using Nimbrel.DataTableSystem.SoTableSystem;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace GameDataTable;

/// <summary>Table row with a line of text that describes one benefit of a VIP level.</summary>
public sealed class VipBenefitDescriptionRow
{
    public int Level { get; init; }
    public int Index { get; init; }
    internal string KeyDescription { get; init; } = "";

    /// <summary>Value that replaces "{0}" in the text.</summary>
    internal string Param { get; init; } = "";

    /// <summary>Localisation group in which to look up <see cref="Param"/>, for example "name". Empty if Param is plain text.</summary>
    internal string ParamKeyGroup { get; init; } = "";

    /// <summary>Returns the text in the current language, with the benefit's value in green.</summary>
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
