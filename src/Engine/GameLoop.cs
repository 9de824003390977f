using System.Diagnostics;

namespace Nimbrel.Engine;

/// <summary>One frame after another, always in the same order.</summary>
public static class GameLoop
{
    private static readonly CallList Updates = new(c => ref c.UpdateSlot);
    private static readonly CallList Steps = new(c => ref c.StepSlot);
    private static readonly List<Component> Starting = [];

    /// <summary>Runs one frame that took this long in real time.</summary>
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
            // What was fired in this step may hit in it, and starts before it hears of that.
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
        Time.Work = (float)Stopwatch.GetElapsedTime(start).TotalSeconds;
        if (FrameRenderer.Backend is not null) Contacts.DrawBetweenSteps(FrameRenderer.Compose);
        else FrameRenderer.Skip();
        RoutineRunner.StepEndOfFrame();
        Destruction.Run();
        Input.EndFrame();
    }

    internal static void Register(Component component)
    {
        if ((component.Has & Callbacks.Update) != 0) Updates.Add(component);
        if ((component.Has & Callbacks.PhysicsStep) != 0) Steps.Add(component);
        if (!component.Started && (component.Has & (Callbacks.Start | Callbacks.Update | Callbacks.PhysicsStep)) != 0) Starting.Add(component);
        if (component is Renderer renderer) FrameRenderer.Add(renderer);
        else if (component is Camera camera) camera.Join();
    }

    internal static void Unregister(Component component)
    {
        if (component.UpdateSlot >= 0) Updates.Remove(component);
        if (component.StepSlot >= 0) Steps.Remove(component);
        if (component is Renderer renderer) FrameRenderer.Remove(renderer);
        else if (component is Camera camera) camera.Leave();
    }

    private static void RunStarts()
    {
        // A start may wake others, which then start in the same pass.
        for (var i = 0; i < Starting.Count; i++)
        {
            var component = Starting[i];
            if (component.Started || !component.Running || component.IsDoomed || component.Object.IsDoomedFromAbove) continue;
            component.Started = true;
            if ((component.Has & Callbacks.Start) != 0) SafeCall.Run(component, static c => c.OnStart());
        }
        Starting.Clear();
    }

    /// <summary>Puts the whole engine back to its first moment. Only tests and tools need it.</summary>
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

/// <summary>The components that want one callback, in the order they were switched on.</summary>
internal sealed class CallList(CallList.Slot slot)
{
    public delegate ref int Slot(Component component);

    private Component?[] items = new Component?[256];
    private int count;
    private int holes;

    public void Add(Component component)
    {
        if (slot(component) >= 0) return;
        if (count == items.Length) Array.Resize(ref items, count * 2);
        slot(component) = count;
        items[count++] = component;
    }

    public void Remove(Component component)
    {
        ref var at = ref slot(component);
        if (at < 0) return;
        items[at] = null;
        at = -1;
        holes++;
    }

    public void Run(Action<Component> call)
    {
        CloseGaps();
        // What is switched on meanwhile waits for the next round.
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

    /// <summary>All that are switched on, without gaps.</summary>
    public ReadOnlySpan<Component?> Items
    {
        get
        {
            CloseGaps();
            return items.AsSpan(0, count);
        }
    }

    public void Clear()
    {
        for (var i = 0; i < count; i++)
            if (items[i] is { } component) slot(component) = -1;
        Array.Clear(items);
        count = holes = 0;
    }

    public void CloseGaps()
    {
        if (holes == 0) return;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            if (items[i] is not { } component) continue;
            if (kept != i)
            {
                items[kept] = component;
                slot(component) = kept;
            }
            kept++;
        }
        Array.Clear(items, kept, count - kept);
        count = kept;
        holes = 0;
    }
}
