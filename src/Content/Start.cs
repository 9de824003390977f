using System.Reflection;
using Vantoria.Content.Enemies;

namespace Vantoria.Content;

/// <summary>Setup that the game, the tests and the benchmarks share. Runs before the first scene is loaded.</summary>
public static class Start
{
    /// <param name="more">Additional assemblies with templates and scenes, such as the gallery's.</param>
    public static void Install(params ReadOnlySpan<Assembly> more)
    {
        Templates.AddFrom(typeof(Start).Assembly);
        foreach (var assembly in more) Templates.AddFrom(assembly);
        WaveTemplates.Install();
        BossWaves.Install();
        EnemyPreviews.Install();
        LastOpponents.Install();
        Wiring.Install();
    }
}
