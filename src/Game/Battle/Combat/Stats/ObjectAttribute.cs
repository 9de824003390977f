namespace Vantoria.Battle;

/// <summary>Stats that several objects start from; each takes a copy of its own.</summary>
public sealed class AttributeTemplate
{
    public ListAttribute ListAttribute { get; init; } = new();
}

public sealed class BaseValueRootProvider
{
    public AttributeId id;
    public float value;
}

/// <summary>Base values that an object takes over into its own stats.</summary>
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

/// <summary>
/// Gives a fighting object its stats. No mode refills the hit points: whoever brings the object to life does that.
/// </summary>
public sealed class ObjectAttribute : Component
{
    /// <summary>Which ship, drone or enemy this is.</summary>
    public string id = "";

    public ObjectAttributeMode mode;
    public ListAttribute listAttributeNormal = new();
    public AttributeTemplate? attributeTemplate;
    public ListBaseValueRootProvider? listBaseValueRootProvider;

    private ListAttribute? listAttributeInited;
    private bool importedListBaseValueRootProvider;

    /// <summary>Whether the copy of the template exists.</summary>
    public bool Inited => listAttributeInited is not null;

    /// <summary>The object's stats, the same list at every call.</summary>
    public ListAttribute ListAttribute
    {
        get
        {
            switch (mode)
            {
                case ObjectAttributeMode.Normal:
                    return listAttributeNormal;
                case ObjectAttributeMode.InitFromTemplate:
                    if (listAttributeInited is null) InitFromTemplate();
                    return listAttributeInited!;
                case ObjectAttributeMode.InitBaseValueRootFromProvider:
                    if (!importedListBaseValueRootProvider && listBaseValueRootProvider is not null) ImportListBaseValueRootProvider();
                    return listAttributeNormal;
                default:
                    throw new InvalidOperationException($"Chưa code loại ObjectAttributeMode này: {mode}");
            }
        }
    }

    /// <summary>Takes a new copy of the template's stats; an earlier one is forgotten.</summary>
    public void InitFromTemplate()
    {
        if (attributeTemplate is null) throw new InvalidOperationException($"\"{id}\" takes its stats from a template, but has none.");
        listAttributeInited = attributeTemplate.ListAttribute.Copy();
    }

    public void ImportListBaseValueRootProvider()
    {
        importedListBaseValueRootProvider = true;
        foreach (var provider in listBaseValueRootProvider!.ListProvider) listAttributeNormal.SetBaseValueRootForce(provider.id, provider.value);
    }
}
