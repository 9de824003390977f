using Vantoria.Content.Effects;
using Vantoria.Content.Enemies;

namespace Game.Tests.Battle;

/// <summary>Tests the vertices that components draw.</summary>
public sealed class DrawingTests : IDisposable
{
    private readonly Host host = new();
    private readonly CountingBackend backend = new();

    public DrawingTests() => FrameRenderer.Backend = backend;

    public void Dispose() => host.Dispose();

    [Fact]
    public void Trails_have_the_same_length_at_every_frame_rate()
    {
        Assert.Equal(GetLength(60f), GetLength(20f), 0.3f);

        float GetLength(float framesPerSecond)
        {
            host.FramesPerSecond = framesPerSecond;
            var bullet = host.Add(new SceneObject("bullet") { new Trail { Seconds = 0.25f } });
            for (var i = 0; i < framesPerSecond; i++)
            {
                bullet.Transform.Position += new Vector2(0f, 10f / framesPerSecond);
                host.Frame();
            }
            bullet.DestroyNow();
            var heights = backend.Last.Vertices.ToArray().Select(x => x.Position.Y).ToList();
            return heights.Max() - heights.Min();
        }
    }

    [Fact]
    public void The_shadow_of_a_mirrored_enemy_is_mirrored()
    {
        var picture = new SpriteRenderer { Sprite = Art.Sprite("enemy/cuckoo"), FlipX = true };
        host.Add(new SceneObject("enemy") { picture, new EnemyShadow { picture = picture } });
        host.Frame();
        // The enemy and its shadow are quads with the same sprite. The third vertex is opposite the first.
        Assert.All(backend.Last.Vertices.ToArray().Chunk(4), quad =>
            Assert.True((quad[2].Position.X - quad[0].Position.X) * (quad[2].Uv.X - quad[0].Uv.X) < 0f));
    }
}
