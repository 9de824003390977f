using System.Globalization;
using System.Text.Json;

namespace Nimbrel.FirebaseServices;

public enum DependencyStatus { Available, Unavailable }

public enum LastFetchStatus { Success, Failure, Pending }

/// <summary>A value of the remote configuration. The typed properties throw if the string cannot be converted.</summary>
public readonly record struct ConfigValue(string StringValue)
{
    public bool BooleanValue => StringValue is "1" or "0" ? StringValue == "1" : bool.Parse(StringValue);
    public long LongValue => long.Parse(StringValue, CultureInfo.InvariantCulture);
    public double DoubleValue => double.Parse(StringValue, CultureInfo.InvariantCulture);
}

/// <summary>The cloud service that provides the remote configuration.</summary>
public interface ICloudService
{
    Task<DependencyStatus> CheckAndFixDependenciesAsync();

    /// <param name="cacheExpiration">Age at which the last fetched configuration expires. Until then, nothing is fetched.</param>
    Task FetchAsync(TimeSpan cacheExpiration);

    LastFetchStatus LastFetchStatus { get; }
    string LastFetchFailureReason { get; }

    /// <summary>Makes the fetched configuration the active one.</summary>
    Task ActivateAsync();

    IReadOnlyDictionary<string, ConfigValue> ActiveConfig { get; }
}

/// <summary>Reads the configuration from "remote-config.json" in the data folder instead of the cloud.</summary>
public sealed class LocalCloud : ICloudService
{
    private Dictionary<string, ConfigValue> fetched = [];

    public LastFetchStatus LastFetchStatus => LastFetchStatus.Success;
    public string LastFetchFailureReason => "";
    public IReadOnlyDictionary<string, ConfigValue> ActiveConfig { get; private set; } = new Dictionary<string, ConfigValue>();

    public Task<DependencyStatus> CheckAndFixDependenciesAsync() => Task.FromResult(DependencyStatus.Available);

    public async Task FetchAsync(TimeSpan cacheExpiration)
    {
        // The file contains, for example, {"inter_every_x_camp": 3}.
        var file = Path.Combine(App.DataFolder, "remote-config.json");
        if (!File.Exists(file))
        {
            fetched = [];
            return;
        }
        try
        {
            var values = Resources.ParseJson(await File.ReadAllTextAsync(file));
            fetched = values.EnumerateObject().ToDictionary(x => x.Name, x => new ConfigValue(x.Value.ToString()));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or ArgumentException)
        {
            throw new InvalidDataException($"Cannot read the remote configuration {file}: {error.Explain()}", error);
        }
    }

    public Task ActivateAsync()
    {
        ActiveConfig = fetched;
        return Task.CompletedTask;
    }
}
