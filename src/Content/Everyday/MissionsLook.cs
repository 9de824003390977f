using Nimbrel.ViewTabSystem;
using Vantoria.Missions;

namespace Vantoria.Content.UI;

/// <summary>Menu page with tabs for the daily missions, the achievements and the weekly special mission.</summary>
public static class MissionsLook
{
    public const string TabsId = "missions", Daily = "daily", Achievements = "achievement", Special = "special";

    internal static readonly LiveCondition CanClaimDaily = new(
        () => DailyMissionDI.HasAnyMissionRewardCanReceive() || DailyMissionDI.CanReceiveFinalReward(),
        changed => Disposables.Of(
            DailyMissionDI.onProgressChanged.Subscribe(_ => changed()), DailyMissionDI.onReceivedMissionReward.Subscribe(_ => changed()),
            DailyMissionDI.onReceivedFinalReward.Subscribe(changed), DailyMissionDI.onResetNewDay.Subscribe(changed)));

    internal static readonly LiveCondition CanClaimAchievement = new(AchievementDI.HasAnyRewardCanReceive, changed => Disposables.Of(
        AchievementDI.onProgressChanged.Subscribe(_ => changed()), AchievementDI.onReceivedReward.Subscribe(_ => changed())));

    internal static readonly LiveCondition CanClaimSpecial = new(() => SpecialMissionDI.CanReceiveReward, ListenToSpecial);

    internal static readonly LiveCondition CanClaimAny = new(() => CanClaimDaily.IsMet() || CanClaimAchievement.IsMet() || CanClaimSpecial.IsMet(),
        changed => Disposables.Of(CanClaimDaily.Listen!(changed), CanClaimAchievement.Listen!(changed), CanClaimSpecial.Listen!(changed)));

    [Template("View/missions")]
    public static readonly Template<ViewAnim> View = new(() =>
    {
        var tabs = Kit.Tabs(TabsId, UiRect.Fill(24f, 0f, 24f, 96f), Daily,
            new TabPage(Daily, "daily", () => Page("daily mission"), "item/calendar", Dot: CanClaimDaily),
            new TabPage(Achievements, "achievement", () => Page("achievement"), "item/trophy", Dot: CanClaimAchievement),
            new TabPage(Special, "special", () => Page("special mission"), "item/special_mission_1", Dot: CanClaimSpecial));
        var special = tabs.Require<ViewTab>().GetTab(Special)!.button!.Object;
        return Kit.Page("missions", Kit.PageView(), tabs, new SceneObject("special")
        {
            new AutoRefresh(() =>
            {
                special.Active = SpecialMissionDI.IsMissionStarted;
                if (special.Active) special.Icon().Sprite = GameItemTable.GetIcon(SpecialMissionDI.MissionItemId);
            }, ListenToSpecial),
        });
    });

    internal static Disposable ListenToSpecial(Action changed) => Disposables.Of(
        SpecialMissionDI.onResetMission.Subscribe(changed), SpecialMissionDI.onCompleteLevel.Subscribe(changed),
        SpecialMissionDI.onMissionProgressChanged.Subscribe(_ => changed()));

    private static SceneObject Page(string view) => ViewResources.Instance.Require<ViewAnim>(view).Object;

    /// <summary>Returns the list for daily missions or achievements. It starts at its top, where the claimable rewards are.</summary>
    internal static SceneObject List(UiRect at)
    {
        const float BarWidth = 16f;
        // The scroll bar needs space to the right of the rows.
        at.OffsetMax += new Vector2(BarWidth, 0f);
        return Kit.List(at, new VerticalLayout { Spacing = 12f, Padding = new Padding(0f, 20f, BarWidth, 2f), ChildWidth = ChildSize.Expand })
            .With(new StartsAtTop());
    }
}
