using Nimbrel.SoundSystem.Template;

namespace Game.Tests.Framework;

public class TransitionTests : IDisposable
{
    [Scene("test/near")]
    public static readonly SceneTemplate Near = new(() => [new SceneObject("near")
    {
        new FadePlayBGMusicWhenSceneTransitionEnd { soundData = new("Music", "Menu"), fadeDuration = 1f },
        new FadeStopBGMusicWhenSceneLoadStart { fadeDuration = 1f },
    }]);

    [Scene("test/far")]
    public static readonly SceneTemplate Far = new(() => [new SceneObject("far")]);

    [Scene("test/broken")]
    public static readonly SceneTemplate Broken = new(() => throw new InvalidOperationException("a wheel is missing"));

    private readonly Host host = new Host().StartGame();
    private readonly List<string> events = [];
    private readonly double start;

    public TransitionTests()
    {
        Templates.AddFrom(typeof(TransitionTests).Assembly);
        SceneTransitioner.EventStatic.onLoadStart += scene => RecordEvent("start", scene);
        SceneTransitioner.EventStatic.onLoadDone += scene => RecordEvent("done", scene);
        SceneTransitioner.EventStatic.onTransitionEnd += scene => RecordEvent("end", scene);
        start = Time.ExactUnscaledNow;
    }

    public void Dispose() => host.Dispose();

    private static ViewAnim View => SceneTransitioner.Default.viewAnimAttached;

    /// <summary>Loads a scene behind a loading view that stays open for at least two seconds.</summary>
    private static void Load(SceneTransitioner transitioner, string scene, bool allowSceneActivation = true)
    {
        transitioner.LoadSceneAsync(scene, allowSceneActivation);
        transitioner.SetMinDuration(2f);
    }

    /// <summary>Records an event with its time in seconds, rounded down to half seconds.</summary>
    private void RecordEvent(string what, string scene) =>
        events.Add($"{what} {scene["test/".Length..]} {Math.Floor((Time.ExactUnscaledNow - start) * 2) / 2}");

    [Theory]
    [InlineData(1f)]
    [InlineData(0f)]
    public void The_loading_view_stays_open_for_its_minimum_duration(float timeScale)
    {
        Time.Scale = timeScale;
        var progress = new List<float>();
        SceneTransitioner.EventStatic.onProgressChanged += progress.Add;
        var once = 0;
        SceneTransitioner.EventStaticOnce.onTransitionEnd += _ => once++;

        var collections = GC.CollectionCount(1);
        Load(SceneTransitioner.Default, "test/near");
        SceneTransitioner.Default.SetHint("Fly!");
        host.Run(1);
        // The transition collects garbage twice, which moves the loaded objects to the oldest generation and avoids pauses in battle.
        Assert.InRange(GC.CollectionCount(1) - collections, 2, int.MaxValue);
        Assert.Equal(("test/near", true, "Fly!"), (Scenes.Current.Name, View.IsOpened, SceneTransitioner.Default.m_textHint.Text));
        Assert.Equal([0.9f, 1f], progress);
        host.Run(3);
        Load(SceneTransitioner.Default, "test/far");
        host.Run(4);
        Assert.Equal("start near 0, done near 2, end near 2.5, start far 4, done far 6, end far 6.5", string.Join(", ", events));
        Assert.Equal((1, "", false), (once, SceneTransitioner.Default.m_textHint.Text, View.Object.Active));
        Assert.Empty(host.Errors);
    }

    [Theory]
    [InlineData("test/nowhere", "there is no scene")]
    [InlineData("test/broken", "a wheel is missing")]
    public void A_scene_that_cannot_be_loaded_leaves_the_old_scene_running(string scene, string why)
    {
        var old = Scenes.Current;
        Load(SceneTransitioner.Default, scene);
        host.Run(1);
        Assert.Equal((old, true), (Scenes.Current, View.IsClosed));
        Assert.Empty(events);
        var error = Assert.Single(host.Errors);
        Assert.Contains(scene, error);
        Assert.Contains(why, error);
        Load(SceneTransitioner.Default, "test/near");
        host.Run(4);
        Assert.Equal("test/near", Scenes.Current.Name);
    }

    [Fact]
    public void A_scene_requested_during_a_load_is_loaded_afterwards()
    {
        var transitioner = SceneTransitioner.Default;
        Load(transitioner, "test/far");
        Load(transitioner, "test/near");
        host.Run(1);
        Load(transitioner, "test/near");
        Load(transitioner, "test/far");
        host.Run(5);
        Assert.Equal("start near 0, done near 2, start far 2, done far 4, end far 4.5", string.Join(", ", events));
        Assert.Equal(("test/far", true), (Scenes.Current.Name, View.IsClosed));
    }

    [Fact]
    public void A_preloaded_scene_stays_inactive_until_its_activation_is_allowed()
    {
        var transitioner = SceneTransitioner.Default;
        Load(transitioner, "test/near", allowSceneActivation: false);
        host.Run(5);
        Assert.Equal(("empty", false), (Scenes.Current.Name, transitioner.m_listDeactiveWhenWaitSceneActivation[0].Active));
        transitioner.SetAllowSceneActivation();
        host.Run(0.1);
        Assert.Equal(("test/near", true), (Scenes.Current.Name, View.IsOpened));
        host.Run(1);
        Assert.Equal("start near 0, done near 5, end near 5.5", string.Join(", ", events));
    }

    [Theory]
    [InlineData(0.1f, false)]
    [InlineData(0.5f, false)]
    [InlineData(0.5f, true)]
    public void A_scene_is_loaded_even_if_the_loading_view_is_destroyed_or_hidden(float after, bool destroys)
    {
        Load(SceneTransitioner.Default, "test/near");
        host.Run(after);
        if (destroys) View.Object.Destroy();
        else View.Object.Active = false;
        host.Run(4);
        Assert.Equal("test/near", Scenes.Current.Name);
        Assert.StartsWith("end near", events[^1]);
        Load(SceneTransitioner.Default, "test/far");
        host.Run(4);
        Assert.StartsWith("end far", events[^1]);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Background_music_starts_and_stops_with_its_scene()
    {
        host.Add(new SceneObject("sound") { new SoundManager() });
        Load(SceneTransitioner.Default, "test/near");
        host.Run(2.5);
        Assert.Empty(Sounds.Playing);
        host.Run(1.5);
        Assert.Equal(0.8f, Assert.Single(Sounds.Playing).Volume);
        Load(SceneTransitioner.Default, "test/far");
        host.Run(1.5);
        Assert.Empty(Sounds.Playing);
    }

    [Fact]
    public void A_loading_view_from_the_old_scene_stays_until_the_next_scene_is_shown()
    {
        var own = Resources.Load<Template>("Nimbrel/SceneTransitionerSample")!.CreateObject().Require<SceneTransitioner>();
        host.Frame();
        Load(own, "test/near");
        host.Run(1);
        Assert.Equal(("test/near", true), (Scenes.Current.Name, own.viewAnimAttached.IsOpened));
        host.Run(3);
        Assert.False(own.IsAlive());
        Assert.True(SceneTransitioner.Default.m_isDefault);
    }
}
