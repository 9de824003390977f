namespace Vantoria;

/// <summary>Names of views that are opened from more than one place.</summary>
public static class ViewIdLibrary
{
    public const string preCampaignBattle = "pre campaign battle";
    public const string gameModeSelector = "game mode selector";
    public const string preEndlessBattle = "pre endless battle";
}
