namespace Game.Tests;

/// <summary>Always draws the same: 0 the lowest number there is, 1 the highest.</summary>
internal sealed class Dice(double part) : Random
{
    public override int Next() => (int)(part * (int.MaxValue - 1));
}
