/*
 * Builds a scene in which a trial player's money, energy, ships, drones and items can be seen and
 * changed. Payments go through Buy and gifts through Grant, and both end in Refresh, so the screen
 * follows at once. The time buttons go through AdvanceTime, which restarts the TrialPlayer with a
 * later clock and refreshes once the energy has been recovered. The steps call these same methods
 * and compare what the player owns before and after, measuring from whatever state the save is in.
 */
using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;
using Nimbrel.UI;

namespace Vantoria.Gallery;

/// <summary>Gallery page with everything that a player owns, and buttons to change it.</summary>
public static class PlayerPage
{
    private const string Where = "gallery";

    [Scene("Gallery/player"), Tile("item/ships", GalleryPart.Data)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // Sets English only when no language is chosen yet, so a language picked earlier is kept.
        if (LocalizationManager.CurrentLanguageId is null) LocalizationManager.SetLanguage("en");
        // The steps and the time buttons share this one instance, because Restart has to act on
        // the same component that logged the player in.
        var player = new TrialPlayer();
        return
        [
            new SceneObject("page")
            {
                player,
                new GalleryPage
                {
                    About = "Win levels and spend the rewards. Everything is still there after a restart.",
                    Steps =
                    [
                        new("win and spend", WinAndSpend),
                        new("close the game for an hour", () => ComeBackAfterAnHour(player)),
                        new("sleep until tomorrow", () => SleepUntilTomorrow(player)),
                    ],
                },
            },
            new SceneObject("screen")
            {
                new Canvas(),
                Shelf.Backdrop("space_indigo"),
                Balances(),
                Today(player),
                Kit.Tabs("own", UiRect.Fill(14f, 14f, 14f, 366f), "ships",
                    new TabPage("ships", "ships", ShipCards.All),
                    new TabPage("drones", "drones", DroneCards.All),
                    new TabPage("items", $"Items", ItemCells.All)),
            },
        ];
    });

    /// <summary>Pays the price and calls <paramref name="deliver"/>, with the same sound and toast as in the game.</summary>
    internal static void Buy(IReadOnlyCollection<GameItem> price, Func<bool> deliver, string reason, UiText success)
    {
        // TryBuy alone decides the outcome. The toast appears only on success, but the refresh
        // follows in both cases.
        var isDone = Purchase.TryBuy(price, deliver, Where, reason);
        Sounds.Play("UI", isDone ? "Upgrade" : "Error");
        if (isDone) ToastMultiple.Show(success.ToString());
        Refresh();
    }

    /// <summary>
    /// Adds the item without a price. Serves the item cells, the buttons on the balances and the
    /// first step.
    /// </summary>
    internal static void Grant(string itemId, float amount)
    {
        // The toast is built from the list of items really added, not from the arguments, so it
        // also fits an item that turns into others.
        var got = GameItemDI.PlusItem(itemId, amount, Where, "grant").listPlussed;
        ToastMultiple.Show(string.Join("  ", got.Select(item => $"{Icon(item.id)} +{item.amount:#,##0}")));
        Sounds.Play("UI", "Reward");
        Refresh();
    }

    /// <summary>
    /// Gives the rich-text tag for an item's icon. If the table has no icon for the id, the name in
    /// the tag is left empty.
    /// </summary>
    internal static string Icon(string itemId) => $"<sprite={GameItemTable.GetIcon(itemId)?.Name}>";

    /// <summary>
    /// Needs a current scene with a Canvas and throws without one. The VIP picture has no holdings
    /// to listen to, unlike the other AutoRefresh users here, so new points reach it through this
    /// call.
    /// </summary>
    private static void Refresh() => Scenes.Current.Find<Canvas>()!.Object.Refresh();

    private static SceneObject Balances()
    {
        // Energy gets no source of its own here, because the AutoRefresh below writes the label as
        // amount and maximum, such as 20/80.
        var energy = Kit.Balance("energy", null, () => Grant("energy", 10f), UiRect.Center(212f, 48f));
        var amount = energy.Find("text")!.Label();
        // The row takes up 22 to 70 units below the gallery frame, and the panel of Today starts
        // at 92. Move both together.
        return Kit.Group("balances", UiRect.Along(Align.Top, 48f, inset: GalleryFrame.Height + 22f, margin: 30f),
            new HorizontalLayout { Spacing = 20f, Align = Align.Center },
            energy.With(new AutoRefresh(() => amount.Text = $"{EnergyDI.Amount}/{EnergyDI.MaxAmount}", Holdings.OfPlayer.Listen)),
            Kit.Balance("coin", Holdings.OfPlayer, () => Grant("coin", 5000f)),
            Kit.Balance("gem", Holdings.OfPlayer, () => Grant("gem", 100f), UiRect.Center(190f, 48f)));
    }

    private static SceneObject Today(TrialPlayer player)
    {
        // Rewritten in each frame, since the clock and the countdown move on without any change in
        // the holdings.
        var time = Kit.Note("", 25f, UiRect.At(Align.TopLeft, 110f, -58f, 300f, 32f));
        var vip = new Image { KeepsAspect = true };
        var (dayRect, starsRect) = (UiRect.At(Align.TopLeft, 110f, -14f, 200f, 44f), UiRect.At(Align.TopRight, -26f, -18f, 290f, 36f));
        return Kit.Panel("panel", UiRect.Along(Align.Top, 176f, inset: GalleryFrame.Height + 92f, margin: 14f),
            Kit.Group("vip", UiRect.At(Align.TopLeft, 24f, -14f, 76f, 78f),
                vip, new Button { Clicked = { GainVipPoints } }, new ButtonClickEffect_Scale(),
                new AutoRefresh(() => vip.Sprite = VipTable.GetVipIcon(VipDI.GetCurrentLevel()))),
            Kit.LiveText(() => new UiText("day x", OpenGameDI.NumberOfDayOpenGame), 38f, dayRect, align: Align.Left),
            time.With(new EveryFrame(() => time.Label().Text = $"{Clock.Now:HH:mm}   {NextEnergy()}")),
            TimeButton($"+1 hour", TimeSpan.FromHours(1), "item/clock", UiRect.At(Align.BottomLeft, 22f, 16f, 156f, 60f)),
            TimeButton($"Next day", TimeSpan.FromDays(1), "item/calendar", UiRect.At(Align.BottomLeft, 188f, 16f, 166f, 60f)),
            Kit.LiveText(() => $"<sprite=ui/star_full> {CampaignLevelDI.GetTotalStarReached()}", 30f, starsRect, align: Align.Right),
            WinButton());

        SceneObject TimeButton(UiText words, TimeSpan time, string icon, UiRect at) =>
            Kit.Button(words, () => AdvanceTime(player, time), Tone.Blue, at, icon, 27f);
    }

    /// <summary>
    /// Checks unlimited energy first, as it makes the countdown pointless. The text is empty when
    /// the energy is full, and also while no EnergyManager is alive to ask.
    /// </summary>
    private static string NextEnergy()
    {
        if (EnergyDI.IsInfiniteEnergy) return $"{Icon("infinite_energy_forever")} free";
        if (EnergyDI.Amount >= EnergyDI.MaxAmount || !EnergyManager.Instance.IsAlive()) return "";
        // A recovery that is already due counts as 0 instead of a negative time. 125 seconds read
        // 2:05, and an hour reads 60:00 because there is no field for hours.
        var seconds = Math.Max(0, EnergyManager.Instance.GetTimeRemainingToRecovery());
        return $"{Icon("energy")} +{EnergyManager.Instance.m_amountEnergyPerRecovery} in {seconds / 60}:{seconds % 60:00}";
    }

    private static SceneObject WinButton()
    {
        var button = Kit.Button($"Win", Win, at: UiRect.At(Align.BottomRight, -20f, 14f, 290f, 96f), size: 38f).WithGreyEffect();
        var (words, grey) = (button.Label(), button.Require<GreyEffect>());
        return button.With(new AutoRefresh(() =>
        {
            // Read again at each refresh, so that after a win the button moves on to the next
            // level and its energy price.
            var level = CampaignLevelDI.MaxLevelCanPlay;
            words.Text = $"Win level {level}  {Icon("energy")}{CampaignLevelDI.GetEnergyOfLevel(level)}";
            grey.IsGrey = !Purchase.IsEnough([EnergyOf(level)]);
        }, Holdings.OfPlayer.Listen));
    }

    /// <summary>
    /// Used for both the grey state and the payment, so the button judges the same price that Win
    /// charges.
    /// </summary>
    private static GameItem EnergyOf(int level) => new("energy", CampaignLevelDI.GetEnergyOfLevel(level));

    private static void Win()
    {
        // Kept in a local so that the price, the reward and the completed level all belong to the
        // same level, even after the win has raised the maximum.
        var level = CampaignLevelDI.MaxLevelCanPlay;
        var reward = new List<GameItem> { new("coin", CampaignLevelTable.GetRewardByDifficult(level, DifficultType.Easy)) };
        // A level without a first-win reward gives null, which counts as an empty list. Clones are
        // added so that merging amounts cannot change the table's own items.
        foreach (var item in CampaignLevelTable.GetListFirstWinReward(level) ?? []) reward.AddItemMerge(item.Clone());
        // Winning is modelled as a purchase: energy is the price, and the delivery marks the level
        // as completed and adds the reward. The result of adding the reward tells TryBuy whether
        // the delivery worked.
        Buy([EnergyOf(level)], () =>
        {
            CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
            return GameItemDI.PlusListItem(reward, Where, "win").success;
        }, "fight", $"{string.Join("  ", reward.Select(item => $"{Icon(item.id)} +{item.amount:#,##0}"))}");
    }

    private static void GainVipPoints()
    {
        VipDI.PlusPoint(100);
        ToastMultiple.Show($"VIP {VipDI.GetCurrentLevel()}: {VipTable.GetTextProgressByVipPoint(VipDI.GetCurrentPoint())}");
        Refresh();
    }

    private static void AdvanceTime(TrialPlayer player, TimeSpan time)
    {
        // Taken before the restart, because ShowResult can tell recovered energy and a new day
        // only by comparing with the old values.
        var (energy, day) = (EnergyDI.Amount, OpenGameDI.NumberOfDayOpenGame);
        player.Restart(time);
        // The routine runs on the player component, which stays in place while Restart replaces
        // the EnergyManager.
        player.StartRoutine(ShowResult());

        IEnumerator ShowResult()
        {
            // The restarted EnergyManager needs two frames to add the recovered energy.
            yield return null;
            yield return null;
            Refresh();
            // A rise from 20 to 80 is shown as +60. Without a rise the text says full.
            var news = EnergyDI.Amount > energy ? $"{Icon("energy")} +{EnergyDI.Amount - energy}" : $"{Icon("energy")} full";
            ToastMultiple.Show(OpenGameDI.NumberOfDayOpenGame > day ? $"A new day  {news}" : news);
        }
    }

    private static IEnumerator WinAndSpend()
    {
        // The save is kept between runs, so the checks compare with these starting values instead
        // of fixed numbers.
        var (level, coins) = (CampaignLevelDI.MaxLevelCompleted, MoneyDI.Coin);
        Grant("energy", 30f);
        // Counts from 1 so that level + i is the level expected after each win: from level 4, the
        // wins must reach 5, 6 and 7.
        for (var i = 1; i <= 3; i++)
        {
            Win();
            Expect.Equal(level + i, CampaignLevelDI.MaxLevelCompleted, "the level reached");
            yield return new WaitRealSeconds(0.4f);
        }
        Expect.That(MoneyDI.Coin > coins, "won levels to pay coins");
        // Takes the first ship still locked. When the player owns them all, the step ends here
        // without the purchase checks.
        var ship = ShipTable.Rows.Find(row => !ShipDI.IsShipUnlocked(row.Id));
        if (ship is null) yield break;
        // Read again, because the wins have added coins since the first reading.
        coins = MoneyDI.Coin;
        // Asks for one coin more than the player has, so the purchase must fail and leave both
        // ship and coins unchanged.
        Buy([new("coin", coins + 1f)], () => ShipDI.UnlockShip(ship.Id), "unlock", $"bought on credit");
        Expect.That(!ShipDI.IsShipUnlocked(ship.Id) && MoneyDI.Coin == coins, "nothing to be sold on credit");
        // The price is the whole balance instead of the ship's listed price. This tests the limit
        // where price and balance are equal, and must leave exactly 0.
        Buy([new("coin", coins)], () => ShipDI.UnlockShip(ship.Id), "unlock", "unlock ship success");
        Expect.That(ShipDI.IsShipUnlocked(ship.Id) && MoneyDI.Coin == 0f, "the ship to be sold for all coins");
    }

    private static IEnumerator ComeBackAfterAnHour(TrialPlayer player)
    {
        // A fixed start makes the result predictable: the hour has to add 60 to reach the 80
        // checked below.
        EnergyDI.Amount = 20;
        GameItemDI.PlusItem("boom", 1f);
        var before = Owned();
        // Must come before the clock is moved, so that the hour is measured from this moment.
        EnergyDI.SetLastTimeRecovery();
        AdvanceTime(player, TimeSpan.FromHours(1));
        // Leaves time for the two frames that ShowResult waits for the EnergyManager.
        yield return new WaitRealSeconds(0.5f);
        Expect.Equal(before, Owned(), "what the player owns");
        Expect.Equal(80, EnergyDI.Amount, "the energy after an hour");

        // Energy is left out because it is meant to change. The ship ids are joined into one
        // string, so that the tuples compare them by content and not by list reference.
        static (float, float, int, string) Owned() =>
            (MoneyDI.Coin, GameItemDI.GetAmount("boom"), CampaignLevelDI.GetTotalStarReached(), string.Join(" ", ShipDI.GetListShipUnlocked()));
    }

    private static IEnumerator SleepUntilTomorrow(TrialPlayer player)
    {
        var day = OpenGameDI.NumberOfDayOpenGame;
        // Makes today's count differ from zero, so that the 0 expected below shows the new day has
        // reset it.
        EnergyDI.IncreaseBoughtWithGemToday();
        AdvanceTime(player, TimeSpan.FromDays(1));
        yield return new WaitRealSeconds(0.5f);
        Expect.Equal((day + 1, 0), (OpenGameDI.NumberOfDayOpenGame, EnergyDI.BoughtWithGemToday), "the day, and the energy bought on it");
    }
}
