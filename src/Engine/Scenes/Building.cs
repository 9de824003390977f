using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Lets a whole branch of objects be written as one expression.</summary>
public static class Building
{
    /// <summary>Adds components and children, passing over what is missing.</summary>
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

    /// <summary>Puts it at a place in its parent's space.</summary>
    public static SceneObject Placed(this SceneObject target, float x, float y)
    {
        target.At = new Vector2(x, y);
        return target;
    }
}
