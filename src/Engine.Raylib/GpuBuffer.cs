/*
 * Joins a vertex array with a dynamic vertex buffer that holds four vertices per quad. The
 * constructor records the attribute layout and the caller's index buffer in the array. Unload
 * frees only the array and the vertex buffer, so the caller keeps ownership of the indices.
 */
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>A vertex buffer on the GPU for a fixed number of quads.</summary>
internal sealed unsafe class GpuBuffer
{
    /// <summary>Maximum number of quads that 16-bit indices can address.</summary>
    public const int MaxQuads = 16384;

    private const int Float = 0x1406;

    public GpuBuffer(uint indices, int quads)
    {
        VertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(VertexArray);
        VertexBuffer = Rlgl.LoadVertexBuffer(null, quads * 4 * sizeof(Vertex), true);
        // Offsets are in bytes: 2 floats end at 8, 2 more at 16, 4 more at 32, then one follows.
        // Vertex must keep this order, and the indices must match the locations in GpuShader's
        // vertex source.
        EnableAttribute(0, 2, 0);
        EnableAttribute(1, 2, 8);
        EnableAttribute(2, 4, 16);
        EnableAttribute(3, 1, 32);
        Rlgl.EnableVertexBufferElement(indices);
        Rlgl.DisableVertexArray();
    }

    public uint VertexArray { get; }
    public uint VertexBuffer { get; }

    public void Unload()
    {
        Rlgl.UnloadVertexArray(VertexArray);
        Rlgl.UnloadVertexBuffer(VertexBuffer);
    }

    private static void EnableAttribute(uint index, int size, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, Float, false, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(index);
    }
}
