namespace Vantoria.Services;

/// <summary>A parameter of an event: an integer, a floating-point number or a string.</summary>
public sealed class ParameterObject
{
    public readonly string name;
    public readonly object value;

    public ParameterObject(string name, int value) => (this.name, this.value) = (name, value);
    public ParameterObject(string name, string value) => (this.name, this.value) = (name, value);
    public ParameterObject(string name, double value) => (this.name, this.value) = (name, value);
    public ParameterObject(string name, long value) => (this.name, this.value) = (name, value);
    public ParameterObject(string name, float value) : this(name, (double)value) { }

    public override string ToString() => FormattableString.Invariant($"{name}={value}");
}

/// <summary>Base class for connections to analytics services. <see cref="AnalyticsManager"/> filters out events with empty names or values.</summary>
public abstract class IAnalyst : Component
{
    public abstract void LogEvent(string name);

    public abstract void LogEvent(string name, ParameterObject parameter);

    public abstract void LogEvent(string name, List<ParameterObject> listParameter);

    public abstract void SetUserProperty(string name, string property);
}

/// <summary>Entry point for all analytics. Drops events with empty names or values, and logs an error.</summary>
public sealed class AnalyticsManager : Singleton<AnalyticsManager>
{
    private const string EmptyText = "Analytics - Parameter value string cannot empty: ";

    public List<IAnalyst> listAnalyst = [];

    public static AnalyticsManager? Instance => InstanceOrNull;

    public static void LogEvent(string? name)
    {
        if (CheckInstanceExist() && IsValidEventName(name)) CallAnalysts(x => x.LogEvent(name!));
    }

    public static void LogEvent(string? name, string? parameterName, int parameterValue) =>
        LogEvent(name, parameterName, x => new(x, parameterValue));
    public static void LogEvent(string? name, string? parameterName, long parameterValue) =>
        LogEvent(name, parameterName, x => new(x, parameterValue));
    public static void LogEvent(string? name, string? parameterName, double parameterValue) =>
        LogEvent(name, parameterName, x => new(x, parameterValue));

    public static void LogEvent(string? name, string? parameterName, string? parameterValue)
    {
        if (CanLog(name, parameterName) && Check(!string.IsNullOrEmpty(parameterValue), EmptyText + parameterName))
            CallAnalysts(x => x.LogEvent(name!, new ParameterObject(parameterName!, parameterValue!)));
    }

    public static void LogEvent(string? name, List<ParameterObject> listParameter)
    {
        if (CheckInstanceExist() && IsValidEventName(name) && IsValidListParameter(listParameter))
            CallAnalysts(x => x.LogEvent(name!, listParameter));
    }

    /// <summary>Logs an event. Drops it if a name or value is null or empty.</summary>
    public static void LogEvent(string? name, Dictionary<string, object?> dictParameter)
    {
        if (!CheckInstanceExist() || !IsValidEventName(name) || !IsValidDictParameter(dictParameter)) return;
        var parameters = new List<ParameterObject>();
        foreach (var (key, value) in dictParameter)
        {
            switch (value)
            {
                case int x: parameters.Add(new(key, x)); break;
                case double x: parameters.Add(new(key, x)); break;
                case long x: parameters.Add(new(key, x)); break;
                case string x: parameters.Add(new(key, x)); break;
                case float x: parameters.Add(new(key, x)); break;
                default: Log.Info("Chưa code loại parameter này: " + value!.GetType().Name); break;
            }
        }
        CallAnalysts(x => x.LogEvent(name!, parameters));
    }

    public static void SetUserProperty(string? name, string? value)
    {
        if (!CheckInstanceExist()) return;
        if (string.IsNullOrEmpty(name)) Log.Error("Analytics - UserProperty name cannot empty");
        else if (string.IsNullOrEmpty(value)) Log.Error("Analytics - UserProperty value cannot empty: " + name);
        else CallAnalysts(x => x.SetUserProperty(name, value));
    }

    public static bool CheckInstanceExist() => Check(Instance is not null, "AnalyticsManager Instance not exist");

    public static bool IsValidEventName(string? name) => Check(!string.IsNullOrEmpty(name), "Analytics - Event name cannot empty");

    public static bool IsValidParameterName(string? name) => Check(!string.IsNullOrEmpty(name), "Analytics - Parameter name cannot empty");

    public static bool IsValidListParameter(List<ParameterObject> listParameter) => listParameter.TrueForAll(x => IsValid(x.name, x.value));

    public static bool IsValidDictParameter(Dictionary<string, object?> dictParameter) => dictParameter.All(x => IsValid(x.Key, x.Value));

    protected override string DuplicateMessage => "Chỉ có một AnalyticsManager được tồn tại ---> Xóa";

    private static void LogEvent(string? name, string? parameterName, Func<string, ParameterObject> create)
    {
        if (CanLog(name, parameterName)) CallAnalysts(x => x.LogEvent(name!, create(parameterName!)));
    }

    private static bool CanLog(string? name, string? parameterName) =>
        CheckInstanceExist() && IsValidEventName(name) && IsValidParameterName(parameterName);

    private static bool IsValid(string? name, object? value) =>
        IsValidParameterName(name)
        && Check(value is not null, "Analytics - Parameter value cannot null: " + name)
        && Check(value is not "", EmptyText + name);

    private static bool Check(bool condition, string message)
    {
        if (!condition) Log.Error(message);
        return condition;
    }

    private static void CallAnalysts(Action<IAnalyst> call) => Instance!.listAnalyst.ForEach(call);
}
