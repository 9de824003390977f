using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Counts how often the game was started, and on how many days.</summary>
public static class OpenGameDI
{
    public const string open_game_key = "open_game";

    public static int NumberOfTimeOpenGame
    {
        get => Node["number_of_time_open_game"].IntValue;
        set => Node["number_of_time_open_game"].IntValue = value;
    }

    public static int NumberOfDayOpenGame
    {
        get => Node["number_of_day_open_game"].IntValue;
        set => Node["number_of_day_open_game"].IntValue = value;
    }

    private static SGNode Node => SaveGame.Default[open_game_key];

    public static void IncreaseNumberOfTimeOpenGame()
    {
        lock (SaveGame.Default) NumberOfTimeOpenGame++;
    }

    public static void IncreaseNumberOfDayOpenGame()
    {
        lock (SaveGame.Default) NumberOfDayOpenGame++;
    }
}
