namespace Vantoria.Battle;

/// <summary>Step at which a modifier is applied in <see cref="Attribute.CalculateValue(float)"/>.</summary>
public enum ModType
{
    BaseValue = 0,
    BaseMultiply = 1,
    AddValue = 2,
    AddMultiply = 3,
    QueueValue = 4,
    QueueMultiply = 5,
    FinalMultiply = 6,
}

/// <summary>Named modifier of a stat. The name is used to find and remove it.</summary>
public sealed class ModData
{
    private ModType type;
    private float value;

    public ModData() { }

    public ModData(string name, ModType type, float value)
    {
        Name = name;
        this.type = type;
        this.value = value;
    }

    public ModData(ModType type, float value = 0f) : this("", type, value) { }

    public string Name { get; set; } = "";

    public ModType Type
    {
        get => type;
        set
        {
            if (type == value) return;
            type = value;
            if (Attribute is not null) Attribute.Internal_NotifyForAttributeModDataChanged(Attribute, this);
        }
    }

    public float Value
    {
        get => value;
        set
        {
            if (this.value == value) return;
            this.value = value;
            if (Attribute is not null) Attribute.Internal_NotifyForAttributeModDataChanged(Attribute, this);
        }
    }

    /// <summary>Stat that this modifier belongs to. Null if it has not been added to a stat.</summary>
    public Attribute? Attribute { get; private set; }

    public static void Internal_SetAttribute(ModData modData, Attribute? attribute) => modData.Attribute = attribute;
}
