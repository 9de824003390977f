namespace Vantoria.Battle;

/// <summary>Initial stats that are copied to several objects.</summary>
public sealed class AttributeTemplate
{
    public ListAttribute ListAttribute { get; init; } = new();
}

public sealed class BaseValueRootProvider
{
    public AttributeId id;
    public float value;
}

/// <summary>List of providers whose base values are copied into an object's own stats.</summary>
public sealed class ListBaseValueRootProvider
{
    private readonly List<BaseValueRootProvider> listProvider = [];

    public IReadOnlyList<BaseValueRootProvider> ListProvider => listProvider;

    public int CountProvider => listProvider.Count;

    public bool AddProvider(BaseValueRootProvider provider)
    {
        if (GetBaseValueRootProvider(provider.id) is not null) return false;
        listProvider.Add(provider);
        return true;
    }

    public bool RemoveProvider(int index)
    {
        if (index < 0 || index >= listProvider.Count) return false;
        listProvider.RemoveAt(index);
        return true;
    }

    public bool RemoveProvider(BaseValueRootProvider provider) => listProvider.Remove(provider);

    public BaseValueRootProvider? GetBaseValueRootProvider(AttributeId id) => listProvider.Find(provider => provider.id == id);
}

public enum ObjectAttributeMode
{
    Normal = 0,
    InitFromTemplate = 1,
    InitBaseValueRootFromProvider = 2,
}

/// <summary>Holds the stats of a ship, drone or enemy. The spawner must set the hit points.</summary>
public sealed class ObjectAttribute : Component
{
    public string id = "";

    public ObjectAttributeMode mode;
    public ListAttribute listAttributeNormal = new();
    public AttributeTemplate? attributeTemplate;
    public ListBaseValueRootProvider? listBaseValueRootProvider;

    private ListAttribute? listAttributeInited;
    private bool importedListBaseValueRootProvider;

    /// <summary>True once the stats have been copied from the template.</summary>
    public bool Inited => listAttributeInited is not null;

    /// <summary>Stats of the object, initialised on first access. Null despite the return type if the template is missing.</summary>
    public ListAttribute ListAttribute
    {
        get
        {
            switch (mode)
            {
                case ObjectAttributeMode.Normal:
                    return listAttributeNormal;
                case ObjectAttributeMode.InitFromTemplate:
                    if (listAttributeInited is null && attributeTemplate is not null) InitFromTemplate();
                    return listAttributeInited!;
                case ObjectAttributeMode.InitBaseValueRootFromProvider:
                    if (!importedListBaseValueRootProvider && listBaseValueRootProvider is not null) ImportListBaseValueRootProvider();
                    return listAttributeNormal;
                default:
                    Log.Error($"Chưa code loại ObjectAttributeMode này: {mode}", this);
                    return null!;
            }
        }
    }

    /// <summary>Replaces the stats with a new copy of the template's stats.</summary>
    public void InitFromTemplate()
    {
        if (attributeTemplate is null) throw new InvalidOperationException($"\"{id}\" must have an attributeTemplate to initialise its stats from.");
        listAttributeInited = attributeTemplate.ListAttribute.Copy();
    }

    public void ImportListBaseValueRootProvider()
    {
        importedListBaseValueRootProvider = true;
        foreach (var provider in listBaseValueRootProvider!.ListProvider) listAttributeNormal.SetBaseValueRootForce(provider.id, provider.value);
    }
}
