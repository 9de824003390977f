using System.Collections;

namespace Engine.Tests.Kernel;

/// <summary>Objects that write down what they are told.</summary>
public abstract class KernelTest : IDisposable
{
    protected Host Host { get; } = new();
    protected List<string> Heard { get; } = [];

    public void Dispose() => Host.Dispose();

    /// <summary>Notes its callbacks, and does what the test asks for within them.</summary>
    protected sealed class Probe(List<string> heard, string name = "") : Component
    {
        public Action? Wake, Update, Disable, Destroyed;

        protected internal override void OnWake() => Say("wake", Wake);
        protected internal override void OnEnabled() => Say("enabled");
        protected internal override void OnStart() => Say("start");
        protected internal override void OnUpdate() => Say("update", Update);
        protected internal override void OnPhysicsStep() => Say("step");
        protected internal override void OnDisabled() => Say("disabled", Disable);
        protected internal override void OnDestroyed() => Say("destroyed", Destroyed);

        private void Say(string what, Action? then = null)
        {
            heard.Add($"{name} {what}".TrimStart());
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
        var probe = new Probe(Heard, name);
        set?.Invoke(probe);
        var made = new SceneObject(name) { probe };
        made.Active = active;
        foreach (var child in children) made.Add(child);
        return made;
    }

    protected List<string> TakeHeard()
    {
        var all = Heard.ToList();
        Heard.Clear();
        return all;
    }

    protected int Times(string what) => Heard.Count(h => h == what);
}
