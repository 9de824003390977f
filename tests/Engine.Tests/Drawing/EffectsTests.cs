namespace Engine.Tests.Drawing;

public sealed class EffectsTests : IDisposable
{
    private readonly Host host = new();
    private readonly CountingBackend backend = new();
    private readonly Sprite sprite = new() { Name = "s", Texture = new Texture(1, 1, new byte[4]), PixelSize = new Vector2(100f) };

    public EffectsTests() => FrameRenderer.Backend = backend;

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_particle_emitter_combines_bursts_with_a_continuous_stream()
    {
        var emitter = new ParticleEmitter
        {
            Sprites = [sprite],
            Duration = 1f,
            Rate = 100f,
            Bursts = [new Burst(0f, 30), new Burst(0.5f, 20)],
            Life = 0.4f,
        };
        var child = new ParticleEmitter { Sprites = [sprite], Bursts = [new Burst(0f, 7)], Life = 0.2f, PlayOnEnable = false };
        host.Add(new SceneObject("effect") { emitter, new SceneObject("below") { child } });

        host.Run(0.1);
        Assert.InRange(emitter.LiveCount, 38, 41);
        host.Run(0.5);
        // 20 particles of the second burst and 40 of the stream are alive.
        Assert.InRange(emitter.LiveCount, 58, 62);
        host.Run(1.0);
        Assert.False(emitter.IsPlaying);

        emitter.Play();
        // The first burst is visible in the same frame, and is not repeated in the next.
        Assert.Equal(7, child.LiveCount);
        host.Run(0.05);
        Assert.Equal(7, child.LiveCount);
        emitter.Stop();
        host.Run(0.5);
        Assert.False(emitter.IsPlaying);
    }

    [Fact]
    public void Particles_pause_with_the_game_unless_they_use_real_time()
    {
        var scaled = new ParticleEmitter { Sprites = [sprite], Bursts = [new Burst(0f, 5)], Life = 0.2f };
        var real = new ParticleEmitter { Sprites = [sprite], Bursts = [new Burst(0f, 5)], Life = 0.2f, Unscaled = true };
        host.Add(new SceneObject("a") { scaled });
        host.Add(new SceneObject("b") { real });
        host.Frame();
        Time.Scale = 0f;
        host.Run(1);
        Assert.Equal((5, 0), (scaled.LiveCount, real.LiveCount));
    }

    [Fact]
    public void Particles_in_world_space_stay_behind_when_their_emitter_moves()
    {
        ParticleEmitter Make(bool inWorld) =>
            new() { Sprites = [sprite], Bursts = [new Burst(0f, 1)], Life = 10f, Speed = 0f, UsesWorldSpace = inWorld };
        foreach (var inWorld in new[] { true, false }) host.Add(new SceneObject("x") { Make(inWorld) });
        host.Frame();
        foreach (var x in Scenes.Current.Roots) x.Transform.Position = new Vector2(3f, 0f);
        host.Frame();
        var v = backend.Last.Vertices;
        Assert.Equal([0f, 3f], new[] { v[0].Position + v[2].Position, v[4].Position + v[6].Position }.Select(p => MathF.Round(p.X / 2f, 3)));
    }

    [Fact]
    public void Overlapping_particles_share_an_outline_that_keeps_its_own_colour()
    {
        var outline = new Sprite { Name = "outline", Texture = sprite.Texture, PixelSize = new Vector2(100f), UvMax = new Vector2(0.5f) };
        var emitter = new ParticleEmitter { Sprites = [sprite], Outlines = [outline], Bursts = [new Burst(0f, 2)], Color = new Color(1f, 0f, 0f) };
        host.Add(new SceneObject("fire") { emitter });
        host.Frame();
        host.Frame();
        var quads = backend.Last.Vertices.ToArray().Chunk(4).Select(quad => (IsOutline: quad[2].Uv.X < 1f, quad[0].Tint)).ToArray();
        Assert.Equal([true, true, false, false], quads.Select(quad => quad.IsOutline));
        Assert.NotEqual(quads[0].Tint, quads[2].Tint);
    }

    [Fact]
    public void A_tiled_line_repeats_its_sprite_over_its_whole_length()
    {
        var line = new LineRenderer { Sprite = sprite, Tiled = true, Width = 1f, TextureOffset = 0.25f };
        line.SetPoints(Vector2.Zero, new Vector2(0f, 2.5f));
        host.Add(new SceneObject("line") { line });
        host.Frame();
        var v = backend.Last.Vertices.ToArray();
        // The line shows two whole sprites between two partial ones.
        Assert.Equal([0f, 0.25f, 1.25f, 2.25f], v.Chunk(4).Select(q => q[0].Position.Y));
        Assert.Equal([0.25f, 1.25f, 2.25f, 2.5f], v.Chunk(4).Select(q => q[1].Position.Y));
        Assert.Equal(0.25f, v[0].Uv.Y, 4);
        Assert.All(v.Chunk(4), q => Assert.Equal((-0.5f, 0.5f), (q[0].Position.X, q[3].Position.X)));

        line.WidthFactor = 0f;
        host.Frame();
        Assert.Equal(0, backend.Quads);
    }

    [Theory]
    [InlineData(6f, 4f, 1f)]
    [InlineData(0.75f, 4f, 0.25f)] // narrower than the sprite, so the border shrinks
    public void A_nine_slice_sprite_keeps_its_border_when_stretched(float width, float height, float border)
    {
        var framed = new Sprite { Name = "f", Texture = sprite.Texture, PixelSize = new Vector2(300f), Border = new Vector4(100f, 50f, 100f, 50f) };
        host.Add(new SceneObject("x") { new SpriteRenderer { Sprite = framed, Fit = SpriteFit.Sliced, Size = new Vector2(width, height) } });
        host.Frame();
        var v = backend.Last.Vertices;
        Assert.Equal(9, backend.Quads);
        Assert.Equal(border, v[3].Position.X - v[0].Position.X, 4);
        Assert.Equal(1f / 3f, v[3].Uv.X, 4);
    }

    [Fact]
    public void A_scrolling_background_always_fills_its_area()
    {
        var sky = new ScrollingBackground { Sprite = sprite, Size = new Vector2(4f), Tiling = new Vector2(1f, 2f), Speed = new Vector2(0f, 0.7f) };
        host.Add(new SceneObject("sky") { sky });
        for (var i = 0; i < 50; i++)
        {
            host.Run(0.1);
            var area = 0f;
            foreach (var q in backend.Last.Vertices.ToArray().Chunk(4))
                area += (q[2].Position.X - q[0].Position.X) * (q[2].Position.Y - q[0].Position.Y);
            Assert.Equal(16f, area, 2);
        }
    }

    [Fact]
    public void Each_camera_effect_reads_the_output_of_the_previous_one()
    {
        var own = new RenderTarget(64, 64);
        var camera = new Camera { Target = own };
        camera.Effects.AddRange([new CopyEffect(), new CopyEffect { Enabled = false }, new CopyEffect()]);
        host.Add(new SceneObject("camera") { camera });
        host.Add(new SceneObject("x") { new SpriteRenderer { Sprite = sprite } });
        host.Frame();
        var list = backend.Last;
        Assert.Equal(4, list.Passes.Length);
        Assert.Same(own, list.Passes[2].Target);
        // Each pass reads what the previous one drew.
        Assert.Same(list.Passes[0].Target, list.Commands[list.Passes[1].FirstCommand].Texture);
        Assert.Same(list.Passes[1].Target, list.Commands[list.Passes[2].FirstCommand].Texture);
    }

    [Fact]
    public void A_camera_shake_replaces_the_one_that_is_running()
    {
        var camera = new Camera();
        host.Add(new SceneObject("camera") { camera });
        var still = camera.View;
        camera.Shake(0.5f, 0.5f);
        host.Run(0.1);
        Assert.NotEqual(still, camera.View);
        camera.Shake(0.1f, 0.05f);
        host.Run(0.1);
        Assert.Equal(still, camera.View);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_camera_shake_swings_as_often_as_requested_and_can_fade_out(bool fadeOut)
    {
        var camera = new Camera();
        host.Add(new SceneObject("camera") { camera });
        var still = camera.View.Translation;
        camera.Shake(1f, 1f, swings: 3, randomness: 0f, fadeOut);
        // The three peaks, on alternating sides.
        var peaks = new Vector2[3];
        for (var i = 0; i < 3; i++)
        {
            host.Run(0.25);
            peaks[i] = camera.View.Translation - still;
        }
        Assert.Equal(fadeOut ? -2 / 3f : -1f, CompareToFirst(peaks[1]), 0.01f);
        Assert.Equal(fadeOut ? 1 / 3f : 1f, CompareToFirst(peaks[2]), 0.01f);

        float CompareToFirst(Vector2 peak) => Vector2.Dot(peak, peaks[0]) / peaks[0].LengthSquared();
    }

    private sealed class CopyEffect : CameraEffect
    {
        public override void Draw(DrawList list, RenderTarget picture, RenderTarget? target) => list.Show(picture, target, Material.Default);
    }
}
