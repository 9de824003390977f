/*
 * Exercises the two stores of the legacy save, UD for documents and UR for resources, against a
 * server that exists only in this class. OnStart logs in and then registers a handler for each
 * kind of sync, so the public methods must be called after it. Each of them starts one operation.
 * The handlers answer through Respond, which logs the start, reports success after a delay and
 * logs the end.
 */
using System.Diagnostics;
using Nimbrel.LocalizationSystem.LocalizationComponents;

namespace Nimbrel.SaveGameObsSystem.Examples;

/// <summary>Manual test for the legacy save with a slow simulated server.</summary>
public sealed class SaveGameTestMethod : Component
{
    private const string Weapon = "Inventory/Weapon";
    private const string Armor = "Inventory/Armor";
    /// <summary>
    /// Long enough for a sync to be seen as pending before its answer arrives.
    /// </summary>
    private const int ResponseMilliseconds = 3000;

    /// <summary>
    /// Read from SaveGameObs at each use, so it follows the current login. Neither store may be
    /// used before the login in OnStart.
    /// </summary>
    private static UserData UD => SaveGameObs.UD!;
    private static UserResource UR => SaveGameObs.UR!;

    protected override void OnStart()
    {
        // Measures the login alone, as the time is logged before the handlers are registered.
        var watch = Stopwatch.StartNew();
        ExampleStore.Login();
        Log.Info($"Login SaveGame time: {watch.ElapsedMilliseconds}");

        // Uploads ignore the data sent and only report success.
        UD.SetFuncSyncOneToServer((user, _) => Respond("sync one to server", user));
        UD.SetFuncSyncListToServer((user, _) => Respond("sync list to server", user));
        // Age 99 marks a document fetched singly, while the list answers count their ages from 0.
        UD.SetFuncSyncOneFromServer((user, id) => Respond("sync one from server", user, Document(id, id, 99)));
        // The simulated server returns all requested documents except the last one.
        UD.SetFuncSyncListFromServer((user, ids) =>
            Respond("sync list from server", user, CreateList(ids.Count - 1, i => Document(ids[i], ids[i], i))));
        // Returns three fixed documents, whatever is stored locally, with ages 0, 1 and 2.
        UD.SetFuncSyncAllFromServer(user =>
            Respond("sync all from server", user, CreateList(3, i => Document($"Data Test {i + 1}", $"data test {i + 1}", i))));

        UR.SetFuncSyncOneToServer((user, _) => Respond("sync one to server", user));
        UR.SetFuncSyncListToServer((user, _) => Respond("sync list to server", user));
        UR.SetFuncSyncOneFromServer((user, id) => Respond("sync one from server", user, Resource(id, 5, 99)));
        // Returns each requested resource, unlike the document handler above, which drops the
        // last.
        UR.SetFuncSyncListFromServer((user, ids) => Respond("sync list from server", user, CreateList(ids.Count, i => Resource(ids[i], 1, i))));
        // Ids start at 1 while the index starts at 0, so the server holds resources 1, 2 and 3.
        UR.SetFuncSyncAllFromServer(user => Respond("sync list from server", user, CreateList(3, i => Resource(i + 1, 1, i))));
    }

    protected override void OnDestroyed() => ExampleStore.Logout();

    public void Save()
    {
        var data = new DataTest();
        for (var i = 1; i <= 5; i++)
        {
            // One object is reused for all five documents, and only its id changes.
            data.id = $"hello {i}";
            UD.Save($"Data Test {i}", data);
        }
    }

    /// <summary>Saves the same document 2,000 times.</summary>
    public void SaveStress()
    {
        var watch = Stopwatch.StartNew();
        var data = new DataTest();
        // Uses the age as the loop counter, so 1,000 rounds of two saves each carry a new age.
        for (data.age = 0; data.age < 1000; data.age++)
        {
            // The id switches between two values, so each save differs from the one before it and
            // none is a plain repeat.
            data.id = "hello 1";
            UD.Save("Data Test 1", data);
            data.id = "hello 2";
            UD.Save("Data Test 1", data);
        }
        Log.Info($"Time: {watch.ElapsedMilliseconds}");
    }

    public void Delete() => UD.Delete("data test 1");
    public void DeleteAll() => UD.DeleteAll();
    public void SyncOneToServerUD() => UD.SyncOneToServer("data test 1");
    public void SyncListToServerUD() => UD.SyncListToServer(["data test 1", "data test 2"]);
    public void SyncAllNotSyncToServer() => UD.SyncAllNotSyncToServer();
    public void SyncOneFromServerUD() => UD.SyncOneFromServer("data test 1");
    /// <summary>
    /// Asks for three documents but gets two, with ages 0 and 1. The third shows how a missing
    /// answer is handled.
    /// </summary>
    public void SyncListFromServerUD() => UD.SyncListFromServer(["data test 1", "data test 2", "data test 3"]);
    public void SyncAllFromServerUD() => UD.SyncAllFromServer();

    /// <summary>Inserts three weapons and three pieces of armour, each with its own data.</summary>
    public void InsertUR()
    {
        for (var i = 1; i <= 6; i++)
        {
            var data = new DataTest($"hello {i}", 19);
            UD.Save($"Data Test {i}", data);
            // Rows 1 to 3 are weapons and 4 to 6 armour. They are marked as not synced, which
            // gives SyncAllNotSyncToServerUR something to send.
            UR.Insert(new RowUR(i <= 3 ? Weapon : Armor, $"weapon {i}", 1, data, SyncStatus.NotSync));
        }
    }

    /// <summary>Changes the amounts of the first two resources. Throws if one of them does not exist.</summary>
    public void CommitUR()
    {
        // Rows are committed one by one, so if the second is missing, the first has already been
        // changed to 99.
        foreach (var (id, amount) in new[] { (1, 99), (2, 101) })
        {
            var row = UR.GetWithId(id)!;
            row.amount = amount;
            row.Commit();
        }
    }

    public void DeleteUR() => UR.Delete(1);
    public void DeleteAllUR() => UR.DeleteAll();
    public void SyncOneToServerUR() => UR.SyncOneToServer(1);
    public void SyncListToServerUR() => UR.SyncListToServer([1, 2, 3]);
    public void SyncAllNotSyncToServerUR() => UR.SyncAllNotSyncToServer();
    public void SyncOneFromServerUR() => UR.SyncOneFromServer(1);
    public void SyncListFromServerUR() => UR.SyncListFromServer([1, 2, 3]);
    public void SyncAllFromServerUR() => UR.SyncAllFromServer();

    /// <summary>
    /// A count of 0 gives an empty list, and a negative count throws.
    /// </summary>
    private static List<T> CreateList<T>(int count, Func<int, T> make) => [.. Enumerable.Range(0, count).Select(make)];

    /// <summary>
    /// The first id names the record, and the second is stored inside its JSON, so the two may
    /// differ.
    /// </summary>
    private static SyncDataUD Document(string id, string dataId, int age) =>
        SyncDataUD.CreateForSyncFromServer(id, RecordJson.Write(new DataTest(dataId, age)));

    /// <summary>
    /// Name and data id are derived from the number: id 5 gives "Data Test 5" and "data test 5".
    /// The type is Weapon for each id.
    /// </summary>
    private static SyncDataUR Resource(long id, float amount, int age) =>
        SyncDataUR.CreateForSyncFromServer(id, Weapon, $"Data Test {id}", amount, RecordJson.Write(new DataTest($"data test {id}", age)));

    /// <summary>
    /// Returns the unfinished token at once. The result is set later by RunLater, and only then is
    /// the end logged.
    /// </summary>
    private static WaitToken<SyncResult> Respond(string operation, string user)
    {
        Log.Info($"Bắt đầu {operation}: {user}");
        var token = new WaitToken<SyncResult>();
        RunLater(() => token.SetResult(SyncResult.Success));
        return token.OnFinish(_ => LogFinished(operation, token.Result));
    }

    /// <summary>
    /// Variant for downloads, whose token carries the status first and the records second. Both are
    /// set in the same delayed call.
    /// </summary>
    private static WaitToken<SyncResult, T?> Respond<T>(string operation, string user, T records) where T : class
    {
        Log.Info($"Bắt đầu {operation}: {user}");
        var token = new WaitToken<SyncResult, T?>();
        RunLater(() =>
        {
            token.SetResult1(SyncResult.Success);
            token.SetResult2(records);
        });
        return token.OnFinish(_ => LogFinished(operation, token.Result1));
    }

    /// <summary>
    /// The answer runs on a thread-pool thread, not on the caller's, so handlers of the token must
    /// not count on the game's thread.
    /// </summary>
    private static void RunLater(Action answer) => Task.Delay(ResponseMilliseconds).ContinueWith(_ => answer(), TaskScheduler.Default);

    private static void LogFinished(string operation, SyncResult result) =>
        Log.Info($"{TextLocalization.UpperCaseFirstChar(operation)} finished: {result}");
}
