using Vantoria.Gallery;

namespace Game.Tests.Gallery;

/// <summary>
/// Feeds random input to the gallery, and checks that nothing breaks or leaks. VANTORIA_MONKEY=500 tries that many random seeds instead of two.
/// </summary>
public class MonkeyTests
{
    private static readonly int Seeds = int.TryParse(Environment.GetEnvironmentVariable("VANTORIA_MONKEY"), out var seeds) ? seeds : 2;

    private static Host OpenGallery(int seed)
    {
        var host = new Host(seed);
        FrameRenderer.Backend = new CountingBackend();
        Start.Install(typeof(GalleryPage).Assembly);
        GalleryFrame.Install();
        return host;
    }

    [Fact]
    public void Random_input_in_the_gallery_causes_no_errors()
    {
        var faults = new Dictionary<string, string>();
        for (var seed = 1; seed <= Seeds; seed++)
        {
            using var host = OpenGallery(seed);
            var monkey = new Monkey(host, seed);
            for (var visit = 0; visit < 8 && monkey.Faults.Count == 0; visit++)
            {
                monkey.Open(monkey.AnyPage());
                monkey.Play(frames: 250, mayLeave: true);
            }
            foreach (var fault in monkey.Faults) faults.TryAdd(fault, $"Seed {seed}: {fault}\n{monkey.Story}\n");
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults.Values));
    }

    [Fact]
    public void Closed_gallery_pages_leave_no_objects_in_memory()
    {
        using var host = OpenGallery(seed: 1);
        for (var seed = 1; seed <= Seeds / 2; seed++)
            foreach (var page in new Monkey(host, seed).Pages)
            {
                Visit(page, seed);
                var before = Visit(page, seed);
                var after = Visit(page, seed);
                var grown = after.GrownSince(before).ToList();
                // Caches and pools stop growing after some visits, but a leak grows with every visit.
                for (var visit = 0; visit < 5 && grown.Count > 0; visit++)
                {
                    (before, after) = (after, Visit(page, seed));
                    grown = grown.Intersect(after.GrownSince(before)).ToList();
                }
                Assert.True(grown.Count == 0, $"Each visit to {page} with seed {seed} leaks:\n{string.Join("\n", grown.Select(after.Describe))}");
            }

        Census Visit(string page, int seed)
        {
            Rng.Seed(seed);
            var monkey = new Monkey(host, seed);
            monkey.Open(page);
            monkey.Play(frames: 200, mayLeave: false);
            monkey.Leave();
            return new Census();
        }
    }
}

/// <summary>A player who acts at random. The same seed gives the same actions.</summary>
internal sealed class Monkey
{
    private static readonly string[] Keys = ["Escape", "Escape", "Enter", "Backspace", "Delete", "Left", "Right", "Up", "Down", "Home", "End", "Space", "A", Input.SecondaryButton];
    private static readonly string[] Texts = ["a", "7", "đ", "Ấ", "e\u0301", "🚀", "\t", "<b>", "<color=#", "</size>", "<sprite=no/such>", "%", "{0}", new string('W', 60)];

    /// <summary>
    /// Pages that the monkey must not open. The first two cause errors on purpose, also on other threads, which would show up in later tests. The
    /// third one locks the legacy save while it is migrated.
    /// </summary>
    private static readonly string[] Taboo = ["Gallery/reactive core", "Gallery/older store", "Gallery/old save"];

    private static readonly SceneTemplate Nowhere = new(() => []);

    private readonly Host host;
    private readonly Random chance;
    private readonly List<string> story = [];

    public Monkey(Host host, int seed)
    {
        this.host = host;
        chance = new Random(seed);
        Pages = [GalleryList.SceneName, .. GalleryPage.SceneNames.Except(Taboo)];
    }

    public string[] Pages { get; }

    public List<string> Faults { get; } = [];

    /// <summary>The last 40 actions, for the failure message.</summary>
    public string Story => string.Join("\n", story.TakeLast(40));

    public string AnyPage() => chance.GetItems(Pages, 1)[0];

    public void Open(string page)
    {
        Did($"opens {page}");
        Scenes.Load(page);
        Frame(1.0 / 60);
    }

    /// <summary>Releases all touches and keys, opens an empty scene, and waits until everything in progress has ended.</summary>
    public void Leave()
    {
        for (var finger = 0; finger < 10; finger++) Input.FeedTouch(finger, TouchPhase.Canceled, default);
        foreach (var key in Keys) Input.FeedKey(key, down: false);
        Scenes.Load("nowhere", Nowhere);
        for (var i = 0; i < 100; i++)
        {
            Time.Scale = 1f;
            Frame(0.05);
        }
    }

    public void Play(int frames, bool mayLeave)
    {
        for (; frames > 0; frames--)
        {
            for (var acts = chance.Next(3); acts > 0; acts--) Act(mayLeave);
            Frame(chance.Next(40) switch { 0 => chance.NextDouble() * 2, < 5 => 0.001, < 10 => 0.05, _ => 1.0 / 60 });
        }
    }

    private void Frame(double seconds)
    {
        host.Frame(seconds);
        if (Taboo.Contains(Scenes.Current.Name))
        {
            Scenes.Load(GalleryList.SceneName);
            host.ClearLogs();
        }
        Faults.AddRange(host.Logs.Where(x => x.Level >= LogLevel.Error && !IsExpected(x)).Select(x => x.ToString()));
        host.ClearLogs();
    }

    /// <summary>
    /// True for errors that random input may cause: a page's step can fail, one button loads a missing scene, and one switch leaves the ad network
    /// without ads.
    /// </summary>
    private static bool IsExpected(LogEntry entry) => entry.Context is GalleryPage || entry.Text.Contains("No ad for house/")
        || entry.Error is SceneLoadException { SceneName: "Gallery/no such page" };

    private void Act(bool mayLeave)
    {
        var finger = chance.Next(4) == 0 ? chance.Next(10) : 0;
        switch (chance.Next(100))
        {
            case < 40:
                var place = AnyPlace();
                Did($"taps {place}");
                Input.FeedTouch(finger, TouchPhase.Began, place);
                if (chance.Next(3) > 0) Input.FeedTouch(finger, TouchPhase.Ended, place);
                break;
            case < 65:
                Input.FeedTouch(finger, TouchPhase.Moved, AnyPlace());
                break;
            case < 75:
                Input.FeedTouch(finger, chance.Next(5) == 0 ? TouchPhase.Canceled : TouchPhase.Ended, AnyPlace());
                break;
            case < 80:
                Input.FeedPointer(AnyPlace());
                Input.FeedWheel(chance.Next(-9, 10));
                break;
            case < 88:
                var key = chance.GetItems(Keys, 1)[0];
                if (!mayLeave && key == Input.BackKey) break;
                Did($"presses {key}");
                Input.FeedKey(key, down: true);
                if (chance.Next(4) > 0) Input.FeedKey(key, down: false);
                break;
            case < 94:
                Input.FeedText(chance.GetItems(Texts, 1)[0]);
                break;
            case < 96:
                Time.Scale = chance.Next(4) switch { 0 => 0f, 1 => 0.3f, 2 => 4f, _ => 1f };
                Did($"sets the time scale to {Time.Scale}");
                break;
            case < 98:
                Did("switches to another window and back");
                var minimizes = chance.Next(2) == 0;
                App.SetFocus(false);
                if (minimizes) App.SetPaused(true);
                App.DeliverEvents();
                if (minimizes) App.SetPaused(false);
                App.SetFocus(true);
                break;
            case 98 when mayLeave:
                Open(AnyPage());
                break;
        }
    }

    /// <summary>Returns a random position on the screen. Two in three are on a button, since buttons lead somewhere.</summary>
    private Vector2 AnyPlace()
    {
        if (chance.Next(3) > 0)
        {
            var seen = Scenes.FindAll<Button>().Where(x => x.IsActiveAndEnabled).ToArray();
            if (seen.Length > 0) return chance.GetItems(seen, 1)[0].Object.Rect!.OnScreen;
        }
        return new Vector2(chance.NextSingle() * 800f - 40f, chance.NextSingle() * 1360f - 40f);
    }

    private void Did(string what) => story.Add($"{Time.FrameCount}: {what}");
}
