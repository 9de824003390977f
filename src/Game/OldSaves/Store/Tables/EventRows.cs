using Nimbrel.DataTableSystem.SqliteTableSystem;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Amounts by event name and parameter, both in lower case. The parameter may be empty.</summary>
internal sealed class EventRows
{
    private readonly Dictionary<string, Dictionary<string, float>> amounts = [];

    /// <summary>Adds a stored row. Throws if there already is one with the same name and parameter.</summary>
    public void Add(ResultRow row) =>
        GetParameters(row.GetString("event_name").ToLowerInvariant()).Add(row.GetString("event_parameter").ToLowerInvariant(), row.GetAmount());

    public void Set(string eventName, string eventParameter, float amount) => GetParameters(eventName)[eventParameter] = amount;

    /// <param name="eventParameter">Null for the total over all parameters.</param>
    public float GetAmount(string eventName, string? eventParameter)
    {
        if (!amounts.TryGetValue(eventName, out var parameters)) return 0f;
        return eventParameter is null ? parameters.Values.Sum() : parameters.GetValueOrDefault(eventParameter);
    }

    private Dictionary<string, float> GetParameters(string eventName)
    {
        if (!amounts.TryGetValue(eventName, out var parameters)) amounts[eventName] = parameters = [];
        return parameters;
    }
}
