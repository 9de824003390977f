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
