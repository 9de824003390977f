namespace Vantoria.Framework;

/// <summary>Loads an asset on first use and caches the result, even if the asset is missing.</summary>
public abstract class ObjectCache(string linkPrefix)
{
    private object? cached;

    /// <summary>Folder that contains the asset.</summary>
    public string linkPrefix { get; } = linkPrefix;

    /// <summary>Path of the asset inside the folder <see cref="linkPrefix"/>. Empty if there is no asset.</summary>
    public string link { get; init; } = "";

    public bool loaded { get; private set; }

    public object? Cached
    {
        get
        {
            if (loaded) return cached;
            loaded = true;
            return cached = link.Length > 0 ? Load($"{linkPrefix}/{link}") : null;
        }
    }

    public T? GetCached<T>() where T : class => Cached switch
    {
        null => null,
        T typed => typed,
        var other => throw new InvalidCastException($"Incorrect type, correct type is: {other.GetType().Name}"),
    };

    protected abstract object? Load(string path);
}

/// <summary>Loads an asset of type <typeparamref name="T"/> from the game's resources on first use and caches it.</summary>
public class ObjectResourceCache<T>(string linkPrefix) : ObjectCache(linkPrefix) where T : class
{
    public new T? Cached => GetCached<T>();

    protected override object? Load(string path) => Resources.Load<T>(path);
}

public sealed class SceneObjectCache(string linkPrefix) : ObjectResourceCache<Template>(linkPrefix);

public sealed class SpriteCache(string linkPrefix) : ObjectResourceCache<Sprite>(linkPrefix);
