using System.Collections;
using System.Globalization;
using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.TutorialSystem;
using Vantoria.Missions;
using Vantoria.OldSaves;

namespace UI.ConvertSaveGame;

// What lay where, and where it lies now. Each row is on its own: one that cannot be read takes no other with it.
public sealed partial class PopupConvertSaveGame
{
    private static readonly Func<PopupConvertSaveGame, IEnumerator>[] Groups =
    [
        x => x.ConvertAchievement(), x => x.ConvertAds(), x => x.ConvertBossMode(), x => x.ConvertCampaignLevel(), x => x.ConvertCampaignPass(),
        x => x.ConvertDailyMission(), x => x.ConvertDailyReward(), x => x.ConvertDrone(), x => x.ConvertEndlessMode(), x => x.ConvertEnergy(),
        x => x.ConvertLanguage(), x => x.ConvertLuckyWheel(), x => x.ConvertMoney(), x => x.ConvertOpenGame(), x => x.ConvertPriceAds(),
        x => x.ConvertRateGame(), x => x.ConvertSetting(), x => x.ConvertShip(), x => x.ConvertShopPackIap(), x => x.ConvertShopPackSubscription(),
        x => x.ConvertSpecialMission(), x => x.ConvertTimeOnline(), x => x.ConvertVip(), x => x.ConvertTutorial(),
        x => x.ConvertUserEventHistory_Date(), x => x.ConvertUserEventHistory_Total(), x => x.ConvertMobileNotification(),
        x => x.ConvertGameItem("normal"), x => x.ConvertGameItem("evolution_stone"), x => x.ConvertGameItem("ticket_use_ship"),
        x => x.ConvertGameItem("chest"), x => x.ConvertGameItem("special_mission"), x => x.ConvertGameItem("chest_evolution_stone"),
    ];

    private static Database Save => SaveGame.Default;

    private IEnumerator ConvertAchievement() => ConvertThings("achievement", "achievement", new(5, 5, 1), old =>
    {
        if (!AchievementTable.DictRow.ContainsKey(old.id)) return;
        var node = Save["achievement"]["list_achievement_data"][old.id];
        node.Put("progress", old.Record.Float("progress"));
        node.Put("received_reward_to_level", old.Record.Int("receivedRewardToLevel"));
    });

    private IEnumerator ConvertAds() => ConvertDocument("ads", "remove ads title", (old, node) =>
        node.Put("remove_ads_forever", old.Bool("removedAdsForever")));

    private IEnumerator ConvertBossMode() => ConvertThings("boss_mode", "boss mode", new(5, 4, 1), old =>
    {
        if (!BossModeTable.DictRow.ContainsKey(OldId.Number(old.id))) return;
        var node = Save["boss_mode"]["list_level_data"][OldId.Number(old.id)];
        node.Put("easy_gem_dropped", old.Record.Int("easyGemDropped"));
        node.Put("medium_gem_dropped", old.Record.Int("mediumGemDropped"));
        node.Put("hard_gem_dropped", old.Record.Int("hardGemDropped"));
        PutWins(node, old.Record);
    });

    private IEnumerator ConvertCampaignLevel() => ConvertThings("campaign_level", "campaign", new(5, 10, 1, IsRoundedDown: true), old =>
    {
        var level = OldId.Number(old.id);
        if (!CampaignLevelTable.DictRow.ContainsKey(level)) return;
        var node = Save["campaign_level"]["list_level_data"][level];
        // More than what was played here meanwhile, never less.
        if (PutWins(node, old.Record) && CampaignLevelDI.MaxLevelCompleted < level) CampaignLevelDI.MaxLevelCompleted = level;
    });

    private IEnumerator ConvertCampaignPass() => ConvertThings("campaign_pass", "campaign pass", new(3, 3, 1), old =>
    {
        var chapter = OldId.Number(old.id);
        if (!CampaignPassLevelTable.DictRow.TryGetValue(chapter, out var levels)) return;
        var node = Save["campaign_pass"]["list_chapter_data"][chapter];
        node.Put("premium_unlocked", old.Record.Bool("premiumUnlocked"));
        node.PutList("list_normal_reward_received", old.Record.Ints("listNormalRewardReceived").Where(levels.ContainsKey));
        node.PutList("list_premium_reward_received", old.Record.Ints("listPremiumRewardReceived").Where(levels.ContainsKey));
    });

    private IEnumerator ConvertDailyMission()
    {
        yield return ConvertDocument("daily_mission", "missions", (old, node) =>
        {
            node.Put("received_reward_final", old.Bool("receivedRewardFinal"));
            node.PutList("list_mission_id_in_day", old.Texts("listMission").Select(id => id.ToLowerInvariant()).Where(DailyMissionTable.DictRow.ContainsKey));
        });
        if (Things("daily_mission", "missions").Count > 0) Save["daily_mission"]["list_mission_data"].DeleteAllChild();
        yield return ConvertThings("daily_mission", "missions", new(3, 3, 0), old =>
        {
            if (!DailyMissionTable.DictRow.ContainsKey(old.id)) return;
            var node = Save["daily_mission"]["list_mission_data"][old.id];
            node.Put("received_reward", old.Record.Bool("receivedReward"));
            node.Put("progress", old.Record.Float("progress"));
        });
    }

    private IEnumerator ConvertDailyReward() => ConvertDocument("daily_reward", "daily reward", (old, node) =>
    {
        node.Put("received_to_day", old.Int("receivedToDay"));
        node.Put("last_date_received", old.Time("lastDateReceived"));
    });

    private IEnumerator ConvertDrone() => ConvertThings("drone", "drones", new(2, 2, 1), old =>
    {
        if (!DroneTable.DictRow.ContainsKey(old.id)) return;
        var node = Save["drone"]["list_drone_data"][old.id];
        node["unlocked"].BoolValue = true;
        // One without power would do no damage.
        node["power_level"].IntValue = 1;
        node.Put("power_level", LevelOf(old.Record, "powerLevel", DroneDI.maxPowerLevel));
    });

    private IEnumerator ConvertEndlessMode() => ConvertDocument("endless_mode", "endless mode", (old, node) =>
    {
        var (stage, last) = (old.Int("currentStage"), EndlessStageTable.Rows.Count + 1);
        if (stage is > 0) node.Put("current_stage", Math.Min(stage.Value, last));
        node.Put("completed_to_wave", stage > last ? 0 : old.Int("completedToWave"));
    });

    private IEnumerator ConvertEnergy() => ConvertDocument("energy", "items", (old, node) =>
    {
        node.Put("amount", old.Amount("energy"));
        node.Put("last_time_recovery", old.Time("lastTimeRecovery"));
        node.Put("infinite_forever", old.Bool("infiniteEnergyForever"));
        node.Put("infinite_expiration_time", old.Time("infiniteEnergyExpirationTime"));
        node.Put("time_of_record", old.Time("timeOfRecord"));
        node.Put("bought_with_gem_today", old.Int("boughtWithGemToday"));
    });

    private IEnumerator ConvertLanguage() => ConvertDocument("language", "settings", (old, node) =>
        node.Put("language_id", old.Text("languageId")));

    private IEnumerator ConvertLuckyWheel() => ConvertDocument("lucky_wheel", "lucky wheel", (old, node) =>
        node.Put("number_spinned_free_in_day", old.Int("numberSpinnedFreeInDay")));

    private IEnumerator ConvertMoney()
    {
        Try("coins", () => Save["money"].Put("coin", save.Money("coin")));
        Try("coins", () => Save["money"].Put("gem", save.Money("gem")));
        PlusProgress(1f);
        yield break;
    }

    private IEnumerator ConvertOpenGame() => ConvertDocument("open_game", "settings", (old, node) =>
    {
        node.Put("number_of_time_open_game", old.Int("numberOfTimeOpenGame"));
        node.Put("number_of_day_open_game", old.Int("numberOfDayOpenGame"));
    });

    private IEnumerator ConvertPriceAds() => ConvertDocument("price_system/price_ads", "shop", (old, _) =>
    {
        // Of two with one key the first one counted.
        foreach (var goods in old.Records("listBuyWithAdsInfo").Where(x => x.Text("key") is not null).DistinctBy(x => x.Text("key")))
        {
            var node = Save["price_system"]["price_ads"]["list_buy_with_ads_info"][goods.Text("key")!];
            node.Put("ads_watched", goods.Int("adsWatched"));
            node.Put("purchased", goods.Int("purchased"));
        }
    });

    private IEnumerator ConvertRateGame() => ConvertDocument("rate_game", "settings", (old, node) => node.Put("open_count", old.Int("openCount")));

    private IEnumerator ConvertSetting() => ConvertDocument("setting", "settings", (old, node) => node.Put("bloom", old.Int("bloom")));

    private IEnumerator ConvertShip() => ConvertThings("game_item/ship", "ships", new(2, 2, 1), old =>
    {
        if (!ShipTable.DictRow.ContainsKey(old.id)) return;
        var node = Save["ship"]["list_ship_data"][old.id];
        node["unlocked"].BoolValue = true;
        // The older ships knew no evolution, which begins with its first level.
        node["evolution_level"].IntValue = Math.Max(node["evolution_level"].IntValue, ShipDI.defaultEvolutionLevel);
        node["power_level"].IntValue = ShipDI.defaultPowerLevel;
        node.Put("power_level", LevelOf(old.Record, "powerLevel", ShipUpgradePowerTable.GetMaxPowerLevel(old.id)));
        node.Put("max_bullet_level", LevelOf(old.Record, "maxBulletLevel", ShipUpgradeBulletTable.GetMaxMaxBulletLevel(old.id)));
    });

    private IEnumerator ConvertShopPackIap() => ConvertThings("shop_pack_iap", "packs", new(3, 3, 1), old =>
    {
        var node = Save["shop_pack_iap"]["list_pack_data"][old.id];
        node.Put("is_started", old.Record.Bool("isStarted"));
        node.Put("start_time", old.Record.Time("startTime"));
        node.Put("expiration_time", old.Record.Time("expirationTime"));
        node.Put("purchase_time", old.Record.Time("purchaseTime"));
    });

    private IEnumerator ConvertShopPackSubscription() => ConvertThings("shop_pack_subscription", "packs", new(3, 3, 1), old =>
    {
        var node = Save["shop_pack_subscription"]["list_pack_data"][old.id];
        node.Put("time_start", old.Record.Time("timeStart"));
        node.Put("time_end", old.Record.Time("timeEnd"));
        node.Put("is_active", old.Record.Bool("isActive"));
        node.Put("last_time_received_reward", old.Record.Time("lastTimeReceivedReward"));
    });

    private IEnumerator ConvertSpecialMission() => ConvertDocument("special_mission", "special mission", (old, node) =>
    {
        // Without an item that enemies can drop, a new mission begins by itself.
        if (old.Text("missionItemId")?.ToLowerInvariant() is not { } item || GameItemTable.GetRowById(item)?.Type != GameItemType.SpecialMission) return;
        node.Put("mission_item_id", item);
        node.Put("start_time", old.Time("startTime"));
        node.Put("current_level", LevelOf(old, "currentLevel", SpecialMissionTable.Rows.Count + 1));
        node.Put("progress", old.Int("progress"));
    });

    private IEnumerator ConvertTimeOnline() => ConvertDocument("time_online", "missions", (old, node) =>
    {
        node.Put("time_online_in_day", old.Int("timeOnlineInDay"));
        // With no mission left for today, a new day begins.
        if (DailyMissionDI.GetListMissionToday().Count > 0) node.Put("day_of_record", old.Time("dayOfRecord"));
        else if (node.HasChild("day_of_record")) node.DeleteChild("day_of_record");
    });

    private IEnumerator ConvertVip() => ConvertDocument("vip", "shop", (old, node) =>
    {
        node.Put("point", old.Amount("point"));
        node.Put("point_increase_in_day", old.Int("pointIncreaseInDay"));
        node.Put("time_point_increase_in_day", old.Time("timePointIncreaseInDay"));
        node.Put("last_time_received_daily_reward", old.Time("lastTimeReceiveDailyReward"));
        node.PutList("list_level_received_reward", old.Ints("listLevelReceivedReward"));
    });

    private IEnumerator ConvertTutorial()
    {
        yield return ConvertDocument("tutorial", "settings", (old, node) =>
        {
            if (old.Text("lastTutorialIdCompleted") is { } last && TutorialTable.GetRowById(TutorialDI.DefaultCategory, last) is not null)
                node["list_last_completed"].Put(TutorialDI.DefaultCategory, last);
        });
        // Whoever has won a level needs no lessons, whatever they were called.
        if (CampaignLevelDI.MaxLevelCompleted > 0) SafeCall.Run(TutorialDI.SetAllCompleted);
    }

    private IEnumerator ConvertUserEventHistory_Date() => ConvertCounters(save.EventsByDay, new(3, 3, 1), Save["user_event_history"]["date"],
        row => DateFormats.TryParse(row["date"] as string, out var day) ? day.ToString(DateFormats.Date, CultureInfo.InvariantCulture) : null);

    private IEnumerator ConvertUserEventHistory_Total() =>
        ConvertCounters(save.EventTotals, new(2, 2, 1), Save["user_event_history"], _ => "total");

    private IEnumerator ConvertMobileNotification()
    {
        Try("settings", () =>
        {
            if (SaveGameObs.PlayerPrefs.LoadString(MobileNotificationDI_OBS.m_path) is not { Length: > 0 } text) return;
            foreach (var old in OldRecord.Parse(text).Records("listAndroidScheduled"))
            {
                if (old.Text("id") is not { } id || old.Time("fireTime") is not { } fireTime) continue;
                var node = SaveGame.Shared["mobile_notification"]["list_android_scheduled"][id];
                node.Put("fire_time", fireTime);
                node.Put("show_when_game_running", old.Bool("showWhenGameRunning"));
                node.Put("repeats", old.Bool("repeats"));
            }
        });
        PlusProgress(1f);
        yield break;
    }

    private IEnumerator ConvertGameItem(string itemCategory) => ConvertThings("game_item/" + itemCategory, "items", new(1, 1, 1), old =>
        Save["game_item"][itemCategory].Put(old.id, old.Amount));

    /// <summary>Answers whether the level was won at all.</summary>
    private static bool PutWins(SGNode node, OldRecord old)
    {
        bool?[] wins = [old.Bool("easyCompleted"), old.Bool("mediumCompleted"), old.Bool("hardCompleted")];
        node.Put("easy_completed", wins[0]);
        node.Put("medium_completed", wins[1]);
        node.Put("hard_completed", wins[2]);
        return wins.Contains(true);
    }

    /// <summary>A level below the first is none, and today's tables end at the highest.</summary>
    private static int? LevelOf(OldRecord old, string member, int max) => old.Int(member) is > 0 and var level ? Math.Min(level, max) : null;

    private IEnumerator ConvertDocument(string id, string what, Action<OldRecord, SGNode> write)
    {
        Try(what, () =>
        {
            if (save.Document(id) is { Length: > 0 } text) write(OldRecord.Parse(text), Save[id.Split('/')[0]]);
        });
        PlusProgress(1f);
        yield break;
    }

    private IEnumerator ConvertThings(string category, string what, Share share, Action<OldThing> write) =>
        ConvertAll(Things(category, what), what, share, write);

    private List<OldThing> Things(string category, string what)
    {
        List<OldThing> things = [];
        Try(what, () => things = save.Things(category));
        return things;
    }

    /// <summary>Events whose names differ only in blanks and case, or in how a missing parameter was written, are one.</summary>
    /// <param name="keyOf">Where below the root an event belongs; none for one that belongs nowhere.</param>
    private IEnumerator ConvertCounters(List<ResultRow> rows, Share share, SGNode root, Func<ResultRow, string?> keyOf)
    {
        var sums = new Dictionary<(string Key, string Name, string Parameter), float>();
        foreach (var row in rows)
            Try("statistics", () =>
            {
                var (name, parameter) = (NormalizeName(row["event_name"]), NormalizeName(row["event_parameter"]));
                if (keyOf(row) is not { } key || name.Length == 0 || OldSave.AmountOf(row) is not { } amount) return;
                var counter = (key, name, parameter.Length > 0 ? parameter : "_empty");
                sums[counter] = sums.GetValueOrDefault(counter) + amount;
            });
        return ConvertAll([.. sums], "statistics", share, sum => root[sum.Key.Key][sum.Key.Name][sum.Key.Parameter].FloatValue = sum.Value);

        static string NormalizeName(object cell) => cell is string text ? text.Trim().ToLowerInvariant() : "";
    }

    /// <summary>A few frames for many, so that the bar moves and the window answers.</summary>
    private IEnumerator ConvertAll<T>(List<T> all, string what, Share share, Action<T> write)
    {
        if (all.Count == 0)
        {
            PlusProgress(share.Empty);
            yield break;
        }
        var step = share.IsRoundedDown ? all.Count / share.Parts : (all.Count + share.Parts - 1) / share.Parts;
        for (var i = 0; i < all.Count; i++)
        {
            Try(what, () => write(all[i]));
            if (i > 0 && (step == 0 || i % step != 0)) continue;
            PlusProgress(1f);
            yield return WaitEndOfFrame.Instance;
        }
        PlusProgress(share.End);
    }

    /// <param name="what">The text that tells the player what could not be read.</param>
    private void Try(string what, Action convert)
    {
        if (!SafeCall.Run(convert)) unread.Add(what);
    }

    /// <summary>How far a group moves the bar: when it is empty, and else in how many parts and at its end.</summary>
    private sealed record Share(int Empty, int Parts, int End, bool IsRoundedDown = false);
}
