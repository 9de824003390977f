namespace Engine.Tests.Drawing;

public sealed class PictureTests : IDisposable
{
    private readonly Host host = new();
    private readonly CountingBackend backend = new();

    public PictureTests() => FrameRenderer.Backend = backend;

    public void Dispose() => host.Dispose();

    private static Sprite MakeSprite(string name, Texture texture) => new() { Name = name, Texture = texture, PixelSize = new Vector2(100f) };

    private static SceneObject CreateSprite(string name, Sprite sprite, int layer = 0, int order = 0, Material? material = null) =>
        new(name) { new SpriteRenderer { Sprite = sprite, SortingLayer = layer, Order = order, Material = material ?? Material.Default } };

    /// <summary>Returns the drawn objects in drawing order, each identified by its x position.</summary>
    private int[] DrawnObjects()
    {
        host.Frame();
        var vertices = backend.Last.Vertices;
        var found = new int[vertices.Length / 4];
        for (var i = 0; i < found.Length; i++) found[i] = (int)MathF.Round(vertices[i * 4].Position.X + 0.5f);
        return found;
    }

    [Fact]
    public void Renderers_are_sorted_by_layer_then_order_then_material()
    {
        var page = new Texture(1, 1, new byte[4]);
        var sprite = MakeSprite("s", page);
        (int Layer, int Order, Material Material)[] given =
        [
            (0, 5, Material.Default), (0, -5, Material.Default), (-1, 99, Material.Default), (1, -70_000, Material.Default),
            (0, 5, Material.Additive), (0, 5, Material.Default), (0, -5, Material.Default), (1, 70_000, Material.Default),
        ];
        for (var i = 0; i < given.Length; i++)
        {
            var x = CreateSprite($"{i}", sprite, given[i].Layer, given[i].Order, given[i].Material);
            x.At = new Vector2(i, 0f);
            host.Add(x);
        }
        Assert.Equal([2, 1, 6, 0, 5, 4, 3, 7], DrawnObjects());
        // Normal and additive blending share a draw call.
        Assert.Equal(1, backend.Commands);

        var first = Scenes.Current.Roots[0];
        first.Active = false;
        Assert.Equal([2, 1, 6, 5, 4, 3, 7], DrawnObjects());
        // A reactivated object is drawn in front of others with the same layer, order and material.
        first.Active = true;
        Assert.Equal([2, 1, 6, 5, 0, 4, 3, 7], DrawnObjects());
    }

    [Fact]
    public void Only_a_different_texture_or_shader_or_clip_area_starts_a_new_draw_call()
    {
        var (a, b) = (new Texture(1, 1, new byte[4]), new Texture(1, 1, new byte[4]));
        var shaded = new Material { Shader = "flash" };
        var list = new DrawList();
        list.BeginPass(null, Matrix3x2.CreateScale(0.1f));
        list.Add(a, Material.Default, 3);
        list.Add(a, Material.Additive);
        list.PushClip(new Rect(0f, 0f, 5f, 5f));
        list.PopClip();
        list.Add(a, Material.Default);
        list.PushClip(new Rect(0f, 0f, 5f, 5f));
        list.PushClip(new Rect(-5f, -5f, 8f, 8f));
        list.Add(a, Material.Default);
        list.PopClip();
        list.PopClip();
        list.Add(a, shaded);
        list.Add(b, shaded);
        Assert.Equal([5, 1, 1, 1], list.Commands.ToArray().Select(c => c.QuadCount));
        Assert.Equal(new Rect(0f, 0f, 0.3f, 0.3f), list.Commands[1].Clip);
        Assert.Equal(DrawList.Everything, list.Commands[2].Clip);
    }

    [Fact]
    public void A_missing_sprite_is_replaced_by_a_placeholder_and_logged_once()
    {
        var sprite = Art.Sprite("nothing/of this name");
        Assert.True(sprite.IsPlaceholder);
        Assert.Same(sprite, Art.Sprite("nothing/of this name"));
        Assert.Null(Resources.Load<Sprite>("nothing/of this name"));
        Assert.Single(host.Logs, e => e.Text.Contains("nothing/of this name"));
    }

    [Fact]
    public void The_letterbox_bars_show_the_same_sky_as_the_screen()
    {
        var (space, menu) = (MakeSprite("space", Texture.White), MakeSprite("menu", Texture.White));
        var image = new Image { Sprite = menu, IsSky = true };
        host.Add(new SceneObject("space") { new ScrollingBackground { Sprite = space, IsSky = true } });
        host.Add(new SceneObject("screen")
        {
            new Canvas(),
            new SceneObject("menu") { UiRect.Fill(), image },
            new SceneObject("other") { UiRect.Fill(), new Image() },
        });
        host.Frame();
        Assert.Same(menu, backend.Last.LetterboxSky);
        image.Alpha = 0.2f;
        host.Frame();
        Assert.Same(space, backend.Last.LetterboxSky);
    }

    /// <summary>Draws a frame and returns the number of quads in it.</summary>
    private int CountDrawnQuads()
    {
        host.Frame();
        return backend.Last.Commands.ToArray().Sum(command => command.QuadCount);
    }

    [Fact]
    public void Quads_behind_an_opaque_full_screen_image_are_not_drawn()
    {
        var sky = new Sprite { Name = "sky", Texture = new Texture(1, 1, new byte[4]), PixelSize = new Vector2(100f), IsOpaque = true };
        var night = new SpriteRenderer { Sprite = MakeSprite("night", Texture.White), Alpha = 0f };
        host.Add(new SceneObject("space") { new ScrollingBackground { Sprite = MakeSprite("space", Texture.White) } });
        host.Add(new SceneObject("night") { night });
        host.Add(new SceneObject("camera") { new Camera { Effects = { new Glow() } } });
        host.Add(new SceneObject("live picture") { new Camera { Target = new RenderTarget(8, 8) } });
        host.Add(new SceneObject("home") { new Canvas { Order = 1 }, new SceneObject("button") { UiRect.Center(90f, 40f), new Image() } });
        var (veil, image) = (new UiGroup(), new Image { Sprite = sky });
        var (frame, rect) = (UiRect.Center(720f, 1280f), UiRect.Center(720f, 1440f));
        var page = new SceneObject("page") { frame, veil, new Mask(), new SceneObject("sky") { rect, image } };
        host.Add(new SceneObject("screen") { new Canvas { Order = 2 }, page });
        // One quad is the image. The other is drawn into the render target, which the image does not cover.
        Assert.Equal(2, CountDrawnQuads());
        // Covered quads are not drawn, but their commands remain, so that their textures are loaded in advance.
        Assert.Equal(5, backend.Commands);

        (Action<bool> Open, string Why)[] holes =
        [
            (isOpen => veil.Alpha = isOpen ? 0.99f : 1f, "it fades"),
            (isOpen => page.Transform.LocalScale = new Vector2(isOpen ? 0.99f : 1f), "it grows"),
            (isOpen => rect.AnchoredPosition = new Vector2(0f, isOpen ? 81f : 80f), "it slides"),
            (isOpen => frame.Size = new Vector2(720f, isOpen ? 1278f : 1280f), "a mask cuts it"),
            (isOpen => page.Transform.Rotation = isOpen ? 1f : 0f, "it turns"),
            (isOpen => image.FillAmount = isOpen ? 0.99f : 1f, "it is filled"),
            (isOpen => image.Material = isOpen ? new Material { Shader = "flash" } : null, "a shader may leave holes"),
            (isOpen => image.Material = isOpen ? Material.Additive : null, "light covers nothing"),
            (isOpen => image.Sprite = isOpen ? MakeSprite("stars", sky.Texture) : sky, "its picture has holes"),
        ];
        foreach (var (open, why) in holes)
        {
            open(true);
            Assert.True(CountDrawnQuads() == 5, why);
            open(false);
            Assert.True(CountDrawnQuads() == 2, why);
        }
        image.Alpha = 0.5f;
        night.Alpha = 0.5f;
        Assert.Equal(7, CountDrawnQuads());
    }

    private sealed class Glow : CameraEffect
    {
        public override void Draw(DrawList list, RenderTarget picture, RenderTarget? target) => list.Show(picture, target, Material.Default);
    }

    [Fact]
    public void A_flipped_sprite_is_mirrored_around_its_pivot()
    {
        var sprite = new Sprite { Name = "s", Texture = Texture.White, PixelSize = new Vector2(200f, 100f), Pivot = new Vector2(0.25f, 0f) };
        var x = new SceneObject("x") { new SpriteRenderer { Sprite = sprite, FlipX = true } };
        host.Add(x);
        host.Frame();
        // The sprite is flipped, so its left edge is to the right of the pivot.
        Assert.Equal(new Vector2(0.5f, 0f), backend.Last.Vertices[0].Position);
        Assert.Equal(new Vector2(-1.5f, 1f), backend.Last.Vertices[2].Position);
        Assert.Equal(sprite.UvMin, backend.Last.Vertices[0].Uv);
    }

    [Fact]
    public void Cameras_draw_in_order_of_depth_and_show_only_their_layers()
    {
        var sprite = MakeSprite("s", Texture.White);
        host.Add(new SceneObject("a", 0) { new SpriteRenderer { Sprite = sprite } });
        host.Add(new SceneObject("b", 3) { new SpriteRenderer { Sprite = sprite } });
        host.Add(new SceneObject("late") { new Camera { Depth = 5, Layers = 1 << 3 } });
        host.Add(new SceneObject("early") { new Camera { Depth = 1 } });
        host.Frame();
        Assert.Equal([2, 1, 0], backend.Last.Passes.ToArray().Select(p => p.CommandCount == 0 ? 0 : backend.Last.Commands[p.FirstCommand].QuadCount));

        var camera = Camera.Main!;
        camera.Transform.Position = new Vector2(1f, 2f);
        Assert.Equal(new Vector2(1f, 2f), camera.ScreenToWorld(FrameRenderer.ReferenceSize / 2f));
        Assert.Equal(new Vector2(360f, 740f), camera.WorldToScreen(new Vector2(1f, 3f)));
    }

    [Fact]
    public void Drawing_thousands_of_sprites_allocates_nothing()
    {
        var sprite = MakeSprite("s", Texture.White);
        for (var i = 0; i < 3000; i++) host.Add(CreateSprite("x", sprite, order: i % 7));
        for (var i = 0; i < 5; i++) host.Frame();
        Assert.Equal(0, Host.MeasureAllocatedBytes(() => host.Run(0.3)));
        Assert.Equal(3000, backend.Quads);
    }
}
