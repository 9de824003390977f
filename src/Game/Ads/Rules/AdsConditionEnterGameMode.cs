/*
 * Keeps static totals that outlive the component and return to zero only through Statics.OnReset.
 * Each instance subscribes on waking until it is destroyed, so keep just one alive, or a battle is
 * counted more than once.
 */
using Nimbrel.AdsSystem;

namespace AdsSystem;

/// <summary>Counts the battles of each mode since the game started, for <see cref="AdsBetweenBattles"/>. Never forbids ads itself.</summary>
public sealed class AdsConditionEnterGameMode : AdsCondition
{
    static AdsConditionEnterGameMode() => Statics.OnReset(() => totalEnterCampaign = totalEnterEndless = totalEnterBoss = 0);

    public static int totalEnterCampaign { get; private set; }
    public static int totalEnterEndless { get; private set; }
    public static int totalEnterBoss { get; private set; }

    public override bool CanShow() => true;

    protected override void OnWake() => GlobalStream.Battle.onEnterGameMode.SubscribeUntilDestroy(Count, this);

    private static void Count(GameModeType mode)
    {
        // A mode without a case here leaves the totals unchanged.
        switch (mode)
        {
            case GameModeType.Campaign: totalEnterCampaign++; break;
            case GameModeType.Endless: totalEnterEndless++; break;
            case GameModeType.BossBattle: totalEnterBoss++; break;
        }
    }
}
