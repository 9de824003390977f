using Nimbrel.DataTableSystem.SqliteTableSystem;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Amounts by event name and parameter, which is empty when an event has none. All texts are in lower case.</summary>
internal sealed class EventRows
{
    private readonly Dictionary<string, Dictionary<string, float>> amounts = [];

    /// <summary>Adds a stored row. A second one with the same name and parameter is an error.</summary>
    public void Add(ResultRow row) =>
        ParametersOf(row.GetString("event_name").ToLowerInvariant()).Add(row.GetString("event_parameter").ToLowerInvariant(), row.GetAmount());

    public void Set(string eventName, string eventParameter, float amount) => ParametersOf(eventName)[eventParameter] = amount;

    /// <param name="eventParameter">None for the sum over all of them.</param>
    public float GetAmount(string eventName, string? eventParameter)
    {
        if (!amounts.TryGetValue(eventName, out var parameters)) return 0f;
        return eventParameter is null ? parameters.Values.Sum() : parameters.GetValueOrDefault(eventParameter);
    }

    private Dictionary<string, float> ParametersOf(string eventName)
    {
        if (!amounts.TryGetValue(eventName, out var parameters)) amounts[eventName] = parameters = [];
        return parameters;
    }
}
