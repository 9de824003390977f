using Game.Tests.Data;

namespace Game.Tests.Framework;

public sealed class ObjectCacheTests
{
    [Fact]
    public void A_resource_cache_loads_its_single_asset_only_once()
    {
        using var host = new Host();
        var missing = new SpriteCache("item") { link = "later" };
        var text = new ObjectResourceCache<string>("texts") { link = "greeting" };
        using (new TestFiles(("texts/greeting", "hello")))
        {
            Assert.Equal("hello", text.Cached);
            Assert.Null(missing.Cached);
        }
        Assert.True(missing.loaded);
        Assert.Equal("hello", text.GetCached<string>());
        var error = Assert.Throws<InvalidCastException>(text.GetCached<Sprite>);
        Assert.Equal("Incorrect type, correct type is: String", error.Message);
        Assert.Null(new SceneObjectCache("View").Cached);
    }
}
