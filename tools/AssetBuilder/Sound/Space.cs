namespace Vantoria.AssetBuilder.Sound;

/// <summary>Reverb made of many short echoes, which lose their high frequencies as they fade.</summary>
internal sealed class Reverb
{
    private static readonly int[] Combs = [1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617];
    private static readonly int[] Diffusers = [556, 441, 341, 225];
    private const int Spread = 23;
    private const float Damping = 0.35f;

    private readonly float[][][] combs;
    private readonly float[][][] diffusers;
    private readonly float[][] dull = [new float[8], new float[8]];
    private readonly float feedback;
    private int now;

    /// <param name="room">Size of the room, from 0 (small) to 1 (a hall).</param>
    public Reverb(float room)
    {
        feedback = 0.7f + 0.26f * room;
        combs = [.. Enumerable.Range(0, 2).Select(side => Combs.Select(n => new float[n + side * Spread]).ToArray())];
        diffusers = [.. Enumerable.Range(0, 2).Select(side => Diffusers.Select(n => new float[n + side * Spread]).ToArray())];
    }

    public (float Left, float Right) Process(float left, float right)
    {
        var input = (left + right) * 0.03f;
        now++;
        return (Side(0, input), Side(1, input));
    }

    private float Side(int side, float input)
    {
        var sum = 0f;
        for (var i = 0; i < Combs.Length; i++)
        {
            var line = combs[side][i];
            ref var cell = ref line[now % line.Length];
            sum += cell;
            dull[side][i] = cell + (dull[side][i] - cell) * Damping;
            cell = input + dull[side][i] * feedback;
        }
        foreach (var line in diffusers[side])
        {
            ref var cell = ref line[now % line.Length];
            var old = cell;
            cell = sum + old * 0.5f;
            sum = old - sum;
        }
        return sum;
    }
}

/// <summary>Echoes that alternate between left and right, each duller than the one before.</summary>
internal sealed class PingPong(float seconds, float feedback)
{
    private readonly float[] left = new float[Math.Max(1, (int)(seconds * Tone.Rate))];
    private readonly float[] right = new float[Math.Max(1, (int)(seconds * Tone.Rate))];
    private float dullLeft, dullRight;
    private int now;

    public (float Left, float Right) Process(float l, float r)
    {
        ref var a = ref left[now];
        ref var b = ref right[now];
        var heard = (a, b);
        dullLeft += (b - dullLeft) * 0.45f;
        dullRight += (a - dullRight) * 0.45f;
        a = (l + r) * 0.5f + dullLeft * feedback;
        b = dullRight * feedback;
        now = (now + 1) % left.Length;
        return heard;
    }
}
