using System.Diagnostics;

namespace Nimbrel.Engine;

/// <summary>Runs the game frame by frame. Every frame calls the engine's systems in the same order.</summary>
public static class GameLoop
{
    private static readonly CallList Updates = new(c => ref c.UpdateSlot);
    private static readonly CallList Steps = new(c => ref c.StepSlot);
    private static readonly List<Component> Starting = [];

    /// <summary>Runs one frame. <paramref name="realSeconds"/> is its duration in real time.</summary>
    public static void Frame(double realSeconds)
    {
        var start = Stopwatch.GetTimestamp();
        MainThread.Claim();
        Scenes.SwitchIfDue();
        Time.BeginFrame(realSeconds);
        Input.BeginFrame(realSeconds);
        App.DeliverEvents();
        TouchRouter.Route();

        while (Time.PhysicsDebt >= Time.PhysicsStep)
        {
            RunStarts();
            Time.PhysicsDebt -= Time.PhysicsStep;
            Steps.Run(static c => c.OnPhysicsStep());
            // New objects may touch something in this step, so their OnStart must run first.
            RunStarts();
            Contacts.Step(Time.PhysicsStep);
        }

        RunStarts();
        Updates.Run(static c => c.OnUpdate());
        MainThread.RunContinuations();
        RoutineRunner.Step();
        Tweens.Step();
        Destruction.Run();
        Sounds.Step();
        Ui.Layout();
        Time.LogicSeconds = (float)Stopwatch.GetElapsedTime(start).TotalSeconds;
        if (FrameRenderer.Backend is not null) Contacts.DrawExtrapolated(FrameRenderer.Compose);
        else FrameRenderer.SkipFrame();
        RoutineRunner.StepEndOfFrame();
        Destruction.Run();
        Input.EndFrame();
    }

    internal static void Register(Component component)
    {
        if ((component.ImplementedCallbacks & Callbacks.Update) != 0) Updates.Add(component);
        if ((component.ImplementedCallbacks & Callbacks.PhysicsStep) != 0) Steps.Add(component);
        if (!component.Started && (component.ImplementedCallbacks & (Callbacks.Start | Callbacks.Update | Callbacks.PhysicsStep)) != 0)
            Starting.Add(component);
        if (component is Renderer renderer) FrameRenderer.Add(renderer);
        else if (component is Camera camera) camera.AddToList();
    }

    internal static void Unregister(Component component)
    {
        if (component.UpdateSlot >= 0) Updates.Remove(component);
        if (component.StepSlot >= 0) Steps.Remove(component);
        if (component is Renderer renderer) FrameRenderer.Remove(renderer);
        else if (component is Camera camera) camera.RemoveFromList();
    }

    private static void RunStarts()
    {
        // OnStart may wake further components. They are started in the same loop.
        for (var i = 0; i < Starting.Count; i++)
        {
            var component = Starting[i];
            if (component.Started || !component.Running || component.IsMarkedForDestruction
                || component.Object.IsBranchMarkedForDestruction) continue;
            component.Started = true;
            if ((component.ImplementedCallbacks & Callbacks.Start) != 0) SafeCall.Run(component, static c => c.OnStart());
        }
        Starting.Clear();
    }

    /// <summary>Resets the whole engine to its initial state, for tests and tools.</summary>
    public static void Reset()
    {
        Scenes.Reset();
        Destruction.Reset();
        RoutineRunner.Reset();
        Updates.Clear();
        Steps.Clear();
        Starting.Clear();
        Tweens.Reset();
        Contacts.Reset();
        TouchRouter.Reset();
        Ui.Reset();
        FrameRenderer.Reset();
        Input.Reset();
        Time.Reset();
        MainThread.Reset();
        App.Reset();
        Statics.ResetAll();
    }
}

/// <summary>The enabled components that implement one particular callback, in the order in which they were enabled.</summary>
internal sealed class CallList(CallList.Slot slotOf)
{
    public delegate ref int Slot(Component component);

    private Component?[] items = new Component?[256];
    private int count;
    private int gapCount;

    public void Add(Component component)
    {
        if (slotOf(component) >= 0) return;
        if (count == items.Length) Array.Resize(ref items, count * 2);
        slotOf(component) = count;
        items[count++] = component;
    }

    public void Remove(Component component)
    {
        ref var index = ref slotOf(component);
        if (index < 0) return;
        items[index] = null;
        index = -1;
        gapCount++;
    }

    public void Run(Action<Component> call)
    {
        RemoveGaps();
        // A component that is enabled during this loop gets its first call the next time this method runs.
        var end = count;
        Component? component = null;
        for (var i = 0; i < end; i++)
        {
            try
            {
                for (; i < end; i++)
                {
                    component = items[i];
                    if (component is { Started: true }) call(component);
                }
            }
            catch (Exception error)
            {
                Log.Exception(error, component);
            }
        }
    }

    /// <summary>All components. An element becomes null if its component is removed during the iteration.</summary>
    public ReadOnlySpan<Component?> Items
    {
        get
        {
            RemoveGaps();
            return items.AsSpan(0, count);
        }
    }

    public void Clear()
    {
        for (var i = 0; i < count; i++)
            if (items[i] is { } component) slotOf(component) = -1;
        Array.Clear(items);
        count = gapCount = 0;
    }

    public void RemoveGaps()
    {
        if (gapCount == 0) return;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            if (items[i] is not { } component) continue;
            if (kept != i)
            {
                items[kept] = component;
                slotOf(component) = kept;
            }
            kept++;
        }
        Array.Clear(items, kept, count - kept);
        count = kept;
        gapCount = 0;
    }
}
