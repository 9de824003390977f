namespace Vantoria.Battle;

/// <summary>Keeps the lights of many hits on one spot apart, or nobody could see what is hit there.</summary>
public static class HitMarks
{
    private const float Room = 0.55f, Seconds = 0.1f;
    private static readonly (Vector2 Place, float Time)[] Latest = new (Vector2, float)[16];
    private static int next;

    static HitMarks() => Statics.OnReset(Forget);

    /// <summary>False while another mark of the last moment burns there.</summary>
    public static bool TryAdd(Vector2 place)
    {
        foreach (var mark in Latest)
            if (Time.Now - mark.Time < Seconds && Vector2.DistanceSquared(mark.Place, place) < Room * Room) return false;
        Latest[next++ % Latest.Length] = (place, Time.Now);
        return true;
    }

    private static void Forget() => Array.Fill(Latest, (Vector2.Zero, float.NegativeInfinity));
}
