using System.Collections.Concurrent;
using System.Numerics;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Draws a finished list with the GPU, from vertex buffers of its own.</summary>
internal sealed unsafe class RaylibBackend : IRenderBackend, IDisposable
{
    private const int QuadsPerBuffer = GpuBuffer.MaxQuads;

    /// <summary>The GPU may still read the last frames' vertices while new ones are written.</summary>
    private const int BufferSets = 3;

    private readonly List<GpuBuffer>[] buffers = [[], [], []];
    private readonly Dictionary<string, GpuShader?> shaders = [];
    private readonly List<(WeakReference<Texture> Owner, GpuTexture Texture)> textures = [];
    private readonly ConcurrentDictionary<Texture, Task<Pixels>> preparing = [];
    private readonly GpuShader sprites = GpuShader.ForSprites();
    private readonly GpuShader glyphs = GpuShader.ForGlyphs();
    private readonly uint indices;
    private readonly Surroundings surroundings;
    private (int Width, int Height) window;
    private int set;
    private GpuShader? used;

    public RaylibBackend()
    {
        var order = new ushort[QuadsPerBuffer * 6];
        for (var quad = 0; quad < QuadsPerBuffer; quad++)
        {
            ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < 6; i++) order[quad * 6 + i] = (ushort)(quad * 4 + corners[i]);
        }
        fixed (ushort* start = order) indices = Rlgl.LoadVertexBufferElement(start, order.Length * sizeof(ushort), false);
        surroundings = new Surroundings(indices, sprites, IdOf);
    }

    /// <summary>The part of the window that shows the game, in its own pixels from the lower left corner.</summary>
    public (int X, int Y, int Width, int Height) Area { get; private set; }

    public DrawList? Last { get; private set; }

    /// <summary>The largest area of the game's shape that fits, in the middle.</summary>
    public void Fit(int width, int height)
    {
        window = (width, height);
        var scale = Math.Min(width / FrameRenderer.ReferenceSize.X, height / FrameRenderer.ReferenceSize.Y);
        var (w, h) = ((int)MathF.Round(FrameRenderer.ReferenceSize.X * scale), (int)MathF.Round(FrameRenderer.ReferenceSize.Y * scale));
        Area = ((width - w) / 2, (height - h) / 2, Math.Max(w, 1), Math.Max(h, 1));
    }

    public void Draw(DrawList list)
    {
        Last = list;
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.AlphaPremultiply);
        Rlgl.DisableScissorTest();
        Rlgl.ClearColor(0, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
        set = (set + 1) % BufferSets;
        Upload(list.Vertices);
        surroundings.Draw(list.Surroundings, window, Area);

        foreach (ref readonly var pass in list.Passes) DrawPass(list, pass);

        Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        used = null;
        UploadOne();
        FreeUnused();
    }

    /// <summary>Reads the picture on another thread, so that no frame has to wait for it.</summary>
    public void Prepare(Texture texture)
    {
        if (texture is not RenderTarget && texture.Native is not GpuTexture { Id: not 0 })
            preparing.GetOrAdd(texture, static t => Task.Run(() => Pixels.Read(t)));
    }

    public void Prepare(string shader)
    {
        if (!shaders.ContainsKey(shader)) shaders[shader] = GpuShader.Load(shader);
    }

    public void Dispose()
    {
        foreach (var reading in preparing.Values) reading.GetAwaiter().GetResult().Dispose();
        foreach (var (_, texture) in textures) texture.Unload();
        foreach (var shader in shaders.Values) shader?.Unload();
        foreach (var buffer in buffers.SelectMany(b => b)) buffer.Unload();
        surroundings.Unload();
        Rlgl.UnloadVertexBuffer(indices);
        sprites.Unload();
        glyphs.Unload();
    }

    private void Upload(ReadOnlySpan<Vertex> vertices)
    {
        for (var i = 0; vertices.Length > 0; i++)
        {
            if (i == buffers[set].Count) buffers[set].Add(new GpuBuffer(indices, QuadsPerBuffer));
            var part = vertices[..Math.Min(vertices.Length, QuadsPerBuffer * 4)];
            fixed (Vertex* start = part) Rlgl.UpdateVertexBuffer(buffers[set][i].Vertices, start, part.Length * sizeof(Vertex), 0);
            vertices = vertices[part.Length..];
        }
    }

    private void DrawPass(DrawList list, in DrawPass pass)
    {
        var area = Area;
        if (pass.Target is { } target)
        {
            var gpu = TargetOf(target);
            Rlgl.EnableFramebuffer(gpu.Framebuffer);
            area = (0, 0, gpu.Width, gpu.Height);
        }
        Rlgl.Viewport(area.X, area.Y, area.Width, area.Height);
        if (pass.Clear is { } color)
        {
            // What surrounds the picture stays.
            Rlgl.EnableScissorTest();
            Rlgl.Scissor(area.X, area.Y, area.Width, area.Height);
            Rlgl.ClearColor(Byte(color.R * color.A), Byte(color.G * color.A), Byte(color.B * color.A), Byte(color.A));
            Rlgl.ClearScreenBuffers();
        }
        Rlgl.DisableScissorTest();

        used = null;
        var clip = DrawList.Everything;
        foreach (ref readonly var command in list.Commands.Slice(pass.FirstCommand, pass.CommandCount))
        {
            if (command.Clip != clip)
            {
                clip = command.Clip;
                SetClip(clip, area);
            }
            if (clip.Width <= 0f || clip.Height <= 0f) continue;
            Prepare(command, pass.View);
            DrawQuads(command.FirstQuad, command.QuadCount);
        }
        if (pass.Target is not null) Rlgl.DisableFramebuffer();
    }

    private static void SetClip(in Rect clip, in (int X, int Y, int Width, int Height) area)
    {
        if (clip == DrawList.Everything)
        {
            Rlgl.DisableScissorTest();
            return;
        }
        var size = new Vector2(area.Width, area.Height);
        var min = (clip.Min + Vector2.One) * 0.5f * size;
        var max = (clip.Max + Vector2.One) * 0.5f * size;
        var (x, y) = ((int)MathF.Round(min.X), (int)MathF.Round(min.Y));
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(area.X + x, area.Y + y, (int)MathF.Round(max.X) - x, (int)MathF.Round(max.Y) - y);
    }

    private void Prepare(in DrawCommand command, in Matrix3x2 view)
    {
        var shader = ShaderOf(command);
        if (shader != used)
        {
            used = shader;
            shader.Use();
            shader.Set("viewX", new Vector3(view.M11, view.M21, view.M31));
            shader.Set("viewY", new Vector3(view.M12, view.M22, view.M32));
            // Starts over each hour: with 32 bits it would tremble after a day.
            shader.Set("time", new Vector4((float)(Time.ExactNow % 3600.0)), 1);
        }
        if (shader == glyphs) shader.Set("distancePerTexel", new Vector4(command.Texture.DistancePerTexel), 1);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(IdOf(command.Texture));
        if (command.Material is not { } material || shader == sprites || shader == glyphs) return;
        shader.Set(material.Values);
        var slot = 0;
        foreach (var (name, texture) in material.Textures)
        {
            Rlgl.ActiveTextureSlot(++slot);
            Rlgl.EnableTexture(IdOf(texture));
            shader.Set(name, slot);
        }
        if (slot > 0) Rlgl.ActiveTextureSlot(0);
    }

    private void DrawQuads(int first, int count)
    {
        while (count > 0)
        {
            var at = first % QuadsPerBuffer;
            var now = Math.Min(count, QuadsPerBuffer - at);
            Rlgl.EnableVertexArray(buffers[set][first / QuadsPerBuffer].Array);
            Rlgl.DrawVertexArrayElements(at * 6, now * 6, null);
            first += now;
            count -= now;
        }
    }

    private GpuShader ShaderOf(in DrawCommand command)
    {
        if (command.Texture.Kind == TextureKind.Distance) return glyphs;
        if (command.Material?.Shader is not { } name) return sprites;
        Prepare(name);
        return shaders[name] ?? sprites;
    }

    private uint IdOf(Texture texture)
    {
        if (texture is RenderTarget target) return TargetOf(target).Id;
        if (texture.Native is GpuTexture { Id: not 0 } known) return known.Id;
        Prepare(texture);
        using var pixels = preparing[texture].GetAwaiter().GetResult();
        preparing.TryRemove(texture, out _);
        return Keep(texture, GpuTexture.Upload(pixels, texture.Repeats)).Id;
    }

    /// <summary>One picture a frame goes to the GPU before it is needed: a screen that needs five of them at once would stall.</summary>
    private void UploadOne()
    {
        if (preparing.IsEmpty) return;
        foreach (var (texture, reading) in preparing)
        {
            if (!reading.IsCompletedSuccessfully) continue;
            IdOf(texture);
            return;
        }
    }

    private GpuTexture TargetOf(RenderTarget target)
    {
        if (target.ScreenFraction > 0f)
            target.Resize(Math.Max(1, (int)(Area.Width * target.ScreenFraction)), Math.Max(1, (int)(Area.Height * target.ScreenFraction)));
        if (target.Native is GpuTexture { Id: not 0 } known)
        {
            if (known.Width == target.Width && known.Height == target.Height) return known;
            known.Unload();
        }
        // A pass may show a target that nothing was drawn into yet. Making one unbinds the framebuffer that the pass draws into.
        var bound = Rlgl.GetActiveFramebuffer();
        var made = Keep(target, GpuTexture.Target(target.Width, target.Height, target.IsHdr));
        Rlgl.EnableFramebuffer(bound);
        return made;
    }

    private GpuTexture Keep(Texture owner, GpuTexture made)
    {
        textures.Add((new WeakReference<Texture>(owner), made));
        owner.Native = made;
        return made;
    }

    /// <summary>
    /// Frees what belonged to textures that were garbage collected. Not during a pass: freeing a target unbinds the framebuffer, and the rest of
    /// the pass would be drawn into the window.
    /// </summary>
    private void FreeUnused()
    {
        for (var i = textures.Count - 1; i >= 0; i--)
        {
            if (textures[i].Texture.Id != 0 && textures[i].Owner.TryGetTarget(out _)) continue;
            textures[i].Texture.Unload();
            textures.RemoveAt(i);
        }
    }

    private static byte Byte(float part) => (byte)Math.Clamp(part * 255f + 0.5f, 0f, 255f);
}
