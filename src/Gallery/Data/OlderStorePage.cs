using System.Collections;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.SaveGameObsSystem.Examples;
using Nimbrel.UI;
using Vantoria.OldSaves;

namespace Vantoria.Gallery;

/// <summary>Gallery page for saving data in the legacy save and sending it to a slow simulated server.</summary>
public static class OlderStorePage
{
    private const float ChecksPerSecond = 10f;

    [Scene("Gallery/older store"), Tile("item/chest_4", GalleryPart.Data)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var store = new SaveGameTestMethod();
        var events = new TestUEMethod();
        return
        [
            new SceneObject("page")
            {
                store, events,
                new GalleryPage
                {
                    About = "Save something, then send or fetch it. The simulated server takes 3 s to respond.",
                    Steps =
                    [
                        new("save 2,000 times", () => SaveManyTimes(store)),
                        new("send all and fetch some", () => SendAndFetch(store)),
                        new("count 10,000 events and keep 3 days", () => CountMany(events)),
                        new("progress through the legacy interfaces", PlayAsOldPlayer),
                    ],
                },
            },
            new SceneObject("screen")
            {
                new Canvas(),
                Shelf.Backdrop("space_indigo"),
                Kit.Tabs("tables", UiRect.Fill(16f, 330f, 16f, GalleryFrame.Height + 16f), "documents",
                    new TabPage("documents", $"Documents", () => Documents(store)),
                    new TabPage("resources", $"Resources", () => Resources(store)),
                    new TabPage("events", $"Events", () => Events(events)),
                    new TabPage("player", $"Old player", Player)),
                Kit.Panel("panel_dark", UiRect.Along(Align.Bottom, 300f, inset: 16f, margin: 16f), new Mask(),
                    new SceneObject("log")
                    {
                        UiRect.Fill(24f, 18f, 24f, 18f),
                        new LogView { Lines = 8 }, new Label { Size = 24f, Align = Align.BottomLeft, IsRich = false },
                    }),
            },
        ];
    });

    private static SceneObject Documents(SaveGameTestMethod store) => Page(
        Enumerable.Range(1, 6).Select(i => Card($"Data Test {i}", "item/mission", () => DocumentOf($"data test {i}"))),
        ActionButton("Save 5", store.Save, Tone.Amber), ActionButton("Save 2,000 times", store.SaveStress),
        ActionButton("Delete first", store.Delete, Tone.Red), ActionButton("Delete all", store.DeleteAll, Tone.Red),
        SendButton("Send first", store.SyncOneToServerUD), FetchButton("Fetch first", store.SyncOneFromServerUD),
        SendButton("Send 2", store.SyncListToServerUD), FetchButton("Fetch 3", store.SyncListFromServerUD),
        SendButton("Send what is new", store.SyncAllNotSyncToServer), FetchButton("Fetch all", store.SyncAllFromServerUD));

    private static SceneObject Resources(SaveGameTestMethod store)
    {
        var commit = ActionButton("Change first 2", store.CommitUR).WithGreyEffect();
        var grey = commit.Require<GreyEffect>();
        return Page(
            Enumerable.Range(1, 6).Select(i => Card($"No. {i}", "item/power", () => ResourceOf(i))),
            ActionButton("Insert 6", store.InsertUR, Tone.Amber), commit.With(new EveryFrame(() => grey.IsGrey = !HasFirstTwo())),
            ActionButton("Delete first", store.DeleteUR, Tone.Red), ActionButton("Delete all", store.DeleteAllUR, Tone.Red),
            SendButton("Send first", store.SyncOneToServerUR), FetchButton("Fetch first", store.SyncOneFromServerUR),
            SendButton("Send 3", store.SyncListToServerUR), FetchButton("Fetch 3", store.SyncListFromServerUR),
            SendButton("Send what is new", store.SyncAllNotSyncToServerUR), FetchButton("Fetch all", store.SyncAllFromServerUR));
    }

    private static SceneObject Events(TestUEMethod events) => Page(
        new[] { "xin chao cac ban", "e1", "e2" }.Select(name => Card(name, "item/calendar", () => ($"{SaveGameObs.UE!.GetTotalAmount(name)}", null))),
        ActionButton("Log in", events.Login), ActionButton("Count 5", events.PlusEvent, Tone.Amber),
        ActionButton("Read e1", events.GetAmount), ActionButton("Read 1,000 times", events.GetMultiAmount),
        ActionButton("Count 10,000", events.PlusMultiEvent), ActionButton("Keep 3 days", events.DeleteAllDayOutCapacity, Tone.Red));

    /// <summary>Shows a player's progress in the legacy save.</summary>
    private static SceneObject Player() => Page(
        [
            Card("Ships", "item/ships", () => (CountOf(ShipDI_OBS.GetListShipUnlocked()), null)),
            Card("Power of the last", "item/power", () =>
                (ShipDI_OBS.GetListShipUnlocked() is [.., var last] ? $"{ShipDI_OBS.GetShipDataUnlocked(last)!.powerLevel}" : null, null)),
            Card("Drones", "item/drones", () => (CountOf(DroneDI_OBS.GetListDroneUnlocked()), null)),
            Card("Levels", "item/map", () =>
                (CountOf([.. SaveGameObs.UR!.GetListWithCategory(CampaignLevelDI_OBS.urPath).Select(row => row.resourceID)]), null)),
            Card("Stars", "item/star", () => (CampaignLevelDI_OBS.GetTotalStarReached() is > 0 and var stars ? $"{stars}" : null, null)),
            Card("Coins", "item/coin", () => (Coins.Amount is > 0f and var coins ? $"{coins:#,##0}" : null, null)),
        ],
        ActionButton("Unlock a ship", () =>
            ActOn(ShipTable.Rows.Find(row => !ShipDI_OBS.IsShipUnlocked(row.Id))?.Id, id => ShipDI_OBS.UnlockShip(id)), Tone.Amber),
        ActionButton("More power", () => ActOn(ShipDI_OBS.GetListShipUnlocked().Find(IsBelowMaximum), id => ShipDI_OBS.UpgradePowerLevel(id))),
        ActionButton("Unlock a drone", () =>
            ActOn(DroneTable.Rows.Find(row => !DroneDI_OBS.IsDroneUnlocked(row.Id))?.Id, id => DroneDI_OBS.UnlockDrone(id))),
        ActionButton("Win a level", () => CampaignLevelDI_OBS.SetLevelCompleted(CampaignLevelDI_OBS.GetTotalStarReached() + 1, DifficultType.Easy)),
        ActionButton("1,000 coins", AddCoins), ActionButton("Delete all", () => SaveGameObs.UR!.DeleteAll(), Tone.Red));

    private static OldMoney Coins => new(MoneyType.Coin);

    private static string? CountOf(List<string> owned) => owned.Count > 0 ? $"{owned.Count}" : null;

    private static bool IsBelowMaximum(string ship) =>
        ShipDI_OBS.GetShipDataUnlocked(ship)!.powerLevel < ShipUpgradePowerTable.GetMaxPowerLevel(ship);

    private static void ActOn(string? id, Action<string> act)
    {
        if (id is not null) act(id);
    }

    /// <summary>Adds coins without reporting them as earned, because that would advance the missions in the current save.</summary>
    private static void AddCoins()
    {
        Coins.SetDefaultAmount(0f);
        var row = SaveGameObs.UR!.GetFirst(Coins.urPath, Coins.Id)!;
        row.amount += 1000f;
        row.Commit();
    }

    private static SceneObject Page(IEnumerable<SceneObject> cards, params ReadOnlySpan<EngineObject> buttons) =>
        Kit.Group("page", UiRect.Fill(20f, 20f, 20f, 24f),
            new VerticalLayout { Spacing = 18f, ChildWidth = ChildSize.Expand },
            Shelf.Grid(3, 124f, [.. cards]), Shelf.Grid(2, 80f, buttons));

    private static SceneObject ActionButton(string name, Action act, Tone tone = Tone.Blue) => Kit.Button($"{name}", act, tone, size: 30f);

    private static SceneObject SendButton(string name, Action act) => Kit.Button($"{name}", act, Tone.Blue, icon: "icon/arrow_up", size: 30f);

    private static SceneObject FetchButton(string name, Action act) => Kit.Button($"{name}", act, Tone.Blue, icon: "icon/arrow_down", size: 30f);

    /// <summary>Builds a card with a row's current value and sync state.</summary>
    private static SceneObject Card(string name, string picture, Func<(string? Value, string? Sign)> read)
    {
        var value = Kit.Text($"", 32f, UiRect.Along(Align.Top, 44f, inset: 18f, margin: 12f));
        var sign = Kit.Picture("icon/check", UiRect.At(Align.BottomRight, -10f, 12f, 32f, 32f));
        var icon = Kit.Picture(picture, UiRect.Along(Align.Top, 50f, inset: 16f), Color.White.WithAlpha(0.25f));
        var title = Kit.Note($"{name}", 22f, UiRect.Along(Align.Bottom, 30f, inset: 14f, margin: 12f), Align.Center);
        var card = Kit.Panel("panel_inner", new UiRect(), icon, value, title, sign);
        (string?, string?) shown = ("not yet", null);
        var nextCheck = 0f;
        return card.With(new EveryFrame(() =>
        {
            if (!SaveGameObs.IsLoggedIn() || Time.UnscaledNow < nextCheck) return;
            nextCheck = Time.UnscaledNow + 1f / ChecksPerSecond;
            var now = read();
            if (now == shown) return;
            shown = now;
            value.Require<Label>().Text = now.Value ?? "";
            icon.Active = now.Value is null;
            sign.Active = now.Sign is not null;
            if (now.Sign is not null) sign.Require<Image>().Sprite = Art.Sprite(now.Sign);
            card.Transform.KillTweens();
            card.Transform.LocalScale = Vector2.One;
            card.Transform.DoPunchScale(new Vector2(0.08f), 0.3f);
        }));
    }

    private static (string?, string?) DocumentOf(string id)
    {
        var documents = SaveGameObs.UD!;
        return (documents.Load<DataTest>(id) is { } data ? $"{data.id}, {data.age}" : null, SyncIconOf(documents, id));
    }

    private static (string?, string?) ResourceOf(long id)
    {
        var resources = SaveGameObs.UR!;
        var row = resources.GetWithId(id);
        var isSynced = row?.syncStatus == SyncStatus.Synced;
        return (row is null ? null : $"{row.resourceID} × {row.amount}", SyncIconOf(resources, id) ?? (isSynced ? "icon/check" : null));
    }

    private static string? SyncIconOf<TId, TRow, TData>(SyncedUserTable<TId, TRow, TData> table, TId id)
        where TId : notnull where TRow : SyncedRow where TData : class, ISyncData<TId> =>
        table.IsSyncingToServer(id) ? "icon/arrow_up"
        : table.IsSyncingFromServer(id) || table.IsSyncingAllFromServer ? "icon/arrow_down"
        : null;

    private static bool HasFirstTwo() => SaveGameObs.IsLoggedIn() && new[] { 1, 2 }.All(id => SaveGameObs.UR!.GetWithId(id) is not null);

    private static IEnumerator SaveManyTimes(SaveGameTestMethod store)
    {
        store.SaveStress();
        yield return new WaitUntil(() => Shows("hello 2, 999"));
    }

    private static IEnumerator SendAndFetch(SaveGameTestMethod store)
    {
        store.Save();
        store.SyncAllNotSyncToServer();
        store.SyncAllFromServerUR();
        yield return new WaitUntil(() => !SaveGameObs.UD!.IsSyncingAnyToServer && !SaveGameObs.UR!.IsSyncingAllFromServer);
        Expect.Equal(SyncResult.NoDataToSync, SaveGameObs.UD!.SyncAllNotSyncToServer().Result, "the result of a sync with nothing left to send");
        Expect.Equal(3, SaveGameObs.UR!.GetListWithCategory("inventory/weapon").Count(), "the number of weapons");
    }

    private static void CountMany(TestUEMethod events)
    {
        events.PlusMultiEvent();
        events.DeleteAllDayOutCapacity();
        events.PlusEvent();
        Expect.That(SaveGameObs.UE!.GetTotalAmount("xin chao cac ban") >= 5f, "the single event to be counted");
    }

    private static void PlayAsOldPlayer()
    {
        SaveGameObs.UR!.DeleteAll();
        for (var i = 0; i < 3; i++) ShipDI_OBS.UnlockShip("ship_" + (i + 1));
        ShipDI_OBS.UpgradePowerLevel("ship_2");
        for (var i = 1; i <= 4; i++) CampaignLevelDI_OBS.SetLevelCompleted(i, DifficultType.Easy);
        AddCoins();
        Expect.Equal((3, 2, 4, 1000f), (ShipDI_OBS.GetListShipUnlocked().Count, ShipDI_OBS.GetShipDataUnlocked("ship_2")!.powerLevel,
            CampaignLevelDI_OBS.GetTotalStarReached(), Coins.Amount), "ships, power, stars and coins");
    }

    private static bool Shows(string text) => Scenes.FindAll<Label>().Any(label => label.Text == text);
}
