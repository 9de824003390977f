using System.Collections;
using System.Linq.Expressions;

namespace Vantoria.Battle;

/// <summary>Stats of an object. Methods with Force in their name create the stat if it is missing.</summary>
public sealed class ListAttribute : IEnumerable<Attribute>
{
    private readonly List<Attribute> listAttribute;
    private readonly Dictionary<AttributeId, Attribute> dictAttribute = [];

    /// <summary>Creates a list that contains only Hp, with a value of 0.</summary>
    public ListAttribute() : this(new Attribute(AttributeId.Hp)) { }

    public ListAttribute(params IEnumerable<Attribute> stats)
    {
        listAttribute = [.. stats];
        foreach (var stat in listAttribute) dictAttribute.Add(stat.Id, stat);
    }

    public int CountAttribute => listAttribute.Count;

    public Attribute? GetAttribute(AttributeId id) => dictAttribute.GetValueOrDefault(id);

    public bool HasAttribute(AttributeId id) => dictAttribute.ContainsKey(id);

    public float GetValue(AttributeId id, float defaultValue = 0f) => GetAttribute(id)?.Value ?? defaultValue;

    public float GetFillValue(AttributeId id) => GetAttribute(id)?.FillValue ?? 0f;

    public float GetFillValueNormalized(AttributeId id) => GetAttribute(id)?.FillValueNormalized ?? 0f;

    public void SetBaseValueRoot(AttributeId id, float baseValueRoot) => Require(id).BaseValueRoot = baseValueRoot;
    public void SetBaseValueRootForce(AttributeId id, float baseValueRoot) => GetOrAdd(id).BaseValueRoot = baseValueRoot;

    public void PlusBaseValueRoot(AttributeId id, float value) => Require(id).BaseValueRoot += value;
    public void PlusBaseValueRootForce(AttributeId id, float value) => GetOrAdd(id).BaseValueRoot += value;

    public void MinusBaseValueRoot(AttributeId id, float value) => Require(id).BaseValueRoot -= value;
    public void MinusBaseValueRootForce(AttributeId id, float value) => GetOrAdd(id).BaseValueRoot -= value;

    public void SetFillValue(AttributeId id, float fillValue) => Require(id).FillValue = fillValue;
    public void SetFillValueForce(AttributeId id, float fillValue) => GetOrAdd(id).FillValue = fillValue;

    public void ResetFillValue(AttributeId id) => Require(id).ResetFillValue();
    public void ResetFillValueForce(AttributeId id) => GetOrAdd(id).ResetFillValue();

    public void PlusFillValue(AttributeId id, float value) => Require(id).RawFillValue += value;
    public void PlusFillValueForce(AttributeId id, float value) => GetOrAdd(id).RawFillValue += value;

    public void MinusFillValue(AttributeId id, float value) => Require(id).RawFillValue -= value;
    public void MinusFillValueForce(AttributeId id, float value) => GetOrAdd(id).RawFillValue -= value;

    public void SetFillValueNormalized(AttributeId id, float fillValueNormalized) => Require(id).FillValueNormalized = fillValueNormalized;
    public void SetFillValueForceNormalized(AttributeId id, float fillValueNormalized) => GetOrAdd(id).FillValueNormalized = fillValueNormalized;

    public Action<float> BindValue(AttributeId id, Action<float> callback) => Require(id).BindValue(callback);
    public Action<float> BindValueForce(AttributeId id, Action<float> callback) => GetOrAdd(id).BindValue(callback);

    public Action<float> BindFillValue(AttributeId id, Action<float> callback) => Require(id).BindFillValue(callback);
    public Action<float> BindFillValueForce(AttributeId id, Action<float> callback) => GetOrAdd(id).BindFillValue(callback);

    public Action<float, float> BindBoth(AttributeId id, Action<float, float> callback) => Require(id).BindBoth(callback);
    public Action<float, float> BindBothForce(AttributeId id, Action<float, float> callback) => GetOrAdd(id).BindBoth(callback);

    public Action<float> BindValue<T>(AttributeId id, T target, Expression<Func<T, float>> member) => Require(id).BindValue(target, member);
    public Action<float> BindValue<T>(AttributeId id, T target, Expression<Func<T, string>> member) => Require(id).BindValue(target, member);
    public Action<float> BindValueForce<T>(AttributeId id, T target, Expression<Func<T, float>> member) => GetOrAdd(id).BindValue(target, member);
    public Action<float> BindValueForce<T>(AttributeId id, T target, Expression<Func<T, string>> member) => GetOrAdd(id).BindValue(target, member);

    public Action<float> BindFillValue<T>(AttributeId id, T target, Expression<Func<T, float>> member) => Require(id).BindFillValue(target, member);
    public Action<float> BindFillValue<T>(AttributeId id, T target, Expression<Func<T, string>> member) => Require(id).BindFillValue(target, member);
    public Action<float> BindFillValueForce<T>(AttributeId id, T target, Expression<Func<T, float>> member) =>
        GetOrAdd(id).BindFillValue(target, member);
    public Action<float> BindFillValueForce<T>(AttributeId id, T target, Expression<Func<T, string>> member) =>
        GetOrAdd(id).BindFillValue(target, member);

    public bool UnbindValue(AttributeId id, Action<float> callback) => GetAttribute(id)?.UnbindValue(callback) ?? false;
    public bool UnbindFillValue(AttributeId id, Action<float> callback) => GetAttribute(id)?.UnbindFillValue(callback) ?? false;
    public bool UnbindBoth(AttributeId id, Action<float, float> callback) => GetAttribute(id)?.UnbindBoth(callback) ?? false;

    public void UnbindAllValue(AttributeId id) => GetAttribute(id)?.UnbindAllValue();
    public void UnbindAllFillValue(AttributeId id) => GetAttribute(id)?.UnbindAllFillValue();
    public void UnbindAllBoth(AttributeId id) => GetAttribute(id)?.UnbindAllBoth();

    public bool AddAttribute(Attribute attribute)
    {
        if (!dictAttribute.TryAdd(attribute.Id, attribute)) return false;
        listAttribute.Add(attribute);
        return true;
    }

    public bool RemoveAttribute(AttributeId id)
    {
        if (!dictAttribute.Remove(id, out var attribute)) return false;
        listAttribute.Remove(attribute);
        return true;
    }

    public bool RemoveAttribute(Attribute attribute) => listAttribute.Contains(attribute) && RemoveAttribute(attribute.Id);

    public bool RemoveAttribute(int index) => index >= 0 && index < listAttribute.Count && RemoveAttribute(listAttribute[index].Id);

    public void ClearAllAttribute()
    {
        listAttribute.Clear();
        dictAttribute.Clear();
    }

    public IEnumerator<Attribute> GetEnumerator() => listAttribute.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Returns an independent copy with the same stored values, without recalculating them.</summary>
    internal ListAttribute Copy() => new(listAttribute.Select(stat => stat.Copy()));

    private Attribute Require(AttributeId id) =>
        GetAttribute(id) ?? throw new KeyNotFoundException($"ListAttribute does not contain attribute: {id}");

    private Attribute GetOrAdd(AttributeId id)
    {
        if (GetAttribute(id) is { } known) return known;
        var created = new Attribute(id);
        AddAttribute(created);
        return created;
    }
}
