using System.Globalization;
using Nimbrel.SaveGameSystem;
using Vantoria.Player;
using Vantoria.SaveWriter;

// Usage: SaveWriter DATA-FOLDER ASSETS-FOLDER [PASSWORD | rewards | purchases | move]
// Changes the save as fast as it can until somebody kills it, and prints the round that is surely on the disk.
// What the rounds write is checked by KillTests. With a password, it writes into the older store; with
// "rewards" it claims, spins and opens chests, with "purchases" it buys for real money, with "move" it moves an old save.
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
                // Two values that belong together, in a record of changing length.
                var pair = tree["pairs"][i];
                pair["round"].IntValue = round;
                pair["text"].StringValue = string.Concat(Enumerable.Repeat(round.ToString(CultureInfo.InvariantCulture) + "đ", round % 300));
            }
        }
        // A price and its goods belong together too, though they lie in different branches.
        Purchase.TryBuy([new("coin", 7)], () => GameItemDI.PlusItem("boom", 1).success, "test", "buy");
        // Branches come and go, so that ids are drawn and files removed.
        tree["passing"][round % 7]["below"]["round"].IntValue = round;
        if (round % 3 == 0) tree["passing"].DeleteChild(((round + 3) % 7).ToString(CultureInfo.InvariantCulture));
    }
    tree["kept"].AddChildValue(round);
    tree.SaveAllChangesImmediately();
    Console.WriteLine(round);
}
