using System.Collections;
using System.Globalization;
using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.TutorialSystem;
using Vantoria.OldSaves;

namespace UI.ConvertSaveGame;

// Converts the legacy save to the current format. An unreadable row does not affect the others.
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

    private IEnumerator ConvertAchievement() => ConvertItems("achievement", "achievement", new(5, 5, 1), old =>
    {
        if (!AchievementTable.DictRow.ContainsKey(old.id)) return;
        var node = Save["achievement"]["list_achievement_data"][old.id];
        node.Put("progress", old.Record.GetFloat("progress"));
        node.Put("received_reward_to_level", old.Record.GetInt("receivedRewardToLevel"));
    });

    private IEnumerator ConvertAds() => ConvertDocument("ads", "remove ads title", (old, node) =>
        node.Put("remove_ads_forever", old.GetBool("removedAdsForever")));

    private IEnumerator ConvertBossMode() => ConvertItems("boss_mode", "boss mode", new(5, 4, 1), old =>
    {
        if (!BossModeTable.DictRow.ContainsKey(OldId.ToNumber(old.id))) return;
        var node = Save["boss_mode"]["list_level_data"][OldId.ToNumber(old.id)];
        node.Put("easy_gem_dropped", old.Record.GetInt("easyGemDropped"));
        node.Put("medium_gem_dropped", old.Record.GetInt("mediumGemDropped"));
        node.Put("hard_gem_dropped", old.Record.GetInt("hardGemDropped"));
        PutWins(node, old.Record);
    });

    private IEnumerator ConvertCampaignLevel() => ConvertItems("campaign_level", "campaign", new(5, 10, 1, MayExceedParts: true), old =>
    {
        var level = OldId.ToNumber(old.id);
        if (!CampaignLevelTable.DictRow.ContainsKey(level)) return;
        var node = Save["campaign_level"]["list_level_data"][level];
        // Ignore levels that were not won, and keep a higher level that was reached in the new version.
        if (PutWins(node, old.Record) && CampaignLevelDI.MaxLevelCompleted < level) CampaignLevelDI.MaxLevelCompleted = level;
    });

    private IEnumerator ConvertCampaignPass() => ConvertItems("campaign_pass", "campaign pass", new(3, 3, 1), old =>
    {
        var chapter = OldId.ToNumber(old.id);
        if (!CampaignPassLevelTable.DictRow.TryGetValue(chapter, out var levels)) return;
        var node = Save["campaign_pass"]["list_chapter_data"][chapter];
        node.Put("premium_unlocked", old.Record.GetBool("premiumUnlocked"));
        node.PutList("list_normal_reward_received", old.Record.GetInts("listNormalRewardReceived").Where(levels.ContainsKey));
        node.PutList("list_premium_reward_received", old.Record.GetInts("listPremiumRewardReceived").Where(levels.ContainsKey));
    });

    private IEnumerator ConvertDailyMission()
    {
        yield return ConvertDocument("daily_mission", "missions", (old, node) =>
        {
            node.Put("received_reward_final", old.GetBool("receivedRewardFinal"));
            node.PutList(
                "list_mission_id_in_day",
                old.GetTexts("listMission").Select(id => id.ToLowerInvariant()).Where(DailyMissionTable.DictRow.ContainsKey));
        });
        if (GetItems("daily_mission", "missions").Count > 0) Save["daily_mission"]["list_mission_data"].DeleteAllChild();
        yield return ConvertItems("daily_mission", "missions", new(3, 3, 0), old =>
        {
            if (!DailyMissionTable.DictRow.ContainsKey(old.id)) return;
            var node = Save["daily_mission"]["list_mission_data"][old.id];
            node.Put("received_reward", old.Record.GetBool("receivedReward"));
            node.Put("progress", old.Record.GetFloat("progress"));
        });
    }

    private IEnumerator ConvertDailyReward() => ConvertDocument("daily_reward", "daily reward", (old, node) =>
    {
        node.Put("received_to_day", old.GetInt("receivedToDay"));
        node.Put("last_date_received", old.GetTime("lastDateReceived"));
    });

    private IEnumerator ConvertDrone() => ConvertItems("drone", "drones", new(2, 2, 1), old =>
    {
        if (!DroneTable.DictRow.ContainsKey(old.id)) return;
        var node = Save["drone"]["list_drone_data"][old.id];
        node["unlocked"].BoolValue = true;
        // Default for drones without a stored level, which would otherwise do no damage.
        node["power_level"].IntValue = 1;
        node.Put("power_level", LevelOf(old.Record, "powerLevel", DroneDI.maxPowerLevel));
    });

    private IEnumerator ConvertEndlessMode() => ConvertDocument("endless_mode", "endless mode", (old, node) =>
    {
        var (stage, maxStage) = (old.GetInt("currentStage"), EndlessStageTable.Rows.Count + 1);
        if (stage is > 0) node.Put("current_stage", Math.Min(stage.Value, maxStage));
        node.Put("completed_to_wave", stage > maxStage ? 0 : old.GetInt("completedToWave"));
    });

    private IEnumerator ConvertEnergy() => ConvertDocument("energy", "items", (old, node) =>
    {
        node.Put("amount", old.GetAmount("energy"));
        node.Put("last_time_recovery", old.GetTime("lastTimeRecovery"));
        node.Put("infinite_forever", old.GetBool("infiniteEnergyForever"));
        node.Put("infinite_expiration_time", old.GetTime("infiniteEnergyExpirationTime"));
        node.Put("time_of_record", old.GetTime("timeOfRecord"));
        node.Put("bought_with_gem_today", old.GetInt("boughtWithGemToday"));
    });

    private IEnumerator ConvertLanguage() => ConvertDocument("language", "settings", (old, node) =>
        node.Put("language_id", old.GetText("languageId")));

    private IEnumerator ConvertLuckyWheel() => ConvertDocument("lucky_wheel", "lucky wheel", (old, node) =>
        node.Put("number_spinned_free_in_day", old.GetInt("numberSpinnedFreeInDay")));

    private IEnumerator ConvertMoney()
    {
        Try("coins", () => Save["money"].Put("coin", save.GetMoney("coin")));
        Try("coins", () => Save["money"].Put("gem", save.GetMoney("gem")));
        PlusProgress(1f);
        yield break;
    }

    private IEnumerator ConvertOpenGame() => ConvertDocument("open_game", "settings", (old, node) =>
    {
        node.Put("number_of_time_open_game", old.GetInt("numberOfTimeOpenGame"));
        node.Put("number_of_day_open_game", old.GetInt("numberOfDayOpenGame"));
    });

    private IEnumerator ConvertPriceAds() => ConvertDocument("price_system/price_ads", "shop", (old, _) =>
    {
        // If two entries have the same key, the legacy save used the first one.
        foreach (var entry in old.GetRecords("listBuyWithAdsInfo").Where(x => x.GetText("key") is not null).DistinctBy(x => x.GetText("key")))
        {
            var node = Save["price_system"]["price_ads"]["list_buy_with_ads_info"][entry.GetText("key")!];
            node.Put("ads_watched", entry.GetInt("adsWatched"));
            node.Put("purchased", entry.GetInt("purchased"));
        }
    });

    private IEnumerator ConvertRateGame() => ConvertDocument("rate_game", "settings", (old, node) => node.Put("open_count", old.GetInt("openCount")));

    private IEnumerator ConvertSetting() => ConvertDocument("setting", "settings", (old, node) => node.Put("bloom", old.GetInt("bloom")));

    private IEnumerator ConvertShip() => ConvertItems("game_item/ship", "ships", new(2, 2, 1), old =>
    {
        if (!ShipTable.DictRow.ContainsKey(old.id)) return;
        var node = Save["ship"]["list_ship_data"][old.id];
        node["unlocked"].BoolValue = true;
        node["power_level"].IntValue = ShipDI.defaultPowerLevel;
        node.Put("power_level", LevelOf(old.Record, "powerLevel", ShipUpgradePowerTable.GetMaxPowerLevel(old.id)));
        node.Put("max_bullet_level", LevelOf(old.Record, "maxBulletLevel", ShipUpgradeBulletTable.GetMaxMaxBulletLevel(old.id)));
    });

    private IEnumerator ConvertShopPackIap() => ConvertItems("shop_pack_iap", "packs", new(3, 3, 1), old =>
    {
        var node = Save["shop_pack_iap"]["list_pack_data"][old.id];
        node.Put("is_started", old.Record.GetBool("isStarted"));
        node.Put("start_time", old.Record.GetTime("startTime"));
        node.Put("expiration_time", old.Record.GetTime("expirationTime"));
        node.Put("purchase_time", old.Record.GetTime("purchaseTime"));
    });

    private IEnumerator ConvertShopPackSubscription() => ConvertItems("shop_pack_subscription", "packs", new(3, 3, 1), old =>
    {
        var node = Save["shop_pack_subscription"]["list_pack_data"][old.id];
        node.Put("time_start", old.Record.GetTime("timeStart"));
        node.Put("time_end", old.Record.GetTime("timeEnd"));
        node.Put("is_active", old.Record.GetBool("isActive"));
        node.Put("last_time_received_reward", old.Record.GetTime("lastTimeReceivedReward"));
    });

    private IEnumerator ConvertSpecialMission() => ConvertDocument("special_mission", "special mission", (old, node) =>
    {
        // Without a valid mission item, store nothing, so that the game starts a new mission.
        if (old.GetText("missionItemId")?.ToLowerInvariant() is not { } item
            || GameItemTable.GetRowById(item)?.Type != GameItemType.SpecialMission) return;
        node.Put("mission_item_id", item);
        node.Put("start_time", old.GetTime("startTime"));
        node.Put("current_level", LevelOf(old, "currentLevel", SpecialMissionTable.Rows.Count + 1));
        node.Put("progress", old.GetInt("progress"));
    });

    private IEnumerator ConvertTimeOnline() => ConvertDocument("time_online", "missions", (old, node) =>
    {
        node.Put("time_online_in_day", old.GetInt("timeOnlineInDay"));
        node.Put("day_of_record", old.GetTime("dayOfRecord"));
    });

    private IEnumerator ConvertVip() => ConvertDocument("vip", "shop", (old, node) =>
    {
        node.Put("point", old.GetAmount("point"));
        node.Put("point_increase_in_day", old.GetInt("pointIncreaseInDay"));
        node.Put("time_point_increase_in_day", old.GetTime("timePointIncreaseInDay"));
        node.Put("last_time_received_daily_reward", old.GetTime("lastTimeReceiveDailyReward"));
        node.PutList("list_level_received_reward", old.GetInts("listLevelReceivedReward"));
    });

    private IEnumerator ConvertTutorial() => ConvertDocument("tutorial", "settings", (old, node) =>
        node["list_last_completed"].Put(TutorialDI.DefaultCategory, old.GetText("lastTutorialIdCompleted")));

    private IEnumerator ConvertUserEventHistory_Date() => ConvertCounters(save.EventsByDay, new(3, 3, 1), Save["user_event_history"]["date"],
        row => DateFormats.TryParse(row["date"] as string, out var day) ? day.ToString(DateFormats.Date, CultureInfo.InvariantCulture) : null);

    private IEnumerator ConvertUserEventHistory_Total() =>
        ConvertCounters(save.EventTotals, new(2, 2, 1), Save["user_event_history"], _ => "total");

    private IEnumerator ConvertMobileNotification()
    {
        Try("settings", () =>
        {
            if (SaveGameObs.PlayerPrefs.LoadString(MobileNotificationDI_OBS.m_path) is not { Length: > 0 } text) return;
            foreach (var old in OldRecord.Parse(text).GetRecords("listAndroidScheduled"))
            {
                if (old.GetText("id") is not { } id || old.GetTime("fireTime") is not { } fireTime) continue;
                var node = SaveGame.Shared["mobile_notification"]["list_android_scheduled"][id];
                node.Put("fire_time", fireTime);
                node.Put("show_when_game_running", old.GetBool("showWhenGameRunning"));
                node.Put("repeats", old.GetBool("repeats"));
            }
        });
        PlusProgress(1f);
        yield break;
    }

    private IEnumerator ConvertGameItem(string itemCategory) => ConvertItems("game_item/" + itemCategory, "items", new(1, 1, 1), old =>
        Save["game_item"][itemCategory].Put(old.id, old.Amount));

    /// <summary>Stores the difficulties on which a level was won. Returns true if there are any.</summary>
    private static bool PutWins(SGNode node, OldRecord old)
    {
        bool?[] wins = [old.GetBool("easyCompleted"), old.GetBool("mediumCompleted"), old.GetBool("hardCompleted")];
        node.Put("easy_completed", wins[0]);
        node.Put("medium_completed", wins[1]);
        node.Put("hard_completed", wins[2]);
        return wins.Contains(true);
    }

    /// <summary>Reads a level, limited to <paramref name="max"/>. Null if it is missing or below 1.</summary>
    private static int? LevelOf(OldRecord old, string member, int max) => old.GetInt(member) is > 0 and var level ? Math.Min(level, max) : null;

    private IEnumerator ConvertDocument(string id, string contentKey, Action<OldRecord, SGNode> write)
    {
        Try(contentKey, () =>
        {
            if (save.GetDocument(id) is { Length: > 0 } text) write(OldRecord.Parse(text), Save[id.Split('/')[0]]);
        });
        PlusProgress(1f);
        yield break;
    }

    private IEnumerator ConvertItems(string category, string contentKey, ProgressShare progressShare, Action<OldItem> write) =>
        ConvertAll(GetItems(category, contentKey), contentKey, progressShare, write);

    private List<OldItem> GetItems(string category, string contentKey)
    {
        List<OldItem> items = [];
        Try(contentKey, () => items = save.GetItems(category));
        return items;
    }

    /// <summary>Converts event counters, and adds up those with the same normalised name and parameter.</summary>
    /// <param name="getKey">Returns the counter's key in the root node, or null to skip the counter.</param>
    private IEnumerator ConvertCounters(List<ResultRow> rows, ProgressShare progressShare, SGNode root, Func<ResultRow, string?> getKey)
    {
        var sums = new Dictionary<(string Key, string Name, string Parameter), float>();
        foreach (var row in rows)
            Try("statistics", () =>
            {
                var (name, parameter) = (NormalizeName(row["event_name"]), NormalizeName(row["event_parameter"]));
                if (getKey(row) is not { } key || name.Length == 0 || OldSave.AmountOf(row) is not { } amount) return;
                var counter = (key, name, parameter.Length > 0 ? parameter : "_empty");
                sums[counter] = sums.GetValueOrDefault(counter) + amount;
            });
        return ConvertAll([.. sums], "statistics", progressShare, sum => root[sum.Key.Key][sum.Key.Name][sum.Key.Parameter].FloatValue = sum.Value);

        static string NormalizeName(object cell) => cell is string text ? text.Trim().ToLowerInvariant() : "";
    }

    /// <summary>Converts a list over several frames, so that the progress bar moves and the window stays responsive.</summary>
    private IEnumerator ConvertAll<T>(List<T> items, string contentKey, ProgressShare progressShare, Action<T> write)
    {
        if (items.Count == 0)
        {
            PlusProgress(progressShare.Empty);
            yield break;
        }
        var step = progressShare.MayExceedParts ? items.Count / progressShare.Parts : (items.Count + progressShare.Parts - 1) / progressShare.Parts;
        for (var i = 0; i < items.Count; i++)
        {
            Try(contentKey, () => write(items[i]));
            if (i > 0 && (step == 0 || i % step != 0)) continue;
            PlusProgress(1f);
            yield return WaitEndOfFrame.Instance;
        }
        PlusProgress(progressShare.End);
    }

    /// <param name="contentKey">Localisation key of the name that the error message uses for the converted data.</param>
    private void Try(string contentKey, Action convert)
    {
        if (!SafeCall.Run(convert)) unreadableKeys.Add(contentKey);
    }

    /// <summary>Percentages by which the progress bar advances for one group of data.</summary>
    /// <param name="Empty">Percentage added if the group has no data.</param>
    /// <param name="Parts">Total percentage added in small steps during the conversion. Approximate, because of rounding.</param>
    /// <param name="End">Percentage added once, after the conversion.</param>
    /// <param name="MayExceedParts">True if rounding may make the small steps add up to more than Parts, false if to less.</param>
    private sealed record ProgressShare(int Empty, int Parts, int End, bool MayExceedParts = false);
}
