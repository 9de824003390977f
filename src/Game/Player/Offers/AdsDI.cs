using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

public readonly record struct RemoveAdsForeverChangedData(bool removedAdsForever);

/// <summary>Stores whether the player has paid to remove ads. Rewarded ads are still available.</summary>
public static class AdsDI
{
    private const string remove_ads_forever_key = "remove_ads_forever";

    /// <summary>Emits at every call to <see cref="SetRemovedAdsForeverStatus"/>, even if the status stays the same.</summary>
    public static readonly Subject<RemoveAdsForeverChangedData> onRemoveAdsForeverChanged = new();

    public static bool IsRemovedAdsForever => SaveGame.Default["ads"][remove_ads_forever_key].BoolValue;

    public static void SetRemovedAdsForeverStatus(bool status)
    {
        SaveGame.Default["ads"][remove_ads_forever_key].BoolValue = status;
        onRemoveAdsForeverChanged.Emit(new(status));
    }
}
