namespace Game.Tests;

/// <summary>Random source that always returns the same number: the lowest possible for 0, the highest for 1.</summary>
internal sealed class FixedRandom(double fraction) : Random
{
    public override int Next() => (int)(fraction * (int.MaxValue - 1));
}
