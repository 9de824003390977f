namespace Game.Tests.Core;

public sealed class OnlyOneTests
{
    [Fact]
    public void A_duplicate_of_a_persistent_singleton_is_destroyed()
    {
        using var host = new Host();
        Scenes.Load(
            "first", new SceneTemplate(() => [new SceneObject("a") { new PersistentSingleton() }, new SceneObject("b") { new SceneSingleton() }]));
        host.Frame();
        var (persistent, perScene) = (PersistentSingleton.Instance, SceneSingleton.Instance);
        var second = host.Add(new SceneObject("second") { new PersistentSingleton() });
        host.Frame();
        Assert.Equal((false, true, "a"), (second.IsAlive(), persistent.IsAlive(), PersistentSingleton.Instance?.Name));

        Scenes.Load("next", new SceneTemplate(() => [new SceneObject("c") { new PersistentSingleton() }]));
        host.Frame();
        Assert.Same(persistent, PersistentSingleton.Instance);
        Assert.True(perScene is not null && SceneSingleton.Instance is null);
    }

    private sealed class PersistentSingleton : Singleton<PersistentSingleton>
    {
        public static PersistentSingleton? Instance => InstanceOrNull;
    }

    private sealed class SceneSingleton : Singleton<SceneSingleton>
    {
        public static SceneSingleton? Instance => InstanceOrNull;
        protected override bool IsPersistent => false;
    }
}
