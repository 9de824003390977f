namespace Vantoria.Battle;

/// <summary>Limits the number of hit effects in one spot, since too many would hide the target.</summary>
public static class HitMarks
{
    private const float MinDistance = 0.55f, Seconds = 0.1f;
    private static readonly (Vector2 Position, float Time)[] LatestMarks = new (Vector2, float)[16];
    private static int next;

    static HitMarks() => Statics.OnReset(Clear);

    /// <summary>Registers a hit effect. Returns false if there is already a recent one nearby.</summary>
    public static bool TryAdd(Vector2 position)
    {
        foreach (var mark in LatestMarks)
            if (Time.Now - mark.Time < Seconds && Vector2.DistanceSquared(mark.Position, position) < MinDistance * MinDistance) return false;
        LatestMarks[next++ % LatestMarks.Length] = (position, Time.Now);
        return true;
    }

    private static void Clear() => Array.Fill(LatestMarks, (Vector2.Zero, float.NegativeInfinity));
}
