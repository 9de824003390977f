namespace Game.Tests;

/// <summary>Random source that always returns the same number.</summary>
/// <param name="fraction">0 for the lowest possible number, 1 for the highest.</param>
internal sealed class FixedRandom(double fraction) : Random
{
    public override int Next() => (int)(fraction * (int.MaxValue - 1));
}
