namespace GameDataTable;

/// <summary>Colours and localisation keys of the difficulties.</summary>
public static class DifficultTable
{
    private const string UnknownDifficult = "Chưa code difficult này: ";
    private static readonly Color Green = new(0f, 1f, 0f), Orange = new(1f, 0.47f, 0f);

    public static Color GetDifficultColor(DifficultType difficult) =>
        difficult.ChooseFrom<Color?>([Green, Orange, Green], UnknownDifficult) ?? Color.White;

    public static string GetKeyUILocalization(DifficultType difficult) =>
        difficult.ChooseFrom(["trung binh", "kho", "dien ro"], UnknownDifficult) ?? "";
}
