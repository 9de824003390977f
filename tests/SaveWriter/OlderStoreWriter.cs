using System.Globalization;
using Nimbrel.SaveGameObsSystem;

/// <summary>Changes all tables of the older store, a round a millisecond, and prints each round with the time at which it was made.</summary>
internal static class OlderStoreWriter
{
    public static void Write(string password)
    {
        if (!SaveGameObs.Login("guest", password, force: false)) throw new InvalidOperationException("The store does not open.");
        var row = SaveGameObs.UR!.GetFirst("round", "round");
        if (row is null) SaveGameObs.UR.Insert(row = new RowUR("round", "round", 0, null, SyncStatus.NotSync));
        while (true)
        {
            row.amount++;
            row.Commit();
            var round = row.amount.ToString(CultureInfo.InvariantCulture);
            SaveGameObs.UD!.Save("round", round);
            SaveGameObs.UE!.SetAmountOfDate(DateTime.Today, "round", row.amount);
            // Rows that come, so that the file grows and its pages split.
            SaveGameObs.UD.Save("d" + round, new string('x', (int)row.amount % 500));
            Console.WriteLine($"{round} {Environment.TickCount64}");
            Thread.Sleep(1);
        }
    }
}
