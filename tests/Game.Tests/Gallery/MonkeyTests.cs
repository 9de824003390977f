using Vantoria.Gallery;

namespace Game.Tests.Gallery;

/// <summary>Feeds random input to the gallery. VANTORIA_MONKEY sets the number of random seeds.</summary>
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
                monkey.Open(monkey.RandomPage());
                monkey.Play(frames: 250, mayLeave: true);
            }
            foreach (var fault in monkey.Faults) faults.TryAdd(fault, $"Seed {seed}: {fault}\n{monkey.LastActions}\n");
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults.Values));
    }

    [Fact]
    public void Closed_gallery_pages_leak_no_objects()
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

/// <summary>Generates random input. The same seed gives the same actions.</summary>
internal sealed class Monkey
{
    private static readonly string[] Keys = ["Escape", "Escape", "Enter", "Backspace", "Delete", "Left", "Right", "Up", "Down", "Home", "End",
        "Space", "A", Input.SecondaryButton];
    private static readonly string[] Texts = ["a", "7", "đ", "Ấ", "e\u0301", "🚀", "\t", "<b>", "<color=#", "</size>", "<sprite=no/such>", "%", "{0}",
        new string('W', 60)];

    /// <summary>Pages that are not tested, because they log errors on other threads or lock the legacy save.</summary>
    private static readonly string[] ExcludedPages = ["Gallery/reactive core", "Gallery/older store", "Gallery/old save"];

    private static readonly SceneTemplate EmptyScene = new(() => []);

    private readonly Host host;
    private readonly Random random;
    private readonly List<string> actions = [];

    public Monkey(Host host, int seed)
    {
        this.host = host;
        random = new Random(seed);
        Pages = [GalleryList.SceneName, .. GalleryPage.SceneNames.Except(ExcludedPages)];
    }

    public string[] Pages { get; }

    public List<string> Faults { get; } = [];

    /// <summary>The last 40 actions, for the failure message.</summary>
    public string LastActions => string.Join("\n", actions.TakeLast(40));

    public string RandomPage() => random.GetItems(Pages, 1)[0];

    public void Open(string page)
    {
        Record($"opens {page}");
        Scenes.Load(page);
        Frame(1.0 / 60);
    }

    /// <summary>Releases all touches and keys, opens an empty scene, and waits until everything in progress has ended.</summary>
    public void Leave()
    {
        for (var finger = 0; finger < 10; finger++) Input.FeedTouch(finger, TouchPhase.Canceled, default);
        foreach (var key in Keys) Input.FeedKey(key, down: false);
        Scenes.Load("nowhere", EmptyScene);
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
            for (var acts = random.Next(3); acts > 0; acts--) Act(mayLeave);
            Frame(random.Next(40) switch { 0 => random.NextDouble() * 2, < 5 => 0.001, < 10 => 0.05, _ => 1.0 / 60 });
        }
    }

    private void Frame(double seconds)
    {
        host.Frame(seconds);
        if (ExcludedPages.Contains(Scenes.Current.Name))
        {
            Scenes.Load(GalleryList.SceneName);
            host.ClearLogs();
        }
        Faults.AddRange(host.Logs.Where(x => x.Level >= LogLevel.Error && !IsExpected(x)).Select(x => x.ToString()));
        host.ClearLogs();
    }

    /// <summary>True for errors that random input may cause.</summary>
    private static bool IsExpected(LogEntry entry) => entry.Context is GalleryPage || entry.Text.Contains("No ad for house/")
        || entry.Error is SceneLoadException { SceneName: "Gallery/no such page" };

    private void Act(bool mayLeave)
    {
        var finger = random.Next(4) == 0 ? random.Next(10) : 0;
        switch (random.Next(100))
        {
            case < 40:
                var position = RandomPosition();
                Record($"taps {position}");
                Input.FeedTouch(finger, TouchPhase.Began, position);
                if (random.Next(3) > 0) Input.FeedTouch(finger, TouchPhase.Ended, position);
                break;
            case < 65:
                Input.FeedTouch(finger, TouchPhase.Moved, RandomPosition());
                break;
            case < 75:
                Input.FeedTouch(finger, random.Next(5) == 0 ? TouchPhase.Canceled : TouchPhase.Ended, RandomPosition());
                break;
            case < 80:
                Input.FeedPointer(RandomPosition());
                Input.FeedWheel(random.Next(-9, 10));
                break;
            case < 88:
                var key = random.GetItems(Keys, 1)[0];
                if (!mayLeave && key == Input.BackKey) break;
                Record($"presses {key}");
                Input.FeedKey(key, down: true);
                if (random.Next(4) > 0) Input.FeedKey(key, down: false);
                break;
            case < 94:
                Input.FeedText(random.GetItems(Texts, 1)[0]);
                break;
            case < 96:
                Time.Scale = random.Next(4) switch { 0 => 0f, 1 => 0.3f, 2 => 4f, _ => 1f };
                Record($"sets the time scale to {Time.Scale}");
                break;
            case < 98:
                Record("switches to another window and back");
                var minimizes = random.Next(2) == 0;
                App.SetFocus(false);
                if (minimizes) App.SetPaused(true);
                App.DeliverEvents();
                if (minimizes) App.SetPaused(false);
                App.SetFocus(true);
                break;
            case 98 when mayLeave:
                Open(RandomPage());
                break;
        }
    }

    /// <summary>Returns a random position on the screen, usually on a button.</summary>
    private Vector2 RandomPosition()
    {
        if (random.Next(3) > 0)
        {
            var buttons = Scenes.FindAll<Button>().Where(x => x.IsActiveAndEnabled).ToArray();
            if (buttons.Length > 0) return random.GetItems(buttons, 1)[0].Object.Rect!.ScreenPosition;
        }
        return new Vector2(random.NextSingle() * 800f - 40f, random.NextSingle() * 1360f - 40f);
    }

    private void Record(string action) => actions.Add($"{Time.FrameCount}: {action}");
}
