namespace Engine.Tests.Kernel;

/// <summary>Checks that callbacks are called in the right order, even if they change the hierarchy.</summary>
public sealed class LifeTests : IDisposable
{
    private readonly Host host = new();
    private readonly List<LifecycleProbe> all = [];
    private readonly List<string> violations = [];
    private readonly Random random = new(7);

    public void Dispose() => host.Dispose();

    /// <summary>Checks the order of its callbacks. Some callbacks make a random change to the hierarchy.</summary>
    private sealed class LifecycleProbe(LifeTests test, string name) : Component
    {
        private int depth;

        public bool Woke, On, Began, Ended;
        public int Updates;

        protected internal override void OnWake() => RecordCall("wake", !Woke && !Ended, () => Woke = true);
        protected internal override void OnEnabled() => RecordCall("enabled", Woke && !On && !Ended, () => On = true);
        protected internal override void OnStart() => RecordCall("start", On && !Began, () => Began = true);
        protected internal override void OnUpdate() => RecordCall("update", On && Began && ++Updates == 1, () => { });
        protected internal override void OnDisabled() => RecordCall("disabled", On, () => On = false);
        protected internal override void OnDestroyed() => RecordCall("destroyed", Woke && !On && !Ended, () => Ended = true);

        private void RecordCall(string what, bool isInOrder, Action note)
        {
            if (!isInOrder) test.violations.Add($"{name}: {what} called out of order");
            note();
            if (depth > 0 || test.random.Next(6) != 0) return;
            depth++;
            test.MakeRandomChange();
            depth--;
        }
    }

    private SceneObject Make()
    {
        var created = new SceneObject($"x{all.Count}") { Active = random.Next(5) != 0 };
        for (var i = random.Next(3); i >= 0; i--)
        {
            var probe = new LifecycleProbe(this, $"{created.Name}.{i}") { Enabled = random.Next(5) != 0 };
            all.Add(probe);
            created.Add(probe);
        }
        return created;
    }

    private void MakeRandomChange()
    {
        var x = all[random.Next(all.Count)];
        var other = all[random.Next(all.Count)].Object;
        if (!x.Object.IsAlive() || !other.IsAlive()) return;
        switch (random.Next(9))
        {
            case 0 when all.Count < 200: other.Add(Make()); break;
            case 1: x.Object.Active = !x.Object.Active; break;
            case 2: x.Object.Active = true; break;
            case 3: x.Enabled = !x.Enabled; break;
            case 4 when random.Next(4) == 0: x.Object.Destroy(); break;
            case 5 when random.Next(8) == 0: x.Object.DestroyNow(); break;
            case 6: x.Destroy(); break;
            case 7 when random.Next(4) == 0: x.Object.SetParent(null); break;
            case 8:
                for (var above = other; above is not null; above = above.Parent)
                    if (above == x.Object) return;
                x.Object.SetParent(other);
                break;
        }
    }

    [Fact]
    public void Callbacks_stay_in_order_during_random_changes_to_the_hierarchy()
    {
        for (var frame = 0; frame < 2000; frame++)
        {
            while (all.Count < 100) host.Add(Make());
            for (var i = 0; i < 5; i++) MakeRandomChange();
            host.Frame(0.001);
            foreach (var x in all)
            {
                x.Updates = 0;
                var works = x.IsAlive() && x.Enabled && IsActive(x.Object);
                if (x.On != works) violations.Add($"{x.Name} is {(x.On ? "on" : "off")} and should not be");
                if (x.Woke && !x.IsAlive() && !x.Ended) violations.Add($"{x.Name} was destroyed without OnDestroyed");
            }
            Assert.Empty(violations);
            all.RemoveAll(x => !x.IsAlive());
        }
        Assert.Empty(host.Errors);
    }

    private static bool IsActive(SceneObject x) => x.Active && (x.Parent is { } parent ? IsActive(parent) : x.Scene is not null);
}
