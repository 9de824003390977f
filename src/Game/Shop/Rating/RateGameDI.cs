using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Stores how often the player was asked to rate the game, and the rating given.</summary>
public static class RateGameDI
{
    public const string rate_game_key = "rate_game";

    public static int OpenCount { get => Node["open_count"].IntValue; set => Node["open_count"].IntValue = value; }

    /// <summary>Number of stars given, 0 if the player has not rated the game.</summary>
    public static int StarRated { get => Node["star_rated"].IntValue; set => Node["star_rated"].IntValue = value; }

    private static SGNode Node => SaveGame.Default[rate_game_key];

    public static void IncreaseOpenCount()
    {
        lock (SaveGame.Default) OpenCount++;
    }
}
