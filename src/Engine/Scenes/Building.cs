using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Extension methods for building a whole tree of objects in one expression.</summary>
public static class Building
{
    /// <summary>Adds components and children. Null values are skipped.</summary>
    public static SceneObject With(this SceneObject x, params ReadOnlySpan<EngineObject?> parts)
    {
        foreach (var part in parts)
        {
            if (part is Component component) x.Add(component);
            else if (part is SceneObject child) x.Add(child);
        }
        return x;
    }

    public static SceneObject Named(this SceneObject x, string name)
    {
        x.Name = name;
        return x;
    }

    /// <summary>Sets the position relative to the parent.</summary>
    public static SceneObject Placed(this SceneObject target, float x, float y)
    {
        target.At = new Vector2(x, y);
        return target;
    }
}
