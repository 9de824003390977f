namespace Vantoria.Battle;

/// <summary>Something of a battle that is kept alive far from everything, for the screens that show it. Each scene has its own.</summary>
public abstract class Previewer<TSelf> : Singleton<TSelf> where TSelf : Previewer<TSelf>
{
    protected abstract Vector2 ParkingPlace { get; }

    protected override bool IsPersistent => false;

    protected override void OnSingletonWake() => Transform.Position = ParkingPlace;

    /// <summary>The one of this scene, made at its first use; none when its template is missing.</summary>
    protected static TSelf? LivingOrNew(string templatePath)
    {
        if (InstanceOrNull is { } living) return living;
        if (Resources.Load<Template>(templatePath) is Template<TSelf> template) return template.Create();
        Log.Error($"There is nothing to preview: the template \"{templatePath}\" is missing.");
        return null;
    }
}
