using System.Collections;
using System.Reflection;
using System.Text.Json;

namespace Game.Tests.Data;

/// <summary>Finds JSON properties that the game silently ignores, and numbers that match no enum member.</summary>
internal static class MemberCheck
{
    /// <param name="read">The object that the game has created from the JSON.</param>
    public static IEnumerable<string> Faults(JsonElement text, object? read, string where) => text.ValueKind switch
    {
        JsonValueKind.Array when read is IList list && list.Count == text.GetArrayLength() =>
            text.EnumerateArray().SelectMany((x, i) => Faults(x, list[i], $"{where}, element {i + 1}")),
        JsonValueKind.Object when read is not null => text.EnumerateObject().SelectMany(x => OfMember(x, read, where)),
        _ => [],
    };

    private static IEnumerable<string> OfMember(JsonProperty member, object read, string where)
    {
        var (type, name) = (read.GetType(), read is Vector2 ? member.Name.ToUpperInvariant() : member.Name);
        var members = type.GetMembers(BindingFlags.Instance | BindingFlags.Public).Where(x => x is FieldInfo or PropertyInfo).ToList();
        var value = members.Find(x => x.Name == name) switch
        {
            FieldInfo field => field.GetValue(read),
            PropertyInfo property => property.GetValue(read),
            _ => member,
        };
        if (value is JsonProperty) return [$"{where}: there is no \"{member.Name}\"; known are {string.Join(", ", members.Select(x => x.Name))}."];
        if (value is Enum && !Enum.IsDefined(value.GetType(), value))
        {
            var known = Enum.GetValues(value.GetType()).Cast<Enum>().Select(x => $"{x:D} {x}");
            return [$"{where}, {member.Name}: {value} is none of {string.Join(", ", known)}."];
        }
        return Faults(member.Value, value, $"{where}, {member.Name}");
    }
}
