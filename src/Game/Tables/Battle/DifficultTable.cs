namespace GameDataTable;

/// <summary>How the difficulties are shown.</summary>
public static class DifficultTable
{
    public static Color GetDifficultColor(DifficultType difficult)
    {
        switch (difficult)
        {
            case DifficultType.Easy or DifficultType.Hard: return new Color(0f, 1f, 0f);
            case DifficultType.Medium: return new Color(1f, 0.47f, 0f);
        }
        Log.Error("Chưa code difficult này: " + difficult);
        return Color.White;
    }

    public static string GetKeyUILocalization(DifficultType difficult)
    {
        switch (difficult)
        {
            case DifficultType.Easy: return "trung binh";
            case DifficultType.Medium: return "kho";
            case DifficultType.Hard: return "dien ro";
        }
        Log.Error("Chưa code difficult này: " + difficult);
        return "";
    }
}
