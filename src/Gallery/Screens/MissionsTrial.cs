/*
 * Builds three gallery pages that open the same missions view, each on a different tab. On
 * opening, a page grants progress if the save has none yet, then shows the view, the tab and the
 * top bar. The steps press the collect buttons of the rows and compare money or level before and
 * after. Progress and money live in static classes that the pages and the views both use, so a
 * step can prepare its case there and then act through the view.
 */
using System.Collections;
using Vantoria.Content.UI;
using Vantoria.Missions;

namespace Vantoria.Gallery;

/// <summary>Gallery pages that show the menu's missions. They use a separate save, which has rewards to collect.</summary>
public static class MissionsTrial
{
    /// <summary>
    /// Limits the product of level and difficulty step in GrantProgress, so harder difficulties get
    /// fewer completed levels.
    /// </summary>
    private const int LevelsWon = 12;

    [Scene("Gallery/collect missions"), Tile("item/mission", GalleryPart.Screens)]
    public static readonly SceneTemplate Daily = Page(MissionsLook.Daily, "Collect what is done, and come back tomorrow for new missions.",
        new("collect every mission", CollectAll), new("let a day pass", Tomorrow));

    [Scene("Gallery/collect achievements"), Tile("item/trophy", GalleryPart.Screens)]
    public static readonly SceneTemplate Achievements = Page(MissionsLook.Achievements, "Collect one level after another.",
        new GalleryStep("collect every reward", CollectAchievements));

    [Scene("Gallery/collect lanterns"), Tile("item/special_mission_1", GalleryPart.Screens)]
    public static readonly SceneTemplate Special = Page(MissionsLook.Special, "Collect the items for this level, and see the reward of the next one.",
        new GalleryStep("find enough and collect", CollectSpecial));

    /// <summary>
    /// Looks the tabs up anew on each access. Page opens the missions view before it uses this.
    /// </summary>
    private static Nimbrel.ViewTabSystem.ViewTab Tabs =>
        ViewResources.Instance.Require<ViewAnim>("missions").Object.GetInChildren<Nimbrel.ViewTabSystem.ViewTab>()!;

    private static SceneTemplate Page(string tab, string about, params GalleryStep[] steps) => MenuPart.Page("space_indigo", about, () =>
    {
        // GrantProgress starts the special mission, so a started mission marks a save that already
        // has its progress. Without the test, opening another of these pages would add the
        // progress and claim rewards a second time.
        if (!SpecialMissionDI.IsMissionStarted) GrantProgress();
        MenuPart.Open("missions");
        Tabs.Open(tab);
        MainTopBarManager.Open();
    }, steps);

    private static IEnumerator CollectAll()
    {
        // Adds the full required amount on top of any progress already made, so each of today's
        // missions reaches its target.
        foreach (var id in DailyMissionDI.GetListMissionToday()) DailyMissionDI.PlusProgressPure(id, DailyMissionTable.GetRequest(id));
        var rows = ViewResources.Instance.Require<DailyMissionViewManager>("daily mission").listRowUI;
        var (coins, claimed) = (MoneyDI.Coin, 0);
        // ToList fixes the selection before the first click, because collecting changes the status
        // that the filter reads. Rows collected earlier are left out and so do not count towards
        // the expected coins.
        foreach (var row in rows.Where(row => row.ReceiveStatus == ReceiveStatus.CanReceive).ToList())
        {
            row.ButtonCollect.Click();
            // The second click is deliberate: claimed grows by one reward per row, so the coin
            // check fails if a reward is paid twice.
            row.ButtonCollect.Click();
            claimed += DailyMissionTable.GetRewardCoinAmount(row.Id);
            yield return new WaitRealSeconds(0.4f);
        }
        Expect.Equal(coins + claimed, MoneyDI.Coin, "the coins after collecting each reward once");
        var gems = MoneyDI.Gem;
        // The row for the final reward comes after the loop, when the single missions have been
        // collected. It pays gems, not coins.
        Tabs.Object.GetInChildren<DailyMissionSpecialRowUI>()!.ButtonCollect.Click();
        Expect.Equal(gems + DailyMissionDI.rewardFinalGemAmount, MoneyDI.Gem, "the gems");
        yield return new WaitRealSeconds(1f);
    }

    private static void Tomorrow()
    {
        // Taken before the clock moves, since the old list is needed to show that the new one
        // shares no mission with it.
        var today = DailyMissionDI.GetListMissionToday();
        Scenes.Find<TrialPlayer>()!.Wait(TimeSpan.FromDays(1));
        // Runs the change of day at once, so that the next line already reads the new missions.
        DayChange.RunIfNewDay();
        Expect.That(!DailyMissionDI.GetListMissionToday().Intersect(today).Any(), "new missions");
    }

    private static IEnumerator CollectAchievements()
    {
        var rows = ViewResources.Instance.Require<AchievementViewManager>("achievement").listRowUI;
        // Searches from the start after each collection, because the same achievement may have a
        // further level ready. The loop ends when Find returns null.
        while (rows.Find(row => row.CanReceiveReward) is { } row)
        {
            var gems = MoneyDI.Gem;
            row.ButtonCollect.Click();
            Expect.That(MoneyDI.Gem > gems, "gems for each level");
            yield return new WaitRealSeconds(0.3f);
        }
        // Asks the stored data as well, so a reward that no row offers would still be noticed.
        Expect.That(!AchievementDI.HasAnyRewardCanReceive(), "nothing left to collect");
    }

    private static IEnumerator CollectSpecial()
    {
        SpecialMissionDI.PlusItem(1000);
        var panel = Tabs.Object.GetInChildren<SpecialMissionInfoBigView>()!;
        // Read after the items are added and before the click, so the check measures only what
        // collecting does.
        var level = SpecialMissionDI.CurrentLevel;
        // The items were added directly to the stored data, so the panel is refreshed before its
        // button is used.
        panel.UpdateUI();
        yield return new WaitRealSeconds(1f);
        panel.buttonCollect.Click();
        Expect.Equal(level + 1, SpecialMissionDI.CurrentLevel, "the mission's level");
        yield return new WaitRealSeconds(1f);
        PopupRewardsReceivedManager.Instance.viewAnim.Close();
    }

    private static void GrantProgress()
    {
        // Completes a level when level times (difficulty value + 1) is at most 12. Value 0 gives
        // levels 1 to 12, value 1 gives 1 to 6 and value 2 gives 1 to 4.
        for (var level = 1; level <= LevelsWon; level++)
            foreach (var difficult in Enum.GetValues<DifficultType>())
                if (level * ((int)difficult + 1) <= LevelsWon) CampaignLevelDI.SetLevelCompleted(level, difficult);
        DroneDI.UnlockDrone("drone_1");
        AchievementDI.PlusProgressPure("achie_kill", 3412f);
        AchievementDI.PlusProgressPure("achie_win", 14f);
        // Comes before the items are added, so that they count for a started mission. It also sets
        // the state by which Page recognises a prepared save.
        SpecialMissionDI.StartIfDue();
        SpecialMissionDI.PlusItem(7);
        var today = DailyMissionDI.GetListMissionToday();
        // The first four missions get their full amount and later ones 60 percent, rounded down: a
        // request of 8 gets 4.
        for (var i = 0; i < today.Count; i++)
            DailyMissionDI.PlusProgressPure(today[i], MathF.Floor(DailyMissionTable.GetRequest(today[i]) * (i < 4 ? 1f : 0.6f)));
        // Claims two of the four finished missions, so the page shows claimed, collectable and
        // unfinished rows together when there are more than four.
        foreach (var id in today.Take(2)) DailyMissionDI.ClaimMissionReward(id);
    }
}
