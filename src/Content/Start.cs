using System.Reflection;
using Vantoria.Content.Enemies;

namespace Vantoria.Content;

/// <summary>What the program, the tests and the benchmarks all do before the first scene.</summary>
public static class Start
{
    /// <param name="more">Assemblies that bring templates and scenes of their own, such as the gallery's.</param>
    public static void Install(params ReadOnlySpan<Assembly> more)
    {
        Templates.AddFrom(typeof(Start).Assembly);
        foreach (var assembly in more) Templates.AddFrom(assembly);
        WaveTemplates.Install();
        BossWaves.Install();
        EnemyPreviews.Install();
        Wiring.Install();
    }
}
