namespace Vantoria.Battle;

/// <summary>Keeps the one of three bosses who fits the difficulty, and hands him to the wave that he stands in.</summary>
public sealed class ChooseBossByDifficult : Component
{
    public required SceneObject bossEasy;
    public required SceneObject bossMedium;
    public required SceneObject bossHard;

    protected override void OnWake()
    {
        bossEasy.Active = bossMedium.Active = bossHard.Active = false;
        var wave = Object.GetInParents<WaveSpawner>() ?? throw new InvalidOperationException($"\"{Name}\" stands in no wave.");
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
