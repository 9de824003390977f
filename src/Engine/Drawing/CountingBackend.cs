namespace Nimbrel.Engine;

/// <summary>Draws nothing but keeps the last draw list, for tests and benchmarks without a window.</summary>
public sealed class CountingBackend : IRenderBackend
{
    public DrawList Last { get; private set; } = new();
    public int Quads => Last.QuadCount;
    public int Commands => Last.Commands.Length;

    public void Draw(DrawList list) => Last = list;
}
