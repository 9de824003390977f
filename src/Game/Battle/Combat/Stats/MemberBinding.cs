using System.Globalization;
using System.Linq.Expressions;
using System.Reflection;

namespace Vantoria.Battle;

/// <summary>Writes a stat's value to the member selected by an expression such as <c>x => x.Text</c>.</summary>
internal static class MemberBinding
{
    public static readonly Func<float, string> InvariantFormat = value => value.ToString(CultureInfo.InvariantCulture);

    public static Action<float> CreateWriter<TTarget, TValue>(TTarget target, Expression<Func<TTarget, TValue>> selector, Func<float, TValue> convert)
    {
        if (target is null) throw new ArgumentNullException(nameof(target), "Target to bind cannot null");
        if (selector is null) throw new ArgumentNullException(nameof(selector), "Expression to bind cannot null");
        var name = GetMemberName(selector);
        var type = target.GetType();
        if (type.GetField(name, BindingFlags.Instance | BindingFlags.Public) is { } field) return value => field.SetValue(target, convert(value));
        if (type.GetProperty(name, BindingFlags.Instance | BindingFlags.Public) is not { } property)
            throw new ArgumentException("Cannot found field or property!");
        if (property.SetMethod is null) throw new ArgumentException("Property cannot set!");
        return value => property.SetValue(target, convert(value));
    }

    public static string GetMemberName(LambdaExpression selector)
    {
        var body = selector.Body is UnaryExpression conversion ? conversion.Operand : selector.Body;
        return (body as MemberExpression)?.Member.Name ?? throw new ArgumentException("Cannot found field or property!");
    }
}
