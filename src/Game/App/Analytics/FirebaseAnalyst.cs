using Nimbrel.FirebaseServices;

namespace Vantoria.Services;

/// <summary>Sends events to the cloud analytics service.</summary>
public sealed class FirebaseAnalyst : IAnalyst
{
    static FirebaseAnalyst() => Statics.OnReset(() => Cloud = new AnalyticsInLog());

    public static ICloudAnalytics Cloud { get; set; } = new AnalyticsInLog();

    public override void LogEvent(string name) => Cloud.LogEvent(name, []);

    public override void LogEvent(string name, ParameterObject parameter) => Cloud.LogEvent(name, [parameter]);

    public override void LogEvent(string name, List<ParameterObject> listParameter) => Cloud.LogEvent(name, listParameter);

    public override void SetUserProperty(string name, string property) => Cloud.SetUserProperty(name, property);

    protected override void OnStart() => FirebaseManager.Instance.waitTokenInit.OnFinish(_ =>
    {
        Cloud.StartCollection();
        Log.Info("Bật FirebaseAnalytics");
    });
}
