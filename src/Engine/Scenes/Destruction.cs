namespace Nimbrel.Engine;

/// <summary>Destroys all marked objects and components at the end of the frame.</summary>
internal static class Destruction
{
    private static readonly List<EngineObject> Marked = [];
    private static readonly List<(SceneObject Object, double At)> Delayed = [];

    public static void Mark(EngineObject x)
    {
        if (x.IsDestroyed || x.IsMarkedForDestruction) return;
        x.IsMarkedForDestruction = true;
        Marked.Add(x);
    }

    public static void MarkLater(SceneObject x, float seconds) => Delayed.Add((x, Time.ExactNow + seconds));

    public static void Run()
    {
        for (var i = 0; i < Delayed.Count; i++)
        {
            if (!Time.HasReached(Time.ExactNow, Delayed[i].At)) continue;
            Mark(Delayed[i].Object);
            Delayed.RemoveAt(i--);
        }
        // OnDestroyed callbacks may mark more objects, so the list can grow during this loop.
        for (var i = 0; i < Marked.Count; i++)
        {
            if (Marked[i] is SceneObject sceneObject) sceneObject.End();
            else if (Marked[i] is Component { HasObject: true } component) component.Object.EndSingleComponent(component);
        }
        Marked.Clear();
    }

    public static void Reset()
    {
        Marked.Clear();
        Delayed.Clear();
    }
}
