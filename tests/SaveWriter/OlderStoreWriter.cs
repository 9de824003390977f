using System.Globalization;
using Nimbrel.SaveGameObsSystem;

/// <summary>Changes all tables of the legacy save until a test kills the process. Prints the number of each round.</summary>
internal static class OlderStoreWriter
{
    public static void Write(string password)
    {
        if (!SaveGameObs.Login("guest", password, force: false)) throw new InvalidOperationException("Cannot log in to the legacy save.");
        var row = SaveGameObs.UR!.GetFirst("round", "round");
        if (row is null) SaveGameObs.UR.Insert(row = new RowUR("round", "round", 0, null, SyncStatus.NotSync));
        while (true)
        {
            row.amount++;
            row.Commit();
            var round = row.amount.ToString(CultureInfo.InvariantCulture);
            SaveGameObs.UD!.Save("round", round);
            SaveGameObs.UE!.SetAmountOfDate(DateTime.Today, "round", row.amount);
            // New rows make the file grow, so that the database has to split its pages.
            SaveGameObs.UD.Save("d" + round, new string('x', (int)row.amount % 500));
            Console.WriteLine($"{round} {Environment.TickCount64}");
            Thread.Sleep(1);
        }
    }
}
