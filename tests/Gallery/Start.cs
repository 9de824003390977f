using System.Reflection;

namespace Vantoria.Gallery;

/// <summary>What the program, the tests and the benchmarks all do before the first scene.</summary>
public static class Start
{
    public static void Install()
    {
        Templates.AddFrom(typeof(Start).Assembly);
        Templates.AddFrom(Assembly.Load("Vantoria.Content"));
        LoadHooks.Install();
    }
}
