using System.Linq.Expressions;

namespace Vantoria.Battle;

/// <summary>A stat with modifiers. For hit points, <see cref="Value"/> is the maximum and <see cref="FillValue"/> the current amount.</summary>
public sealed class Attribute
{
    private readonly List<ModData> listMod = [];
    private float baseValueRoot;
    private float finalValue;
    private float fillValue;
    private float? overrideFillValue;
    private bool isEditing;

    // Replaced, never modified, so that callbacks can be added and removed while they are being called.
    private Action<float>[] listBindFinalValue = [];
    private Action<float>[] listBindFillValue = [];
    private Action<float, float>[] listBindBoth = [];

    public Attribute() { }

    public Attribute(AttributeId id) => Id = id;

    public Attribute(AttributeId id, float baseValueRoot)
    {
        Id = id;
        this.baseValueRoot = baseValueRoot;
        finalValue = CalculateValue();
    }

    public AttributeId Id { get; }

    /// <summary>Final value: the base value with all modifiers applied.</summary>
    public float Value => finalValue;

    public float BaseValueRoot
    {
        get => baseValueRoot;
        set
        {
            if (baseValueRoot == value) return;
            baseValueRoot = value;
            Recompute();
        }
    }

    /// <summary>Remaining amount of a stat such as hit points, or <see cref="OverrideFillValue"/> if set.</summary>
    public float FillValue
    {
        get => overrideFillValue ?? fillValue;
        set
        {
            if (fillValue == value) return;
            fillValue = value;
            NotifyFill();
        }
    }

    /// <summary>Stored remaining amount, such as the current hit points. Ignores <see cref="OverrideFillValue"/>.</summary>
    public float RawFillValue
    {
        get => fillValue;
        set => FillValue = value;
    }

    public float FillValueNormalized
    {
        get => FillValue / finalValue;
        set => FillValue = finalValue * value;
    }

    /// <summary>Value that <see cref="FillValue"/> returns instead of the stored one. Null if there is no override.</summary>
    public float? OverrideFillValue
    {
        get => overrideFillValue;
        set
        {
            var before = FillValue;
            overrideFillValue = value;
            if (FillValue != before) NotifyFill();
        }
    }

    public int CountMod => listMod.Count;

    public void ResetFillValue() => FillValue = finalValue;

    public void UpdateValue()
    {
        var computed = CalculateValue();
        if (finalValue == computed) return;
        finalValue = computed;
        NotifyFinal();
    }

    public float CalculateValue() => CalculateValue(baseValueRoot);

    /// <summary>Applies all modifiers to the given base value and returns the result.</summary>
    public float CalculateValue(float baseValueRoot)
    {
        if (listMod.Count == 0) return baseValueRoot;
        float based = baseValueRoot, baseMultiply = 0f, add = 0f, addMultiply = 0f, finalMultiply = 0f;
        foreach (var mod in listMod)
        {
            switch (mod.Type)
            {
                case ModType.BaseValue: based += mod.Value; break;
                case ModType.BaseMultiply: baseMultiply += mod.Value; break;
                case ModType.AddValue: add += mod.Value; break;
                case ModType.AddMultiply: addMultiply += mod.Value; break;
                case ModType.FinalMultiply: finalMultiply += mod.Value; break;
            }
        }
        var x = based * (1f + baseMultiply) + add * (1f + addMultiply);
        foreach (var mod in listMod)
        {
            // The order of these modifiers in the list matters.
            if (mod.Type == ModType.QueueValue) x += mod.Value;
            else if (mod.Type == ModType.QueueMultiply) x *= 1f + mod.Value;
        }
        return (1f + finalMultiply) * x;
    }

    public bool AddMod(ModData mod)
    {
        if (!Append(mod)) return false;
        Recompute();
        return true;
    }

    public ModData AddMod(string name, ModType type, float value)
    {
        var mod = new ModData(name, type, value);
        AddMod(mod);
        return mod;
    }

    public ModData AddMod(ModType type, float value) => AddMod("", type, value);

    public void AddMods(IEnumerable<ModData> mods)
    {
        foreach (var mod in mods) Append(mod);
        Recompute();
    }

    public void RemoveMod(int index)
    {
        var mod = listMod[index];
        listMod.RemoveAt(index);
        ModData.Internal_SetAttribute(mod, null);
        Recompute();
    }

    public bool RemoveMod(ModData mod)
    {
        var index = mod.Attribute == this ? listMod.IndexOf(mod) : -1;
        if (index < 0) return false;
        RemoveMod(index);
        return true;
    }

    /// <summary>Removes the first modifier with the given name.</summary>
    public bool RemoveMod(string name)
    {
        var index = listMod.FindIndex(mod => mod.Name == name);
        if (index < 0) return false;
        RemoveMod(index);
        return true;
    }

    public int RemoveMods(string name)
    {
        var removed = listMod.RemoveAll(mod =>
        {
            if (mod.Name != name) return false;
            ModData.Internal_SetAttribute(mod, null);
            return true;
        });
        if (removed > 0) Recompute();
        return removed;
    }

    public ModData GetMod(int index) => listMod[index];

    public ModData? GetMod(string name) => listMod.Find(mod => mod.Name == name);

    public IEnumerable<ModData> GetMods(string name) => listMod.Where(mod => mod.Name == name);

    public bool HasMod(string name) => GetMod(name) is not null;

    public bool HasMod(ModData mod) => listMod.Contains(mod);

    public static void Internal_NotifyForAttributeModDataChanged(Attribute attribute, ModData mod) => attribute.Recompute();

    /// <summary>Suspends recalculation until <see cref="EndEditSeason"/>, so that many changes cause only one recalculation.</summary>
    public void BeginEditSeason() => isEditing = true;

    public void EndEditSeason()
    {
        isEditing = false;
        UpdateValue();
    }

    /// <summary>Calls the callback with <see cref="Value"/>, now and whenever it changes.</summary>
    /// <returns>The callback, to pass to <see cref="UnbindValue"/> later.</returns>
    public Action<float> BindValue(Action<float> callback)
    {
        listBindFinalValue = Bind(listBindFinalValue, callback);
        SafeCall.Run(callback, finalValue);
        return callback;
    }

    /// <summary>Calls the callback with <see cref="FillValue"/>, now and whenever it changes.</summary>
    /// <returns>The callback, to pass to <see cref="UnbindFillValue"/> later.</returns>
    public Action<float> BindFillValue(Action<float> callback)
    {
        listBindFillValue = Bind(listBindFillValue, callback);
        SafeCall.Run(callback, FillValue);
        return callback;
    }

    /// <summary>Calls the callback with <see cref="FillValue"/> and <see cref="Value"/>, now and whenever one of them changes.</summary>
    public Action<float, float> BindBoth(Action<float, float> callback)
    {
        listBindBoth = Bind(listBindBoth, callback);
        SafeCall.Run(callback, FillValue, finalValue);
        return callback;
    }

    public bool UnbindValue(Action<float> callback) => Unbind(ref listBindFinalValue, callback, "Action to unbind cannot null");
    public bool UnbindFillValue(Action<float> callback) => Unbind(ref listBindFillValue, callback, "Action to unbind cannot null");
    public bool UnbindBoth(Action<float, float> callback) => Unbind(ref listBindBoth, callback, "Action to Unbind cannot null");

    public void UnbindAllValue() => listBindFinalValue = [];
    public void UnbindAllFillValue() => listBindFillValue = [];
    public void UnbindAllBoth() => listBindBoth = [];

    /// <summary>Writes <see cref="Value"/> to a field or property of the target, now and whenever the stat changes.</summary>
    /// <returns>The callback that writes the value, to pass to <see cref="UnbindValue"/> later.</returns>
    public Action<float> BindValue<T>(T target, Expression<Func<T, float>> member) =>
        BindValue(MemberBinding.CreateWriter(target, member, value => value));

    public Action<float> BindValue<T>(T target, Expression<Func<T, string>> member, Func<float, string>? format = null) =>
        BindValue(MemberBinding.CreateWriter(target, member, format ?? MemberBinding.InvariantFormat));

    /// <summary>Writes <see cref="FillValue"/> to a field or property of the target, now and whenever the stat changes.</summary>
    /// <returns>The callback that writes the value, to pass to <see cref="UnbindFillValue"/> later.</returns>
    public Action<float> BindFillValue<T>(T target, Expression<Func<T, float>> member) =>
        BindFillValue(MemberBinding.CreateWriter(target, member, value => value));

    public Action<float> BindFillValue<T>(T target, Expression<Func<T, string>> member, Func<float, string>? format = null) =>
        BindFillValue(MemberBinding.CreateWriter(target, member, format ?? MemberBinding.InvariantFormat));

    public static string GetFieldOrPropertyName(LambdaExpression member) => MemberBinding.GetMemberName(member);

    /// <summary>Returns a copy with the same stored values and modifiers, but without callbacks.</summary>
    internal Attribute Copy()
    {
        var copy = new Attribute(Id) { baseValueRoot = baseValueRoot, finalValue = finalValue, fillValue = fillValue };
        foreach (var mod in listMod) copy.Append(new ModData(mod.Name, mod.Type, mod.Value));
        return copy;
    }

    private bool Append(ModData mod)
    {
        if (listMod.Contains(mod))
        {
            Log.Error("Cannot add a mod 2 times");
            return false;
        }
        ModData.Internal_SetAttribute(mod, this);
        listMod.Add(mod);
        return true;
    }

    private void Recompute()
    {
        if (!isEditing) UpdateValue();
    }

    private void NotifyFinal()
    {
        var value = finalValue;
        foreach (var callback in listBindFinalValue) SafeCall.Run(callback, value);
        NotifyBoth();
    }

    private void NotifyFill()
    {
        foreach (var callback in listBindFillValue) SafeCall.Run(callback, FillValue);
        NotifyBoth();
    }

    private void NotifyBoth()
    {
        var (fill, final) = (FillValue, finalValue);
        foreach (var callback in listBindBoth) SafeCall.Run(callback, fill, final);
    }

    private static T[] Bind<T>(T[] list, T callback) where T : Delegate
    {
        if (callback is null) throw new ArgumentNullException(nameof(callback), "Action to bind cannot null!");
        if (list.Contains(callback)) throw new InvalidOperationException("Cannot bind 1 action 2 times");
        return [.. list, callback];
    }

    private static bool Unbind<T>(ref T[] list, T callback, string whenMissing) where T : Delegate
    {
        if (callback is null) throw new ArgumentNullException(nameof(callback), whenMissing);
        var shorter = list.Where(bound => bound != callback).ToArray();
        if (shorter.Length == list.Length) return false;
        list = shorter;
        return true;
    }
}
