namespace Nimbrel.Engine;

/// <summary>Destroys what was marked, once the frame's work is done.</summary>
internal static class Destruction
{
    private static readonly List<EngineObject> Marked = [];
    private static readonly List<(SceneObject Object, double At)> Later = [];

    public static void Mark(EngineObject x)
    {
        if (x.IsDestroyed || x.IsDoomed) return;
        x.IsDoomed = true;
        Marked.Add(x);
    }

    public static void MarkLater(SceneObject x, float seconds) => Later.Add((x, Time.ExactNow + seconds));

    public static void Run()
    {
        for (var i = 0; i < Later.Count; i++)
        {
            if (!Time.HasReached(Time.ExactNow, Later[i].At)) continue;
            Mark(Later[i].Object);
            Later.RemoveAt(i--);
        }
        // Destroyed callbacks may mark more.
        for (var i = 0; i < Marked.Count; i++)
        {
            if (Marked[i] is SceneObject sceneObject) sceneObject.End();
            else if (Marked[i] is Component { HasObject: true } component) component.Object.EndComponentAlone(component);
        }
        Marked.Clear();
    }

    public static void Reset()
    {
        Marked.Clear();
        Later.Clear();
    }
}
