using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Draws finished draw lists. Implemented by the window, and by <see cref="CountingBackend"/> for tests.</summary>
public interface IRenderBackend
{
    /// <summary>Draws the list. The engine does not change it until the next frame.</summary>
    void Draw(DrawList list);

    /// <summary>Starts loading a texture that will be drawn soon. May be called from any thread.</summary>
    void Prepare(Texture texture) { }

    /// <summary>Compiles a shader that will be used soon. Main thread only.</summary>
    void Prepare(string shader) { }
}

/// <summary>Builds the draw list of each frame and passes it to the backend, if there is one.</summary>
public static class FrameRenderer
{
    /// <summary>Size of the game's area in reference pixels, the unit of the layout. They are scaled to fit the window.</summary>
    public static readonly Vector2 ReferenceSize = new(720f, 1280f);

    /// <summary>Reference pixels per world unit.</summary>
    public const float PixelsPerUnit = 100f;

    private static readonly CallList Renderers = new(c => ref ((Renderer)c).DrawSlot);
    private static readonly DrawList List = new();
    private static readonly DrawOrder Order = new();
    private static readonly RenderTarget[] EffectTargets = [new() { IsHdr = true }, new() { IsHdr = true }];

    /// <summary>Backend that draws the frames. Null if there is no window.</summary>
    public static IRenderBackend? Backend { get; set; }

    /// <summary>Converts a position in the window to reference pixels.</summary>
    /// <param name="pixel">Position in pixels from the window's upper left corner.</param>
    /// <param name="area">Area of the window that shows the game, in pixels from the lower left corner.</param>
    public static Vector2 ToReferencePixels(Vector2 pixel, int windowHeight, (int X, int Y, int Width, int Height) area) =>
        new Vector2(pixel.X - area.X, windowHeight - pixel.Y - area.Y) / new Vector2(area.Width, area.Height) * ReferenceSize;

    internal static void Add(Renderer renderer)
    {
        // Renderers inside a WorldView are drawn by the view.
        if (!WorldView.Contains(renderer.Object)) Renderers.Add(renderer);
    }

    internal static void Remove(Renderer renderer) => Renderers.Remove(renderer);

    /// <summary>Called after an active object has been moved into or out of a <see cref="WorldView"/>.</summary>
    internal static void OnWorldViewChanged(SceneObject x)
    {
        foreach (var renderer in x.GetAllInChildren<Renderer>())
        {
            Remove(renderer);
            if (renderer.Running) Add(renderer);
        }
    }

    internal static void Compose()
    {
        if (Backend is null) return;
        List.Clear();
        Order.Sort(Renderers.Items);

        if (Camera.All.Count == 0)
        {
            List.BeginPass(null, Camera.ViewAt(Vector2.Zero, 0f, Camera.PlayHeight));
            DrawAll(onScreen: false, ~0);
        }
        for (var i = 0; i < Camera.All.Count; i++) DrawCamera(Camera.All[i]);

        List.Output = null;
        List.BeginPass(null, Camera.ViewAt(Vector2.Zero, 0f, Camera.PlayHeight));
        DrawAll(onScreen: true, ~0);
        List.DropHidden();
        Backend.Draw(List);
    }

    /// <summary>Called instead of Compose in frames that are not drawn, to remove the gaps left by disabled renderers.</summary>
    internal static void SkipFrame() => Renderers.RemoveGaps();

    internal static void Reset()
    {
        Renderers.Clear();
        List.Clear();
        Backend = null;
    }

    private static void DrawCamera(Camera camera)
    {
        List.Output = camera.Target;
        var effects = 0;
        foreach (var effect in camera.Effects) effects += effect.Enabled ? 1 : 0;
        // Effects read the camera's image, so it is drawn into an intermediate target first.
        var image = EffectTargets[0];
        List.BeginPass(effects > 0 ? image : camera.Target, camera.View, effects > 0 ? camera.Background ?? default(Color) : camera.Background);
        DrawAll(onScreen: false, camera.Layers);
        foreach (var effect in camera.Effects)
        {
            if (!effect.Enabled) continue;
            var next = --effects == 0 ? camera.Target : image == EffectTargets[0] ? EffectTargets[1] : EffectTargets[0];
            effect.Draw(List, image, next);
            image = next!;
        }
    }

    private static void DrawAll(bool onScreen, int layers)
    {
        var all = Order.Sorted;
        for (var i = 0; i < all.Length;)
        {
            try
            {
                for (; i < all.Length; i++)
                {
                    var renderer = all[i];
                    if (renderer.IsOnScreen == onScreen && (layers & 1 << renderer.Object.Layer) != 0) renderer.Draw(List);
                }
            }
            catch (Exception error)
            {
                Log.Exception(error, all[i]);
                i++;
            }
        }
    }
}

/// <summary>Sorts renderers by sorting layer, order and material. The sort is stable.</summary>
internal sealed class DrawOrder
{
    private (ulong Key, Renderer Renderer)[] entries = new (ulong, Renderer)[1024];
    private (ulong Key, Renderer Renderer)[] buffer = new (ulong, Renderer)[1024];
    private Renderer[] sorted = new Renderer[1024];
    private int count;

    public ReadOnlySpan<Renderer> Sorted => sorted.AsSpan(0, count);

    public void Sort(ReadOnlySpan<Component?> renderers)
    {
        if (renderers.Length > entries.Length)
        {
            var capacity = Math.Max(renderers.Length, entries.Length * 2);
            entries = new (ulong, Renderer)[capacity];
            buffer = new (ulong, Renderer)[capacity];
            sorted = new Renderer[capacity];
        }
        // Renderers that are no longer drawn must not be kept alive by these arrays.
        if (renderers.Length < count)
        {
            Array.Clear(entries, renderers.Length, count - renderers.Length);
            Array.Clear(sorted, renderers.Length, count - renderers.Length);
        }
        count = renderers.Length;

        var (all, any) = (ulong.MaxValue, 0ul);
        for (var i = 0; i < count; i++)
        {
            var renderer = (Renderer)renderers[i]!;
            var key = KeyOf(renderer);
            entries[i] = (key, renderer);
            all &= key;
            any |= key;
        }

        Span<int> starts = stackalloc int[256];
        for (var shift = 0; shift < 64; shift += 8)
        {
            // Skip bytes that are the same in all keys.
            if (((all ^ any) >> shift & 0xff) == 0) continue;
            starts.Clear();
            for (var i = 0; i < count; i++) starts[(int)(entries[i].Key >> shift & 0xff)]++;
            var sum = 0;
            for (var digit = 0; digit < 256; digit++) (starts[digit], sum) = (sum, sum + starts[digit]);
            for (var i = 0; i < count; i++) buffer[starts[(int)(entries[i].Key >> shift & 0xff)]++] = entries[i];
            (entries, buffer) = (buffer, entries);
        }
        Array.Clear(buffer, 0, count);
        for (var i = 0; i < count; i++) sorted[i] = entries[i].Renderer;
    }

    private static ulong KeyOf(Renderer renderer) =>
        (ulong)(ushort)(Math.Clamp(renderer.SortingLayer, short.MinValue, short.MaxValue) + 0x8000) << 48
        | (ulong)((uint)renderer.Order ^ 0x8000_0000u) << 16
        | (ushort)renderer.Material.Id;
}
