namespace Vantoria.Battle;

/// <summary>Base class for components that add enemies to a wave just before it starts.</summary>
public abstract class AdditionalEnemyAdder : Component
{
    public abstract void Add();

    protected WaveSpawner Wave => Object.GetInParents<WaveSpawner>() ?? throw new InvalidOperationException($"\"{Name}\" is not inside a wave.");
}

/// <summary>Adds the enemies for the current difficulty to the wave.</summary>
public sealed class AddEnemyInContainerToWaveByDifficult : AdditionalEnemyAdder
{
    /// <summary>Size of the play area that the enemies' positions were designed for.</summary>
    private static readonly Vector2 ReferenceSize = new(7.2f, 12.8f);

    public SceneObject? easyEnemyContainer;
    public SceneObject? mediumEnemyContainer;
    public SceneObject? hardEnemyContainer;

    private SceneObject?[] Containers => [easyEnemyContainer, mediumEnemyContainer, hardEnemyContainer];

    public override void Add()
    {
        var wave = Wave;
        FitEnemiesToScreen();
        var wasListedManually = false;
        foreach (var container in Containers)
        {
            if (container is null) continue;
            container.Active = false;
            foreach (var enemy in container.Children) wasListedManually |= wave.listAdditionalEnemy.Remove(enemy);
        }
        if (wasListedManually) Log.Error("Áp dụng validate wave spawner vì kéo enemy trong container vào listAdditionalEnemy", this);
        if (ChooseContainer() is not { } chosen) return;
        chosen.Active = true;
        foreach (var enemy in chosen.Children)
        {
            enemy.Active = true;
            wave.AddAdditionEnemy(enemy);
        }
    }

    private void FitEnemiesToScreen()
    {
        if (ChooseContainer() is not { } chosen) return;
        foreach (var enemy in chosen.Children) enemy.Transform.Position *= ScreenInWorld.Instance.BoxSizeInWorld / ReferenceSize;
    }

    /// <summary>Returns the container for the current difficulty. Null, with a log entry, if the difficulty is unknown.</summary>
    private SceneObject? ChooseContainer() => GlobalVariable.Battle.difficult.ChooseFrom(Containers, "Chưa code độ khó này: ");
}
