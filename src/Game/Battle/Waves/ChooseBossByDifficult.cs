namespace Vantoria.Battle;

/// <summary>Activates the boss for the current difficulty and adds it to the wave that contains this component.</summary>
public sealed class ChooseBossByDifficult : Component
{
    public required SceneObject bossEasy;
    public required SceneObject bossMedium;
    public required SceneObject bossHard;

    protected override void OnWake()
    {
        bossEasy.Active = bossMedium.Active = bossHard.Active = false;
        var wave = Object.GetInParents<WaveSpawner>() ?? throw new InvalidOperationException($"\"{Name}\" is not inside a wave.");
        var chosen = GlobalVariable.Battle.difficult switch
        {
            DifficultType.Easy => bossEasy,
            DifficultType.Medium => bossMedium,
            DifficultType.Hard => bossHard,
            _ => null,
        };
        if (chosen is null)
        {
            Log.Error("Chưa code độ khó này: " + GlobalVariable.Battle.difficult, this);
            return;
        }
        chosen.Active = true;
        wave.AddAdditionEnemy(chosen);
    }
}
