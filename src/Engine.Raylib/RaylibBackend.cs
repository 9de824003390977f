/*
 * Draws one DrawList per call of Draw: it uploads the vertices, fills the letterbox bars and then
 * runs the passes in order, choosing shader and textures for each command. Images are read on
 * other threads by Prepare, while GetTextureId uploads them on the drawing thread and stores the
 * result in the texture's Native. A list of weak references lets FreeUnused release textures whose
 * owners are gone. SetWindowSize must run before the first Draw, because viewports and
 * screen-sized targets depend on Area.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Draws a finished draw list on the GPU, with its own vertex buffers instead of Raylib's.</summary>
internal sealed unsafe class RaylibBackend : IRenderBackend, IDisposable
{
    /// <summary>
    /// Indices are 16 bits wide and a quad has four vertices, so this must not exceed 65536 / 4 =
    /// 16384.
    /// </summary>
    private const int QuadsPerBuffer = GpuBuffer.MaxQuads;

    /// <summary>Number of buffer sets, used in turn because the GPU may still read earlier frames.</summary>
    private const int BufferSets = 3;

    /// <summary>
    /// Needs one list per buffer set. Lists grow when a frame has more quads than before and keep
    /// their buffers until Dispose.
    /// </summary>
    private readonly List<GpuBuffer>[] buffers = [[], [], []];
    /// <summary>
    /// A null value records that loading failed, so that it is not tried again in each frame;
    /// GetShader then uses the sprite shader.
    /// </summary>
    private readonly Dictionary<string, GpuShader?> shaders = [];
    /// <summary>
    /// The owner is held weakly so that it can be collected, but the GpuTexture strongly, so that
    /// its handles can still be freed afterwards.
    /// </summary>
    private readonly List<(WeakReference<Texture> Owner, GpuTexture Texture)> textures = [];
    /// <summary>
    /// Images being read, or read but not yet uploaded. GetTextureId removes the entry and disposes
    /// the pixels.
    /// </summary>
    private readonly ConcurrentDictionary<Texture, Task<Pixels>> preparing = [];
    private readonly GpuShader sprites = GpuShader.ForSprites();
    private readonly GpuShader glyphs = GpuShader.ForGlyphs();
    private readonly uint indices;
    private readonly Letterbox letterbox;
    private (int Width, int Height) window;
    private int bufferSet;
    /// <summary>
    /// Shader whose view and time are already set in the current pass. Null makes the next command
    /// set them again.
    /// </summary>
    private GpuShader? activeShader;

    public RaylibBackend()
    {
        var order = new ushort[QuadsPerBuffer * 6];
        for (var quad = 0; quad < QuadsPerBuffer; quad++)
        {
            ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
            // Two triangles that share the diagonal from corner 0 to corner 2. Quad 1, for
            // example, gets 4, 5, 6, 4, 6, 7.
            for (var i = 0; i < 6; i++) order[quad * 6 + i] = (ushort)(quad * 4 + corners[i]);
        }
        fixed (ushort* start = order) indices = Rlgl.LoadVertexBufferElement(start, order.Length * sizeof(ushort), false);
        // The letterbox borrows the indices and the sprite shader; its Unload leaves them alone,
        // so Dispose has to release them.
        letterbox = new Letterbox(indices, sprites, GetTextureId);
    }

    /// <summary>Area of the window that shows the game, in pixels from the lower left corner.</summary>
    public (int X, int Y, int Width, int Height) Area { get; private set; }

    /// <summary>
    /// The very list passed to Draw, not a copy, so later changes to that list show here too.
    /// </summary>
    public DrawList? LastFrame { get; private set; }

    /// <summary>Fits the game into a window of this size without changing the game's aspect ratio.</summary>
    public void SetWindowSize(int width, int height)
    {
        window = (width, height);
        // The smaller ratio makes the game fit both ways. If the reference size were 1600 x 900, a
        // window of 1600 x 1000 would give scale 1 and bars of 50 pixels above and below.
        var scale = Math.Min(width / FrameRenderer.ReferenceSize.X, height / FrameRenderer.ReferenceSize.Y);
        var (w, h) = ((int)MathF.Round(FrameRenderer.ReferenceSize.X * scale), (int)MathF.Round(FrameRenderer.ReferenceSize.Y * scale));
        // At least one pixel each way, so that a window without any size still gives a usable
        // viewport.
        Area = ((width - w) / 2, (height - h) / 2, Math.Max(w, 1), Math.Max(h, 1));
    }

    public void Draw(DrawList list)
    {
        LastFrame = list;
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.AlphaPremultiply);
        // Clearing obeys the scissor rectangle, so the test must be off for the bars to be cleared
        // as well.
        Rlgl.DisableScissorTest();
        Rlgl.ClearColor(0, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
        // Must change before Upload, since DrawQuads reads from the same set. A set is overwritten
        // three frames after it was filled.
        bufferSet = (bufferSet + 1) % BufferSets;
        Upload(list.Vertices);
        letterbox.Draw(list.LetterboxSky, window, Area);

        foreach (ref readonly var pass in list.Passes) DrawPass(list, pass);

        Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        activeShader = null;
        // Runs after the passes, so the image is ready for the next frame and the upload cannot
        // disturb bindings in use.
        UploadOne();
        FreeUnused();
    }

    /// <summary>Starts reading the image on another thread, so that no frame has to wait for it.</summary>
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
        // Waits for reads still running, because their native memory can only be freed once they
        // are done.
        foreach (var reading in preparing.Values) reading.GetAwaiter().GetResult().Dispose();
        foreach (var (_, texture) in textures) texture.Unload();
        foreach (var shader in shaders.Values) shader?.Unload();
        foreach (var buffer in buffers.SelectMany(b => b)) buffer.Unload();
        letterbox.Unload();
        Rlgl.UnloadVertexBuffer(indices);
        sprites.Unload();
        glyphs.Unload();
    }

    private void Upload(ReadOnlySpan<Vertex> vertices)
    {
        for (var i = 0; vertices.Length > 0; i++)
        {
            if (i == buffers[bufferSet].Count) buffers[bufferSet].Add(new GpuBuffer(indices, QuadsPerBuffer));
            // Cuts at a multiple of four vertices, so no quad is split and quad n lands in buffer
            // n / QuadsPerBuffer, where DrawQuads looks for it.
            var batch = vertices[..Math.Min(vertices.Length, QuadsPerBuffer * 4)];
            fixed (Vertex* start = batch) Rlgl.UpdateVertexBuffer(buffers[bufferSet][i].VertexBuffer, start, batch.Length * sizeof(Vertex), 0);
            vertices = vertices[batch.Length..];
        }
    }

    private void DrawPass(DrawList list, in DrawPass pass)
    {
        var area = Area;
        if (pass.Target is { } target)
        {
            var gpu = GetTarget(target);
            Rlgl.EnableFramebuffer(gpu.Framebuffer);
            area = (0, 0, gpu.Width, gpu.Height);
        }
        Rlgl.Viewport(area.X, area.Y, area.Width, area.Height);
        if (pass.Clear is { } color)
        {
            // Clears only the game's area, not the letterbox bars.
            Rlgl.EnableScissorTest();
            Rlgl.Scissor(area.X, area.Y, area.Width, area.Height);
            // The clear colour is premultiplied, to match the blend mode and the textures.
            Rlgl.ClearColor(Byte(color.R * color.A), Byte(color.G * color.A), Byte(color.B * color.A), Byte(color.A));
            Rlgl.ClearScreenBuffers();
        }
        Rlgl.DisableScissorTest();

        // The view belongs to the pass but is only set when the shader changes, so a shader kept
        // from the previous pass would draw with the old view.
        activeShader = null;
        var clip = DrawList.Everything;
        foreach (ref readonly var command in list.Commands.Slice(pass.FirstCommand, pass.CommandCount))
        {
            if (command.Clip != clip)
            {
                clip = command.Clip;
                SetClip(clip, area);
            }
            // Nothing would be visible, and this also skips the loading of textures for such
            // commands.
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
        // Clip coordinates run from -1 to 1 across the area. In an area 800 wide, a clip from 0 to
        // 1 covers pixels 400 to 800.
        var min = (clip.Min + Vector2.One) * 0.5f * size;
        var max = (clip.Max + Vector2.One) * 0.5f * size;
        var (x, y) = ((int)MathF.Round(min.X), (int)MathF.Round(min.Y));
        Rlgl.EnableScissorTest();
        // The size is the difference of the rounded edges, so adjoining clips neither overlap nor
        // leave a gap: edges at 10.4 and 20.6 give x 10 and width 11.
        Rlgl.Scissor(area.X + x, area.Y + y, (int)MathF.Round(max.X) - x, (int)MathF.Round(max.Y) - y);
    }

    private void Prepare(in DrawCommand command, in Matrix3x2 view)
    {
        var shader = GetShader(command);
        if (shader != activeShader)
        {
            activeShader = shader;
            shader.Use();
            // Each vector holds the factors of x and y and the offset for one output coordinate,
            // so a dot product with (x, y, 1) transforms a point.
            shader.Set("viewX", new Vector3(view.M11, view.M21, view.M31));
            shader.Set("viewY", new Vector3(view.M12, view.M22, view.M32));
            // The time restarts every hour, because large floats are too imprecise for smooth animation.
            shader.Set("time", new Vector4((float)(Time.ExactNow % 3600.0)), 1);
        }
        // Set for each command, because consecutive glyph commands can use textures with different
        // values.
        if (shader == glyphs) shader.Set("distancePerTexel", new Vector4(command.Texture.DistancePerTexel), 1);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(GetTextureId(command.Texture));
        // The built-in shaders take no material values. This also covers a material whose own
        // shader failed to load.
        if (command.Material is not { } material || shader == sprites || shader == glyphs) return;
        shader.Set(material.Values);
        var slot = 0;
        foreach (var (name, texture) in material.Textures)
        {
            // Slot 0 holds the command's own texture, so the material's textures start at slot 1.
            Rlgl.ActiveTextureSlot(++slot);
            Rlgl.EnableTexture(GetTextureId(texture));
            shader.Set(name, slot);
        }
        if (slot > 0) Rlgl.ActiveTextureSlot(0);
    }

    private void DrawQuads(int first, int count)
    {
        // Splits a range that crosses buffers. With first at QuadsPerBuffer - 10 and a count of
        // 30, it draws 10 quads from one buffer and 20 from the start of the next.
        while (count > 0)
        {
            var start = first % QuadsPerBuffer;
            var batchSize = Math.Min(count, QuadsPerBuffer - start);
            Rlgl.EnableVertexArray(buffers[bufferSet][first / QuadsPerBuffer].VertexArray);
            Rlgl.DrawVertexArrayElements(start * 6, batchSize * 6, null);
            first += batchSize;
            count -= batchSize;
        }
    }

    private GpuShader GetShader(in DrawCommand command)
    {
        if (command.Texture.Kind == TextureKind.Distance) return glyphs;
        if (command.Material?.Shader is not { } name) return sprites;
        Prepare(name);
        return shaders[name] ?? sprites;
    }

    private uint GetTextureId(Texture texture)
    {
        if (texture is RenderTarget target) return GetTarget(target).Id;
        if (texture.Native is GpuTexture { Id: not 0 } known) return known.Id;
        Prepare(texture);
        // Blocks until the image is read, if Prepare was not called early enough. The pixels are
        // disposed on return, after the upload.
        using var pixels = preparing[texture].GetAwaiter().GetResult();
        preparing.TryRemove(texture, out _);
        return Register(texture, GpuTexture.Upload(pixels, texture.Repeats)).Id;
    }

    /// <summary>Uploads one prepared image. Uploading several in one frame would cause stutter.</summary>
    private void UploadOne()
    {
        if (preparing.IsEmpty) return;
        foreach (var (texture, reading) in preparing)
        {
            // Skips unfinished reads, for which GetTextureId would wait.
            if (!reading.IsCompletedSuccessfully) continue;
            GetTextureId(texture);
            return;
        }
    }

    private GpuTexture GetTarget(RenderTarget target)
    {
        if (target.ScreenFraction > 0f)
            target.Resize(Math.Max(1, (int)(Area.Width * target.ScreenFraction)), Math.Max(1, (int)(Area.Height * target.ScreenFraction)));
        if (target.Native is GpuTexture { Id: not 0 } known)
        {
            if (known.Width == target.Width && known.Height == target.Height) return known;
            // Sets the old Id to 0, by which FreeUnused later drops its entry, while Register adds
            // one for the replacement.
            known.Unload();
        }
        // Creating the target's texture unbinds the current pass's framebuffer, so bind it again afterwards.
        var bound = Rlgl.GetActiveFramebuffer();
        var texture = Register(target, GpuTexture.CreateTarget(target.Width, target.Height, target.IsHdr));
        Rlgl.EnableFramebuffer(bound);
        return texture;
    }

    private GpuTexture Register(Texture owner, GpuTexture texture)
    {
        textures.Add((new WeakReference<Texture>(owner), texture));
        owner.Native = texture;
        return texture;
    }

    /// <summary>Frees the GPU memory of garbage-collected textures. Unbinds the framebuffer, so call it after all passes.</summary>
    private void FreeUnused()
    {
        // Runs backwards, because RemoveAt shifts the entries behind the removed one.
        for (var i = textures.Count - 1; i >= 0; i--)
        {
            if (textures[i].Texture.Id != 0 && textures[i].Owner.TryGetTarget(out _)) continue;
            textures[i].Texture.Unload();
            textures.RemoveAt(i);
        }
    }

    /// <summary>
    /// The cast truncates, so adding 0.5 rounds to nearest: 0.5 becomes 128. Clamping keeps values
    /// outside 0 to 1 from wrapping.
    /// </summary>
    private static byte Byte(float fraction) => (byte)Math.Clamp(fraction * 255f + 0.5f, 0f, 255f);
}
