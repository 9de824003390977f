using System.Collections;

namespace Engine.Tests.Kernel;

/// <summary>Base class for tests with objects that record their callbacks.</summary>
public abstract class KernelTest : IDisposable
{
    protected Host Host { get; } = new();
    protected List<string> Calls { get; } = [];

    public void Dispose() => Host.Dispose();

    /// <summary>Component that records its callbacks and runs the test's actions in them.</summary>
    protected sealed class Probe(List<string> calls, string name = "") : Component
    {
        public Action? Wake, Update, Disable, Destroyed;

        protected internal override void OnWake() => RecordCall("wake", Wake);
        protected internal override void OnEnabled() => RecordCall("enabled");
        protected internal override void OnStart() => RecordCall("start");
        protected internal override void OnUpdate() => RecordCall("update", Update);
        protected internal override void OnPhysicsStep() => RecordCall("step");
        protected internal override void OnDisabled() => RecordCall("disabled", Disable);
        protected internal override void OnDestroyed() => RecordCall("destroyed", Destroyed);

        private void RecordCall(string what, Action? then = null)
        {
            calls.Add($"{name} {what}".TrimStart());
            then?.Invoke();
        }
    }

    protected sealed class Ticker : Component
    {
        public static int Ticks;
        protected internal override void OnUpdate() => Ticks++;
    }

    protected static IEnumerator Forever()
    {
        while (true)
        {
            Ticker.Ticks++;
            yield return null;
        }
    }

    protected SceneObject Named(string name, Action<Probe>? set = null, bool active = true, params SceneObject[] children)
    {
        var probe = new Probe(Calls, name);
        set?.Invoke(probe);
        var created = new SceneObject(name) { probe };
        created.Active = active;
        foreach (var child in children) created.Add(child);
        return created;
    }

    protected List<string> TakeCalls()
    {
        var all = Calls.ToList();
        Calls.Clear();
        return all;
    }

    protected int CountCalls(string what) => Calls.Count(h => h == what);
}
