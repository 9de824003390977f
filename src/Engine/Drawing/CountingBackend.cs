namespace Nimbrel.Engine;

/// <summary>Keeps the last draw list instead of drawing it, so that tests and benchmarks can count its quads and commands without a window.</summary>
public sealed class CountingBackend : IRenderBackend
{
    public DrawList Last { get; private set; } = new();
    public int Quads => Last.QuadCount;
    public int Commands => Last.Commands.Length;

    public void Draw(DrawList list) => Last = list;
}
