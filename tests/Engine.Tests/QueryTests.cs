/*
 * Checks the static collision queries of Contacts against colliders at hand-picked positions. Add
 * registers an object and its collider with the host and hands the object back; a test then runs a
 * query that fills a list and compares what was found. The list `found` is reused between queries,
 * and the expected names hold only if a query first drops the earlier results.
 */
namespace Engine.Tests;

public sealed class QueryTests : IDisposable
{
    private readonly Host host = new();
    private readonly List<Collider> found = [];

    public void Dispose() => host.Dispose();

    private SceneObject Add(string name, int layer, Vector2 at, Collider collider)
    {
        var x = new SceneObject(name, layer) { collider };
        x.Transform.Position = at;
        return host.Add(x);
    }

    private IEnumerable<string> Names => found.Select(c => c.Name).Order();

    [Fact]
    public void Area_queries_return_overlapping_colliders_on_the_given_layers()
    {
        var moved = Add("moved", 1, new Vector2(50f, 0f), new CircleCollider { Radius = 0.5f });
        Add("edge", 2, new Vector2(2.4f, 0f), new CircleCollider { Radius = 0.5f });
        Add("outside", 2, new Vector2(2.6f, 0f), new CircleCollider { Radius = 0.5f });
        Add("other layer", 3, Vector2.Zero, new CircleCollider { Radius = 0.5f });
        Add("off", 1, Vector2.Zero, new CircleCollider()).Active = false;
        moved.Transform.Position = Vector2.One;

        // The query reaches 2 and each collider 0.5 more, so a centre 2.4 away overlaps and one
        // 2.6 away doesn't. Bit n of the mask selects layer n. "moved" must be found at its new
        // position although no frame has run since.
        Contacts.FindInCircle(Vector2.Zero, 2f, 1 << 1 | 1 << 2, found);
        Assert.Equal(["edge", "moved"], Names);
        Contacts.FindInBox(Vector2.Zero, new Vector2(4f, 0.2f), 0f, ~0, found);
        Assert.Equal(["edge", "other layer"], Names);
        // Turned by 45 degrees, the strip runs through (1, 1), while (2.4, 0) is 1.7 from its
        // axis, more than 0.1 + 0.5.
        Contacts.FindInBox(Vector2.Zero, new Vector2(4f, 0.2f), 45f, ~0, found);
        Assert.Equal(["moved", "other layer"], Names);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_circle_collider_is_scaled_by_the_larger_component_of_its_objects_scale(bool hasParent)
    {
        var circle = new SceneObject("circle", 1) { new CircleCollider { Radius = 0.5f } };
        // The sign must not matter: the radius becomes 0.5 × 3 = 1.5, which leaves a gap of 0.5 to
        // the query's centre, so 0.4 misses and 0.6 hits.
        circle.Transform.LocalScale = new Vector2(1f, -3f);
        host.Add(hasParent ? new SceneObject("parent") { circle } : circle);
        Contacts.FindInCircle(new Vector2(2f, 0f), 0.4f, 1 << 1, found);
        Assert.Empty(found);
        Contacts.FindInCircle(new Vector2(2f, 0f), 0.6f, 1 << 1, found);
        Assert.Single(found);
    }

    [Fact]
    public void Circle_casts_return_the_nearest_hit_or_all_hits_sorted_by_distance()
    {
        Add("far", 1, new Vector2(0f, 8f), new CircleCollider { Radius = 1f });
        Add("near", 1, new Vector2(0.5f, 3f), new BoxCollider { Size = new Vector2(2f, 1f) });
        Add("beyond", 1, new Vector2(0f, 11.3f), new CircleCollider { Radius = 1f });
        Add("beside", 1, new Vector2(2f, 5f), new CircleCollider { Radius = 1f });
        var hits = new List<CastHit>();
        // The direction has length 3, but distances are in world units: the box begins at y = 2.5,
        // so the circle stops at 2.5 - 0.2 = 2.3. "beyond" would be touched at 10.1, just past the
        // limit.
        Contacts.CastCircleAll(Vector2.Zero, 0.2f, new Vector2(0f, 3f), 10f, 1 << 1, hits);

        Assert.Equal(["near", "far"], hits.Select(h => h.Collider.Name));
        Assert.Equal(2.3f, hits[0].Distance, 0.001f);
        Assert.Equal(0f, Vector2.Distance(new Vector2(0f, 2.5f), hits[0].Point), 0.001f);
        Assert.Equal(0f, Vector2.Distance(new Vector2(0f, 7f), hits[1].Point), 0.001f);

        Assert.True(Contacts.CastCircle(Vector2.Zero, 0.2f, Vector2.UnitY, 10f, 1 << 1, out var first));
        Assert.Equal(hits[0], first);
        Assert.False(Contacts.CastCircle(Vector2.Zero, 0.2f, -Vector2.UnitY, 10f, ~0, out _));
    }
}
