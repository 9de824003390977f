using Nimbrel.LocalizationSystem;

namespace Game.Tests.Data;

/// <summary>What the tests of the designers' tables share: each slip becomes a line of its own.</summary>
public abstract class ContentCheck : IDisposable
{
    protected Host Host { get; } = new();
    protected List<string> Faults { get; } = [];

    protected ContentCheck()
    {
        // Waves and bosses are content, too.
        Start.Install();
        LocalizationManager.SetLanguage("vi");
    }

    public void Dispose() => Host.Dispose();

    /// <summary>Runs a check, which adds to the faults, and fails when there are any.</summary>
    protected void Run(Action check)
    {
        try
        {
            check();
        }
        catch (Exception error)
        {
            Faults.Add($"{error.GetBaseException().Message} (Further checks wait until this is mended.)");
        }
        // A file that is no table at all explains everything that others miss in it.
        var unreadable = Faults.Concat(Host.Errors).Where(x => x.Contains("\" is not a table")).Select(x => x[x.IndexOf("\"Database/", StringComparison.Ordinal)..]).Distinct().ToList();
        var lines = unreadable.Count > 0 ? unreadable : Faults;
        Assert.True(lines.Count == 0, "Faults in the content:\n" + string.Join("\n", lines));
    }
}
