namespace Vantoria.Data;

/// <summary>The game's own settings: how amounts in the tables are scaled, and what the remote configuration may change.</summary>
public static class GameConfigLibrary
{
    /// <summary>Amounts of money in the tables are written for a game that pays and costs twice as much.</summary>
    public const float gameDataModifier = 0.5f;

    public static float CeilGameDataModifier(float value) => MathF.Ceiling(gameDataModifier * value);

    public static int CeilGameDataModifier(int value) => (int)MathF.Ceiling(gameDataModifier * value);
}
