using System.Globalization;
using Nimbrel.SaveGameSystem;
using Vantoria.Player;
using Vantoria.SaveWriter;

// Usage: SaveWriter DATA-FOLDER ASSETS-FOLDER [PASSWORD | rewards | purchases | move]
// Changes the save in an endless loop, and prints the loop's counter once everything has been written to disk.
//   PASSWORD    change the legacy save, which is encrypted with this password
//   rewards     claim rewards, spin the wheel and open chests
//   purchases   buy gems in a simulated store
//   move        migrate a legacy save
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
                // These two values must always be saved together.
                var pair = tree["pairs"][i];
                pair["round"].IntValue = round;
                // Use a text of a different length in each round, so that the length of the record changes.
                pair["text"].StringValue = string.Concat(Enumerable.Repeat(round.ToString(CultureInfo.InvariantCulture) + "đ", round % 300));
            }
        }
        // The payment and the item must be saved together, although they are in different branches of the save tree.
        Purchase.TryBuy([new("coin", 7)], () => GameItemDI.PlusItem("boom", 1).success, "test", "buy");
        // Create and delete nodes, so that some of the tests' random kills hit the game while it assigns ids or deletes files.
        tree["passing"][round % 7]["below"]["round"].IntValue = round;
        if (round % 3 == 0) tree["passing"].DeleteChild(((round + 3) % 7).ToString(CultureInfo.InvariantCulture));
    }
    tree["kept"].AddChildValue(round);
    tree.SaveAllChangesImmediately();
    Console.WriteLine(round);
}
