namespace Nimbrel.Engine;

/// <summary>Counts quads and draw commands for tests and benchmarks instead of drawing the frame.</summary>
public sealed class CountingBackend : IRenderBackend
{
    public DrawList Last { get; private set; } = new();
    public int Quads => Last.QuadCount;
    public int Commands => Last.Commands.Length;

    public void Draw(DrawList list) => Last = list;
}
