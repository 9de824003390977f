using System.Diagnostics;
using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameObsSystem;

namespace Game.Tests.OldSaves.Store;

/// <summary>Tests that the legacy save is written in the background, even after failed writes.</summary>
public sealed class WriteTests : OlderStore
{
    public WriteTests() => Login();

    [Fact]
    public void Changes_to_the_legacy_save_are_written_in_the_background()
    {
        for (var i = 0; i < 10_000; i++)
            UE.PlusAmountOfDate(Clock.Now.AddDays(-(i * 7919 % 10_000)), $"e{i * 31 % 9_999}", i % 2 == 0 ? null : $"p{i}", 1);
        Assert.True(Host.RunUntilDone(() => Count("UserEventDate") == 10_000 && Count("UserEventTotal") == 10_000));
        Relogin();
        Assert.Equal(10_000, UE.GetAmountInDateRange(DateTime.MinValue, DateTime.MaxValue, Enumerable.Range(0, 9_999).Select(i => $"e{i}")));
    }

    [Fact]
    public void Changes_to_the_legacy_save_are_written_as_soon_as_another_program_unlocks_the_file()
    {
        using (var other = new SqliteConnection(FileOf("guest"), Password))
        {
            other.Run("BEGIN EXCLUSIVE");
            UD.Save("a", "2");
            UD.Save("b", "2");
            Assert.True(Host.RunUntilDone(() => Host.Errors.Any(x => x.StartsWith("UserData: changes could not be saved"))));
            UD.Save("a", "3");
            Thread.Sleep(700);
        }
        Assert.True(Host.RunUntilDone(() => Count("UserData") == 2));
        SaveGameObs.Logout();
        Assert.Equal(["a|3", "b|2"], Rows("SELECT id, data_json FROM UserData"));
    }

    [Fact]
    public void A_failed_write_does_not_block_other_changes_to_the_legacy_save()
    {
        SaveGameObs.Logout();
        Run("CREATE TRIGGER refuse BEFORE INSERT ON UserData WHEN NEW.id = 'bad' BEGIN SELECT RAISE(FAIL, 'never'); END");
        Login();
        Host.ClearLogs();
        UD.Save("a", "1");
        UD.Save("bad", "1");
        UD.Save("b", "1");
        SaveGameObs.Logout();
        Assert.Equal(["a", "b"], Rows("SELECT id FROM UserData"));
        Assert.Equal(2, Host.Errors.Count());
        Assert.Contains("a change is lost", Host.Errors.Last());
    }

    [Fact]
    public void Pausing_or_logging_out_does_not_wait_forever_for_a_locked_save_file()
    {
        using var other = new SqliteConnection(FileOf("guest"), Password);
        other.Run("BEGIN EXCLUSIVE");
        UD.Save("a", "1");
        UR.Insert(new RowUR("ship", "s", 1, null, SyncStatus.NotSync));
        UE.PlusAmountToday("e", 1);
        var start = Stopwatch.GetTimestamp();
        App.SetPaused(true);
        App.DeliverEvents();
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0.9, 60);
        SaveGameObs.Logout();
        Assert.Contains("UserData: 1 changes are lost, because they could not be saved in time.", Host.Errors);
        Assert.False(SaveGameObs.IsLoggedIn());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Pausing_or_quitting_the_game_writes_all_changes_to_the_legacy_save(bool isPause)
    {
        for (var i = 0; i < 500; i++)
        {
            UD.Save($"d{i}", "1");
            UR.Insert(new RowUR("ship", $"s{i}", 1, null, SyncStatus.NotSync));
            UE.PlusAmountToday($"e{i}", 1);
        }
        if (isPause) App.SetPaused(true);
        else App.SendQuit();
        App.DeliverEvents();
        Assert.Equal((500L, 500L, 500L, 500L), (Count("UserData"), Count("UserResource"), Count("UserEventDate"), Count("UserEventTotal")));
    }

    private static long Count(string table)
    {
        try
        {
            return InFile(database =>
            {
                using var statement = database.Prepare($"SELECT count(*) FROM {table}");
                statement.Next();
                return (long)statement[0];
            });
        }
        catch (SqliteException error) when (error.IsTransient)
        {
            return -1;
        }
    }
}
