namespace Vantoria.AssetBuilder.Sound;

/// <summary>A sound with two channels of samples.</summary>
internal sealed class Stereo(int length)
{
    public const int Rate = 44100;

    public float[] Left { get; } = new float[length];
    public float[] Right { get; } = new float[length];
    public int Length => Left.Length;
    public float Peak => Math.Max(Left.Max(Math.Abs), Right.Max(Math.Abs));

    /// <summary>Mixes in another sound at an offset in samples.</summary>
    /// <param name="around">True to wrap samples beyond the end around to the start, false to discard them.</param>
    public void Add(Stereo other, int at, float left, float right, bool around)
    {
        for (var i = 0; i < other.Length; i++)
        {
            var to = at + i;
            if (to >= Length)
            {
                if (!around) return;
                to %= Length;
            }
            Left[to] += other.Left[i] * left;
            Right[to] += other.Right[i] * right;
        }
    }
}
