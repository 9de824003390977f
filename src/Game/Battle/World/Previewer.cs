namespace Vantoria.Battle;

/// <summary>Base class for live previews of ships and drones.</summary>
public abstract class Previewer<TSelf> : Singleton<TSelf> where TSelf : Previewer<TSelf>
{
    protected abstract Vector2 ParkingPosition { get; }

    protected override bool IsPersistent => false;

    protected override void OnSingletonWake() => Transform.Position = ParkingPosition;

    /// <summary>Returns the current scene's previewer, created on first use. Null if its template is missing.</summary>
    protected static TSelf? GetOrCreate(string templatePath)
    {
        if (InstanceOrNull is { } existing) return existing;
        if (Resources.Load<Template>(templatePath) is Template<TSelf> template) return template.Create();
        Log.Error($"Cannot show a preview, because its template \"{templatePath}\" is missing.");
        return null;
    }
}
