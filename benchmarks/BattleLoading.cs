using Vantoria.Gallery;

namespace Vantoria.Benchmarks;

/// <summary>Measures the time from pressing "Fight" until all waves are loaded. Nothing is drawn.</summary>
public sealed class BattleLoading : IBenchmark
{
    private const double Limit = 500;

    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        Start.Install(typeof(GalleryPage).Assembly);
        Scenes.Load(MainMenuManager.SceneName);
        host.Run(3);
        // Measure the highest difficulty, because it has the largest waves.
        GlobalVariable.Battle.difficult = DifficultType.Hard;
        var levels = CampaignBattleTable.Rows.Select(x => x.Level).Distinct().ToList();
        // The first battle is measured separately, because it includes one-time initialisation.
        yield return new Figure($"First battle's scene, level {levels[^1]}", Timing.Best(1, () => Load(host, levels[^1])), Limit, "ms");

        var slowest = levels.Select(level => (Level: level, Milliseconds: Timing.Best(2 * effort, () => Load(host, level))))
            .MaxBy(x => x.Milliseconds);
        yield return new Figure($"Slowest of {levels.Count} battles' scenes, level {slowest.Level}", slowest.Milliseconds, Limit, "ms");
    }

    private static void Load(Host host, int level)
    {
        GlobalVariable.campaignLevelSelected = level;
        Scenes.Load(Campaign.SceneName);
        while (Scenes.Find<CampaignModeManager>()?.GetTotalWave() != CampaignBattleTable.GetListRowById(level).Count) host.Frame();
    }
}
