using Nimbrel.LocalizationSystem;

namespace Game.Tests.Data;

/// <summary>Base class for tests of tables and other content files.</summary>
public abstract class ContentCheck : IDisposable
{
    protected Host Host { get; } = new();
    protected List<string> Faults { get; } = [];

    protected ContentCheck()
    {
        // Registers the templates of waves and bosses, because they are checked as well.
        Start.Install();
        LocalizationManager.SetLanguage("vi");
    }

    public void Dispose() => Host.Dispose();

    /// <summary>Runs a check, and fails the test if it finds any faults.</summary>
    protected void Run(Action check)
    {
        try
        {
            check();
        }
        catch (Exception error)
        {
            Faults.Add($"{error.GetBaseException().Message} (Further checks are skipped until this is fixed.)");
        }
        // An unreadable file causes many other faults, so only the unreadable file is reported.
        var unreadable = Faults.Concat(Host.Errors).Where(x => x.Contains("\" is not a table"))
            .Select(x => x[x.IndexOf("\"Database/", StringComparison.Ordinal)..]).Distinct().ToList();
        var lines = unreadable.Count > 0 ? unreadable : Faults;
        Assert.True(lines.Count == 0, "Faults in the content:\n" + string.Join("\n", lines));
    }
}
