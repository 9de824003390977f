using Nimbrel.LocalizationSystem;

namespace Vantoria.OldSaves;

public sealed class SettingDM
{
    /// <summary>1 for on, 0 for off, -1 if the player has not chosen.</summary>
    public int bloom = -1;
}

/// <summary>Reads and writes the graphics settings in the legacy save.</summary>
public static class SettingDI_OBS
{
    public const string udPath = "setting";

    private static readonly OldDocument<SettingDM> Document = new(udPath, CreateDefaultData);

    public static SettingDM Load() => Document.Load();
    public static void Save(SettingDM dataModel) => Document.Save(dataModel);
    public static SettingDM CreateDefaultData() => new();
    public static bool IsBloom() => Load().bloom is var bloom and not -1 ? bloom == 1 : GameConfigLibrary.defaultSettingBloom;
    public static void SetIsBloom(bool isBloom) => Document.Change(data => data.bloom = isBloom ? 1 : 0);
}

public sealed class RateGameDM
{
    public int openCount;
}

/// <summary>Stores in the legacy save how often the rating popup was opened.</summary>
public static class RateGameDI_OBS
{
    private static readonly OldDocument<RateGameDM> Document = new(GetPath(), CreateDefaultData);

    public static string GetPath() => "rate_game";
    public static RateGameDM Load() => Document.Load();
    public static void Save(RateGameDM dataModel) => Document.Save(dataModel);
    public static RateGameDM CreateDefaultData() => new();
    public static void IncreaseOpenCount() => Document.Change(data => data.openCount++);
    public static int GetOpenCount() => Load().openCount;
}

public sealed class OpenGameDM
{
    public int numberOfTimeOpenGame;
    public int numberOfDayOpenGame;
}

/// <summary>Stores in the legacy save how often, and on how many days, the game was started.</summary>
public static class OpenGameDI_OBS
{
    public const string filePath = "open_game";

    private static readonly OldDocument<OpenGameDM> Document = new(filePath, CreateDefaultData);

    public static OpenGameDM Load() => Document.Load();
    public static void Save(OpenGameDM dataModel) => Document.Save(dataModel);
    public static OpenGameDM CreateDefaultData() => new();
    public static void IncreaseNumberOfTimeOpenGame() => Document.Change(data => data.numberOfTimeOpenGame++);
    public static void IncreaseNumberOfDayOpenGame() => Document.Change(data => data.numberOfDayOpenGame++);
}

public sealed class LanguageDM
{
    public string languageId = "en";
}

/// <summary>Reads and writes the player's language in the legacy save.</summary>
public static class LanguageDI_OBS
{
    public const string udPath = "language";

    private static readonly OldDocument<LanguageDM> Document = new(udPath, CreateDefaultData);

    public static LanguageDM Load() => Document.Load();
    public static void Save(LanguageDM dataModel) => Document.Save(dataModel);
    public static LanguageDM CreateDefaultData() => new() { languageId = LocalizationManager.GetDefaultLanguageId() ?? "en" };
    public static string GetLanguageIdSelected() => Load().languageId;
    public static void SetLanguageIdSelected(string languageId) => Document.Change(data => data.languageId = languageId);
}

public sealed class LuckyWheelDM
{
    public int numberSpinnedFreeInDay;
}

/// <summary>Reads and writes the lucky wheel's free spins in the legacy save.</summary>
public static class LuckyWheelDI_OBS
{
    public const string udPath = "lucky_wheel";
    public const int maxSpinWithAdsPerDay = LuckyWheelDI.maxSpinWithAdsPerDay;

    private static readonly OldDocument<LuckyWheelDM> Document = new(udPath, CreateDefaultData);

    public static int priceGem => LuckyWheelDI.priceGem;
    public static int MaxSpinFreeInDay => LuckyWheelDI.MaxSpinFreeInDay;

    public static LuckyWheelDM Load() => Document.Load();
    public static void Save(LuckyWheelDM dataModel) => Document.Save(dataModel);
    public static LuckyWheelDM CreateDefaultData() => new();
    public static string GetCategory() => LuckyWheelDI.GetCategory();
    public static int GetNumberSpinnedFreeInDay() => Load().numberSpinnedFreeInDay;
    public static void IncreaseSpinnedFreeInDay() => Document.Change(data => data.numberSpinnedFreeInDay++);
    public static void ResetNewDay() => Save(new());
    public static int GetNumberSpinByAdsToday() => LuckyWheelDI.GetNumberSpinByAdsToday();
    public static void IncreaseSpinByAdsToday() => LuckyWheelDI.IncreaseSpinByAdsToday();
}

public sealed class EndlessModeDM
{
    public int currentStage = 1;
    public int completedToWave;
}

/// <summary>Reads and writes the endless mode progress in the legacy save.</summary>
public static class EndlessModeDI_OBS
{
    public const string udPath = "endless_mode";

    private static readonly OldDocument<EndlessModeDM> Document = new(udPath, CreateDefaultData);

    public static EndlessModeDM Load() => Document.Load();
    public static void Save(EndlessModeDM dataModel) => Document.Save(dataModel);
    public static EndlessModeDM CreateDefaultData() => new();
    public static int GetCurrentStage() => Load().currentStage;
    public static void SetCurrentStage(int stage) => Document.Change(data => data.currentStage = stage);
    public static int GetCompletedToWave() => Load().completedToWave;

    public static void IncreaseCompletedToWave(int currentWave)
    {
        if (GetCompletedToWave() < currentWave) Document.Change(data => data.completedToWave = currentWave);
    }

    /// <summary>Advances to the next stage. Call this method when the player has claimed the reward.</summary>
    public static void SetReceivedReward()
    {
        if (GetCurrentStage() > EndlessStageTable.Rows.Count) Log.Error("Không thể tăng currentStage lớn hơn tổng số stage + 1");
        else Document.Change(data => (data.currentStage, data.completedToWave) = (data.currentStage + 1, 0));
    }
}
