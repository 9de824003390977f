using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Room on the GPU for the corners of some quads.</summary>
internal sealed unsafe class GpuBuffer
{
    /// <summary>As many as 16-bit indices reach.</summary>
    public const int MaxQuads = 16384;

    private const int Float = 0x1406;

    public GpuBuffer(uint indices, int quads)
    {
        Array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(Array);
        Vertices = Rlgl.LoadVertexBuffer(null, quads * 4 * sizeof(Vertex), true);
        Attribute(0, 2, 0);
        Attribute(1, 2, 8);
        Attribute(2, 4, 16);
        Attribute(3, 1, 32);
        Rlgl.EnableVertexBufferElement(indices);
        Rlgl.DisableVertexArray();
    }

    public uint Array { get; }
    public uint Vertices { get; }

    public void Unload()
    {
        Rlgl.UnloadVertexArray(Array);
        Rlgl.UnloadVertexBuffer(Vertices);
    }

    private static void Attribute(uint index, int size, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, Float, false, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(index);
    }
}
