namespace Game.Tests.Core;

public sealed class OnlyOneTests
{
    [Fact]
    public void A_second_one_goes_and_the_first_stays_as_long_as_its_kind_does()
    {
        using var host = new Host();
        Scenes.Load("first", new SceneTemplate(() => [new SceneObject("a") { new Kept() }, new SceneObject("b") { new OfScene() }]));
        host.Frame();
        var (kept, ofScene) = (Kept.Instance, OfScene.Instance);
        var second = host.Add(new SceneObject("second") { new Kept() });
        host.Frame();
        Assert.Equal((false, true, "a"), (second.IsAlive(), kept.IsAlive(), Kept.Instance?.Name));

        Scenes.Load("next", new SceneTemplate(() => [new SceneObject("c") { new Kept() }]));
        host.Frame();
        Assert.Same(kept, Kept.Instance);
        Assert.True(ofScene is not null && OfScene.Instance is null);
    }

    private sealed class Kept : Singleton<Kept>
    {
        public static Kept? Instance => InstanceOrNull;
    }

    private sealed class OfScene : Singleton<OfScene>
    {
        public static OfScene? Instance => InstanceOrNull;
        protected override bool IsPersistent => false;
    }
}
