namespace Nimbrel.Engine;

/// <summary>Keeps the last draw list for tests and benchmarks instead of drawing it.</summary>
public sealed class CountingBackend : IRenderBackend
{
    public DrawList Last { get; private set; } = new();
    public int Quads => Last.QuadCount;
    public int Commands => Last.Commands.Length;

    public void Draw(DrawList list) => Last = list;
}
