using Nimbrel.SaveGameObsSystem;

namespace Game.Tests.OldSaves.Store;

/// <summary>Tests synchronisation with a fake server whose responses are triggered by the test.</summary>
public sealed class SyncTests : OlderStore
{
    private readonly List<WaitToken<SyncResult>> pushes = [];
    private readonly List<string> sent = [];

    public SyncTests()
    {
        Login();
        UD.SetFuncSyncOneToServer((user, data) => Push($"{user} {data.Id}:{data.DataJson}:{data.Version}{(data.WaitDelete ? " deleted" : "")}"));
        UD.SetFuncSyncListToServer((_, list) => Push(string.Join(" ", list.Select(data => data.Id))));
        UR.SetFuncSyncOneToServer((_, data) => Push($"{data.Id}:{data.Category}:{data.ResourceId}:{data.Amount}:{data.Flags}"));
    }

    [Fact]
    public void A_row_changed_during_its_upload_to_the_server_is_uploaded_again()
    {
        UD.Save("A", "1");
        var first = UD.SyncOneToServer("a");
        Assert.Equal(SyncResult.SyncingSameData, UD.SyncOneToServer("a").Result);
        UD.Save("a", "2");
        End(0, SyncResult.Success);
        Assert.Equal(SyncResult.Success, Wait(first));
        Assert.False(UD.IsSyncingToServer("a"));

        var second = UD.SyncAllNotSyncToServer();
        UD.Save("a", "3");
        var third = UD.SyncOneToServer("a");
        End(1, SyncResult.Success);
        Wait(second);
        Assert.True(UD.IsSyncingToServer("A"));
        End(2, SyncResult.Success);
        Wait(third);
        Assert.Equal("guest A:1:1, A, guest A:3:3", sent.TakeAll(", "));
        Assert.Equal(SyncResult.NoDataToSync, UD.SyncAllNotSyncToServer().Result);
        SaveGameObs.Logout();
        Assert.Equal(["A|3|0|1"], Rows("SELECT * FROM UserData"));
    }

    [Fact]
    public void Rows_marked_as_deleted_are_kept_until_the_server_has_been_notified()
    {
        UD.Save("a", "1");
        Finish(UD.SyncOneToServer("a"));
        UD.Delete("a");
        Finish(UD.SyncAllNotSyncToServer());
        UR.Insert(new RowUR("ship", "s1", 2, null, "f", SyncStatus.NotSync));
        Finish(UR.SyncOneToServer(1));
        UR.DeleteAll();
        Finish(UR.SyncOneToServer(1));
        Assert.Equal("guest a:1:1, a, 1:ship:s1:2:f, 1:ship:s1:2:f", sent.TakeAll(", "));
        SaveGameObs.Logout();
        Assert.Empty(Rows("SELECT id FROM UserData UNION SELECT id FROM UserResource"));
    }

    [Theory]
    [InlineData("failed", SyncResult.Failed)]
    [InlineData("refused", SyncResult.NoDataToSync)]
    [InlineData("late", SyncResult.Timeout)]
    [InlineData("logged out", SyncResult.LoggedOut)]
    public void A_failed_upload_leaves_the_row_unsynced(string end, SyncResult expected)
    {
        UD.Save("a", "1");
        if (end == "late") UD.SetSyncToServerTimeout(0.05f);
        var (store, answer) = (UD, UD.SyncOneToServer("a"));
        if (end == "failed") pushes[0].SetFault("Provoked");
        if (end == "refused") pushes[0].SetResult(SyncResult.NoDataToSync);
        if (end == "logged out")
        {
            pushes[0].SetResult(SyncResult.Success);
            SaveGameObs.Logout();
        }
        Assert.Equal(expected, Wait(answer));
        if (end == "late") pushes[0].SetResult(SyncResult.Success);
        Host.Run(0.1);
        Assert.False(store.IsSyncingAnyToServer);
        SaveGameObs.Logout();
        Assert.Equal(["a|1|0|0"], Rows("SELECT * FROM UserData"));
    }

    [Fact]
    public void An_exception_during_a_sync_does_not_block_later_syncs()
    {
        UD.Save("a", "1");
        Assert.Equal(SyncResult.FuncSyncNotSet, UD.SyncOneFromServer("a").Result1);
        Assert.Equal("UD Sync one from server: Func not set!", Host.Errors.Last());
        UD.SetFuncSyncOneFromServer((_, _) => throw new InvalidOperationException("Provoked"));
        Assert.Equal((SyncResult.FuncSyncError, null), Wait(UD.SyncOneFromServer("a")));
        UD.SetFuncSyncOneFromServer((_, _) => null!);
        var broken = UD.SyncOneFromServer("a");
        Assert.True(Host.RunUntilDone(() => broken.IsFaulted));
        UD.SetFuncSyncOneToServer((_, _) => null!);
        var sending = UD.SyncOneToServer("a");
        Assert.True(Host.RunUntilDone(() => sending.IsFaulted));
        Assert.False(UD.IsSyncingAnyFromServer || UD.IsSyncingAnyToServer);
        UD.SetSyncFromServerTimeout(0);
        Assert.Equal("Timeout phải lớn hơn 0", Host.Errors.Last());
    }

    [Fact]
    public void Rows_fetched_from_the_server_replace_the_local_ones()
    {
        UD.Save("Old", "1");
        UD.Save("gone", "1");
        UD.Save("kept", "1");
        UD.SetFuncSyncOneFromServer((_, id) => Answer(SyncDataUD.CreateForSyncFromServer("ignored", $"\"{id}\"")));
        Assert.Equal(SyncResult.Success, Wait(UD.SyncOneFromServer("OLD")).Item1);
        Assert.Equal("old", UD.Load<string>("old"));
        UD.SetFuncSyncListFromServer((_, ids) => Answer<List<SyncDataUD>>([SyncDataUD.CreateForSyncFromServer("new", ids.Count.ToString())]));
        Wait(UD.SyncListFromServer(["old", "GONE", "Gone"]));
        SaveGameObs.Logout();
        Assert.Equal(["kept|1|0|0", "new|2|0|1"], Rows("SELECT * FROM UserData ORDER BY id"));
    }

    [Fact]
    public void Fetching_a_whole_table_from_the_server_blocks_all_other_synchronisation()
    {
        var answer = new WaitToken<SyncResult, List<SyncDataUR>?>();
        UR.SetFuncSyncAllFromServer(_ => answer);
        UR.Insert(new RowUR("ship", "s1", 2, null, SyncStatus.NotSync));
        var push = UR.SyncOneToServer(1);
        Assert.Equal(SyncResult.AnotherTaskSyncing, UR.SyncAllFromServer().Result1);
        Finish(push);

        var all = UR.SyncAllFromServer();
        Assert.True(UR.IsSyncingAllFromServer);
        Assert.Equal(SyncResult.SyncingAllFromServer, UR.SyncOneToServer(1).Result);
        answer.SetResult1(SyncResult.Success);
        var isDeleted = SyncDataUR.CreateForSyncFromServer(8, "drone", "d", 1, "1", "", waitDelete: true);
        answer.SetResult2([SyncDataUR.CreateForSyncFromServer(7, "drone", "d", 1, "1"), isDeleted]);
        Assert.Equal(2, Wait(all).Item2!.Count);
        Assert.False(UR.IsSyncingAllFromServer);

        // The sync removed row 8, which was deleted on the server, so the next row gets id 8 again.
        var row = new RowUR("ship", "s2", 2, null, SyncStatus.NotSync);
        Assert.True(UR.Insert(row));
        SaveGameObs.Logout();
        Assert.Equal(["7|1", "8|0"], Rows("SELECT id, sync_status FROM UserResource"));
    }

    private static WaitToken<SyncResult, T?> Answer<T>(T data) where T : class =>
        WaitToken<SyncResult, T?>.CreateHasResulted(SyncResult.Success, data);

    private WaitToken<SyncResult> Push(string what)
    {
        sent.Add(what);
        pushes.Add(new());
        return pushes[^1];
    }

    private void End(int push, SyncResult result) => pushes[push].SetResult(result);

    private void Finish(WaitToken<SyncResult> answer)
    {
        End(pushes.Count - 1, SyncResult.Success);
        Assert.Equal(SyncResult.Success, Wait(answer));
    }

    private SyncResult Wait(WaitToken<SyncResult> answer)
    {
        Assert.True(Host.RunUntilDone(() => answer.IsFinished));
        return answer.Result;
    }

    private (SyncResult, T?) Wait<T>(WaitToken<SyncResult, T?> answer)
    {
        Assert.True(Host.RunUntilDone(() => answer.IsFinished));
        return (answer.Result1, answer.Result2);
    }
}
