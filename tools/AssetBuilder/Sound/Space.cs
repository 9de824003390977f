namespace Vantoria.AssetBuilder.Sound;

/// <summary>The reverb of a room: early reflections from its walls, then a dense tail.</summary>
internal sealed class Reverb
{
    private const int LineCount = 8, LineSize = 4096, Block = 32;
    private const float Level = 0.6f, EarlyLevel = 0.7f;

    private static readonly int[] Lengths = [1187, 1361, 1543, 1777, 1999, 2239, 2531, 2819];
    private static readonly int[][] Diffusers = [[142, 379, 613], [151, 397, 587]];
    private static readonly (float Milliseconds, float Gain)[][] Walls =
    [
        [(6.7f, 0.8f), (13.1f, -0.62f), (19.9f, 0.5f), (29.3f, -0.4f), (40.1f, 0.3f)],
        [(8.3f, 0.8f), (11.7f, 0.6f), (22.7f, -0.5f), (27.1f, 0.4f), (43.3f, -0.3f)],
    ];

    private readonly float[][] lines = [.. Enumerable.Range(0, LineCount).Select(_ => new float[LineSize])];
    private readonly float[] lengths, gains, speeds;
    private readonly float[] delays = new float[LineCount], dull = new float[LineCount];
    private readonly Side left, right;
    private readonly float damping;
    private int now;

    /// <param name="room">Size of the room, from 0 (small) to 1 (a hall).</param>
    /// <param name="loopSeconds">Length of a sound that loops seamlessly; 0 for other sounds.</param>
    public Reverb(float room, float loopSeconds = 0f)
    {
        var size = 0.6f + 0.55f * room;
        // Seconds until the tail has faded by 60 dB.
        var fade = 0.5f + 0.7f * room + 2.1f * room * room;
        damping = 0.45f - 0.15f * room;
        (left, right) = (new Side(0, size), new Side(1, size));
        lengths = [.. Lengths.Select(n => n * size)];
        gains = [.. lengths.Select(n => MathF.Pow(0.001f, n / (fade * Stereo.Rate)))];
        // The delays oscillate, so that the reverb does not ring. In loops, they complete full cycles, so that the end fits the start.
        speeds = [.. Enumerable.Range(0, LineCount).Select(i => 0.3f + 0.07f * i)
            .Select(hertz => loopSeconds > 0f ? MathF.Ceiling(hertz * loopSeconds) / loopSeconds : hertz)];
    }

    public (float Left, float Right) Process(float inLeft, float inRight)
    {
        if (now % Block == 0)
            for (var i = 0; i < LineCount; i++)
                delays[i] = lengths[i] + 6f * MathF.Sin((float)(Math.Tau * (speeds[i] * (double)now / Stereo.Rate % 1.0)) + i);
        var (earlyLeft, driveLeft) = left.Process(inLeft, now);
        var (earlyRight, driveRight) = right.Process(inRight, now);

        Span<float> heard = stackalloc float[LineCount];
        var sum = 0f;
        for (var i = 0; i < LineCount; i++)
        {
            var whole = (int)delays[i];
            var value = lines[i][(now - whole) & (LineSize - 1)];
            value += (lines[i][(now - whole - 1) & (LineSize - 1)] - value) * (delays[i] - whole);
            dull[i] = value + (dull[i] - value) * damping;
            heard[i] = dull[i] * gains[i];
            sum += heard[i];
        }
        sum *= 2f / LineCount;
        for (var i = 0; i < LineCount; i++) lines[i][now & (LineSize - 1)] = heard[i] - sum + (i % 2 == 0 ? driveLeft : driveRight);
        now++;
        return ((heard[0] - heard[3] + heard[4] - heard[7] + earlyLeft * EarlyLevel) * Level,
            (heard[1] - heard[2] + heard[5] - heard[6] + earlyRight * EarlyLevel) * Level);
    }

    /// <summary>One stereo channel of the reverb: its early reflections, and the filters that smear the sound before the tail.</summary>
    private sealed class Side(int side, float size)
    {
        private const float RumbleCutoff = 160f;

        private readonly float[] past = new float[LineSize];
        private readonly (int Delay, float Gain)[] reflections =
            [.. Walls[side].Select(wall => ((int)(wall.Milliseconds * size * Stereo.Rate / 1000f), wall.Gain))];
        private readonly float[][] diffusers = [.. Diffusers[side].Select(n => new float[n])];
        private float rumble, soft;

        public (float Early, float Drive) Process(float value, int now)
        {
            rumble += (value - rumble) * (MathF.Tau * RumbleCutoff / Stereo.Rate);
            past[now & (LineSize - 1)] = value -= rumble;
            var early = 0f;
            foreach (var (delay, gain) in reflections) early += past[(now - delay) & (LineSize - 1)] * gain;
            // A wall absorbs some of the high frequencies.
            soft += (early - soft) * 0.6f;
            var drive = value;
            foreach (var line in diffusers)
            {
                ref var cell = ref line[now % line.Length];
                var old = cell;
                cell = drive + old * 0.6f;
                drive = old - cell * 0.6f;
            }
            return (soft, drive);
        }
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
