using AdsSystem;
using Nimbrel.AdsSystem;

namespace Vantoria.Battle;

/// <summary>Decides when an interstitial ad is shown between two battles.</summary>
public static class AdsBetweenBattles
{
    /// <summary>Shows an ad if one is due. The caller must wait for the token before it leaves the battle.</summary>
    public static WaitToken<ShowInterstitialResult> CheckAndShowInter(GameModeType mode, BattleState battleState, string reason) =>
        IsDue(mode, battleState) && AdsManager.Instance is not null
            ? AdsManager.Interstitial.Show(Where(mode), reason)
            : WaitToken<ShowInterstitialResult>.CreateHasResulted(ShowInterstitialResult.NotEnoughCondition);

    private static bool IsDue(GameModeType mode, BattleState battleState) => mode switch
    {
        GameModeType.Campaign => AdsConditionEnterGameMode.totalEnterCampaign % GameConfigLibrary.interEveryXCamp == 0
            && CampaignLevelDI.MaxLevelCompleted >= GameConfigLibrary.campLevelEnableInter
            && (battleState != BattleState.Lose || CampaignLevelDI.MaxLevelCompleted >= GameConfigLibrary.campLevelEnableInterWhenLose),
        GameModeType.Endless => AdsConditionEnterGameMode.totalEnterEndless % GameConfigLibrary.interEveryXEndless == 0,
        GameModeType.BossBattle => AdsConditionEnterGameMode.totalEnterBoss % GameConfigLibrary.interEveryXBoss == 0,
        _ => false,
    };

    private static string Where(GameModeType mode) => mode switch
    {
        GameModeType.Endless => "endless mode",
        GameModeType.BossBattle => "boss mode",
        _ => "campaign mode",
    };
}
