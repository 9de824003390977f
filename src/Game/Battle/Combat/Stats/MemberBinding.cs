using System.Globalization;
using System.Linq.Expressions;
using System.Reflection;

namespace Vantoria.Battle;

/// <summary>Writes a stat's value into a public field or property that a selector such as <c>x => x.Text</c> names.</summary>
internal static class MemberBinding
{
    public static readonly Func<float, string> Plain = value => value.ToString(CultureInfo.InvariantCulture);

    public static Action<float> Writer<TTarget, TValue>(TTarget target, Expression<Func<TTarget, TValue>> selector, Func<float, TValue> convert)
    {
        if (target is null) throw new ArgumentNullException(nameof(target), "Target to bind cannot null");
        if (selector is null) throw new ArgumentNullException(nameof(selector), "Expression to bind cannot null");
        var name = NameOf(selector);
        var type = target.GetType();
        if (type.GetField(name, BindingFlags.Instance | BindingFlags.Public) is { } field) return value => field.SetValue(target, convert(value));
        if (type.GetProperty(name, BindingFlags.Instance | BindingFlags.Public) is not { } property)
            throw new ArgumentException("Cannot found field or property!");
        if (property.SetMethod is null) throw new ArgumentException("Property cannot set!");
        return value => property.SetValue(target, convert(value));
    }

    public static string NameOf(LambdaExpression selector)
    {
        var body = selector.Body is UnaryExpression conversion ? conversion.Operand : selector.Body;
        return (body as MemberExpression)?.Member.Name ?? throw new ArgumentException("Cannot found field or property!");
    }
}
