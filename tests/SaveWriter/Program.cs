using System.Globalization;
using Nimbrel.SaveGameSystem;
using Vantoria.Player;
using Vantoria.SaveWriter;

// Usage: SaveWriter DATA-FOLDER ASSETS-FOLDER [PASSWORD | rewards | purchases | move]
// Changes the save in rounds, as fast as possible, until the process is killed. When a round is safely on the disk, prints its number for KillTests.
// PASSWORD: writes to the legacy save instead. "rewards": claims rewards, spins the wheel and opens chests. "purchases": buys gems in a
// simulated store. "move": migrates a legacy save.
App.DataFolder = args[0];
Resources.Root = args[1];
Log.ToConsole = false;
if (args is [_, _, "rewards"]) RewardsWriter.Write();
if (args is [_, _, "purchases"]) PurchasesWriter.Write();
if (args is [_, _, "move"]) MoveWriter.Write();
if (args.Length > 2) OlderStoreWriter.Write(args[2]);

var tree = SaveGame.Login();
MoneyDI.SetDefaultCoin(1000000);
var round = tree["round"].IntValue;
while (true)
{
    for (var last = round + 20; round < last;)
    {
        round++;
        lock (tree)
        {
            tree["round"].IntValue = round;
            for (var i = 0; i < 5; i++)
            {
                // These two values must always be saved together. The text changes the length of their record in each round.
                var pair = tree["pairs"][i];
                pair["round"].IntValue = round;
                pair["text"].StringValue = string.Concat(Enumerable.Repeat(round.ToString(CultureInfo.InvariantCulture) + "đ", round % 300));
            }
        }
        // A price and its item must also be saved together, although they are stored in different branches.
        Purchase.TryBuy([new("coin", 7)], () => GameItemDI.PlusItem("boom", 1).success, "test", "buy");
        // Adds and deletes branches, so that the process may also be killed while new ids are assigned and files are removed.
        tree["passing"][round % 7]["below"]["round"].IntValue = round;
        if (round % 3 == 0) tree["passing"].DeleteChild(((round + 3) % 7).ToString(CultureInfo.InvariantCulture));
    }
    tree["kept"].AddChildValue(round);
    tree.SaveAllChangesImmediately();
    Console.WriteLine(round);
}
