/*
 * Runs the engine through a Host and checks what components, scenes, routines, time, awaits and
 * input do from frame to frame. Named builds objects whose Probe writes each callback to the
 * shared list heard and then runs an action of the test. A test adds them with host.Add, advances
 * with host.Frame or host.Run, and compares heard, either whole through Heard or by count through
 * Times. Time, Scenes, Input and App are reached statically, so they act on the host in force, and
 * each test has its own host.
 */
using System.Collections;

namespace Engine.Tests;

/// <summary>What every part of the game relies on: the life of objects, the frame, routines, input, the application.</summary>
public sealed class KernelTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no host or list is carried
    /// over to the next one.
    /// </summary>
    private readonly Host host = new();
    private readonly List<string> heard = [];

    /// <summary>
    /// One test disposes the host itself, so Host.Dispose has to bear a second call.
    /// </summary>
    public void Dispose() => host.Dispose();

    /// <summary>Notes its callbacks, and does what the test asks for within them.</summary>
    private sealed class Probe(List<string> heard, string name = "") : Component
    {
        /// <summary>
        /// These actions run inside the callback of the same name, after it has been noted. Wake
        /// must be set before the object enters the host, since host.Add wakes it at once.
        /// </summary>
        public Action? Wake, Update, Disable, Destroyed;

        protected internal override void OnWake() => Say("wake", Wake);
        protected internal override void OnEnabled() => Say("enabled");
        protected internal override void OnStart() => Say("start");
        protected internal override void OnUpdate() => Say("update", Update);
        protected internal override void OnPhysicsStep() => Say("step");
        protected internal override void OnDisabled() => Say("disabled", Disable);
        protected internal override void OnDestroyed() => Say("destroyed", Destroyed);

        private void Say(string what, Action? then = null)
        {
            // The entry is written before the action runs, so a callback that throws is still on
            // record. TrimStart drops the leading space that an empty name would leave.
            heard.Add($"{name} {what}".TrimStart());
            then?.Invoke();
        }
    }

    /// <summary>
    /// Returns a branch that does not live yet: nothing wakes until it is added to the host or to a
    /// living object. The set action runs before the probe has an object, so it may only store
    /// callbacks; p.Object belongs inside those.
    /// </summary>
    private SceneObject Named(string name, Action<Probe>? set = null, bool active = true, params SceneObject[] children)
    {
        var probe = new Probe(heard, name);
        set?.Invoke(probe);
        var made = new SceneObject(name) { probe };
        made.Active = active;
        foreach (var child in children) made.Add(child);
        return made;
    }

    /// <summary>
    /// Empties the list as it returns a copy, so the next check sees only what happened since. Call
    /// it once per check.
    /// </summary>
    private List<string> Heard()
    {
        var all = heard.ToList();
        heard.Clear();
        return all;
    }

    /// <summary>
    /// Counts exact matches since the last call of Heard, for checks where the number matters but
    /// the order is left open.
    /// </summary>
    private int Times(string what) => heard.Count(h => h == what);

    [Fact]
    public void A_component_lives_through_its_callbacks_in_order()
    {
        var x = host.Add(Named("a", children: Named("b")));
        // Waking goes depth first, and an object is enabled before its child wakes.
        Assert.Equal(["a wake", "a enabled", "b wake", "b enabled"], Heard());
        // A frame of 0.02 s is long enough for one physics step; the frames of 0.001 s in other
        // tests keep "step" out of the lists.
        host.Frame(0.02);
        Assert.Equal(["a start", "b start", "a step", "b step", "a update", "b update"], Heard());
        // Destroy only marks the object. It lives through the updates of the next frame and ends
        // after them.
        x.Destroy();
        Assert.True(x.IsAlive());
        host.Frame(0.001);
        // Only the first four entries have a fixed order here; the order of the two destroyed
        // callbacks is left open.
        Assert.Equal(["a update", "b update", "a disabled", "b disabled"], heard.Take(4));
        Assert.Equal(1, Times("a destroyed"));
        Assert.Equal(1, Times("b destroyed"));
        Assert.False(x.IsAlive());
        Heard();
        host.Frame();
        Assert.Empty(heard);
    }

    [Fact]
    public void An_object_created_inactive_wakes_at_its_first_activation()
    {
        var x = host.Add(Named("a", active: false));
        host.Frame();
        Assert.Empty(heard);
        // Waking happens inside the setter, but the start waits for a frame. Switched off again
        // before one, the object has woken without having started.
        x.Active = true;
        x.Active = false;
        host.Frame();
        Assert.Equal(["a wake", "a enabled", "a disabled"], Heard());
        // The second activation must not repeat the wake, and it makes up for the start that was
        // missed.
        x.Active = true;
        host.Frame(0.001);
        Assert.Equal(["a enabled", "a start", "a update"], Heard());
    }

    [Fact]
    public void What_wakes_during_an_update_starts_before_its_own_first_update()
    {
        var made = false;
        host.Add(Named("a", p => p.Update = () =>
        {
            // The new object wakes at once, in the middle of the updates, but its start and first
            // update belong to the next frame. The flag keeps later updates from adding more.
            if (!made) host.Add(Named("b"));
            made = true;
        }));
        host.Frame(0.001);
        Assert.Equal(["a wake", "a enabled", "a start", "a update", "b wake", "b enabled"], Heard());
        host.Frame(0.001);
        Assert.Equal(["b start", "a update", "b update"], Heard());
    }

    [Fact]
    public void Callbacks_may_rearrange_the_branch_that_is_being_woken()
    {
        SceneObject? late = null;
        var last = Named("last");
        var first = Named("first");
        var root = Named("root", p => p.Wake = () =>
        {
            // Creates, moves and switches within the branch, before the engine reaches it.
            p.Object.Add(late = Named("late"));
            // This changes the order of the children while the engine is walking through them. A
            // walk by plain index could skip one child or visit another twice.
            last.SetAsFirstSibling();
            first.Active = false;
            // Activation can wake "first" ahead of the walk, which must then not wake it a second
            // time.
            first.Active = true;
        }, children: [first, Named("second", p => p.Wake = () => p.Object.SetParent(null)), Named("third"), last]);
        host.Add(root);
        host.Frame(0.001);
        foreach (var name in new[] { "root", "first", "second", "third", "last", "late" })
        {
            // Exactly one of each also holds for "second", which leaves the branch in its own wake
            // and lives on as a root.
            Assert.Equal(1, Times($"{name} wake"));
            Assert.Equal(1, Times($"{name} enabled"));
            Assert.Equal(1, Times($"{name} start"));
            Assert.Equal(1, Times($"{name} update"));
        }
    }

    [Fact]
    public void Switching_itself_off_and_on_in_its_wake_still_enables_once_and_afterwards()
    {
        host.Add(Named("a", p => p.Wake = () =>
        {
            // Both switches are flipped while the wake is still running. The enabled callback must
            // wait until the wake returns and then come once, not once per switch.
            p.Enabled = false;
            p.Enabled = true;
            p.Object.Active = false;
            p.Object.Active = true;
            heard.Add("end of wake");
        }));
        Assert.Equal(["a wake", "end of wake", "a enabled"], heard);
    }

    [Fact]
    public void Nothing_below_an_object_destroyed_in_its_own_wake_ever_starts()
    {
        // Destroy is deferred, so the object is still there after its wake, with a child below it;
        // even so, the next frame may start or update neither.
        host.Add(Named("a", p => p.Wake = () => p.Object.Destroy(), children: Named("b")));
        host.Frame();
        Assert.Equal(0, Times("a start") + Times("b start") + Times("a update") + Times("b update"));
        Assert.Equal(2, Times("a destroyed") + Times("b destroyed"));
    }

    /// <summary>
    /// Each row tries to bring an object back to life, or to leave something alive behind it, from
    /// within its own last callbacks. The name is for the test report and for the one row that the
    /// test treats differently.
    /// </summary>
    public static TheoryData<string, Action<SceneObject>> LastWishes => new()
    {
        { "destroys itself again", x => x.DestroyNow() },
        { "switches itself on again", x => { x.Active = false; x.Active = true; } },
        { "moves away", x => x.SetParent(null) },
        { "gets a child", x => x.Add(new SceneObject("late") { new Ticker() }) },
        { "gets a component", x => x.Add(new Ticker()) },
        { "starts a routine", x => x.Need<Ticker>().StartRoutine(Forever()) },
    };

    private sealed class Ticker : Component
    {
        /// <summary>
        /// Shared by all tickers and by Forever, so the test also notices survivors it holds no
        /// reference to, such as the ticker on the "late" child. It must be set to zero before a
        /// measurement.
        /// </summary>
        public static int Ticks;
        protected internal override void OnUpdate() => Ticks++;
    }

    private static IEnumerator Forever()
    {
        while (true)
        {
            // Counting before the yield means that even the first step, taken inside StartRoutine,
            // is noticed.
            Ticker.Ticks++;
            yield return null;
        }
    }

    /// <summary>
    /// Runs each wish in four ways: the whole branch or only the child is destroyed, and the wish
    /// is made in the disabled or in the destroyed callback. Discovery is told not to enumerate the
    /// rows, since an Action cannot be serialized as test data.
    /// </summary>
    [Theory, MemberData(nameof(LastWishes), DisableDiscoveryEnumeration = true)]
    public void An_object_that_is_being_destroyed_stays_dead_whatever_its_callbacks_do(string wish, Action<SceneObject> act)
    {
        foreach (var whole in new[] { true, false })
        foreach (var inDisabled in new[] { true, false })
        {
            // The callbacks capture this variable before Named returns, so it has to be declared
            // first. They run only later, when it is set.
            SceneObject? child = null;
            child = Named("child", p =>
            {
                if (inDisabled) p.Disable = () => act(child!);
                else p.Destroyed = () => act(child!);
            });
            // The routine wish looks up this ticker with Need, and its updates would betray a
            // child that lives on.
            child.Add(new Ticker());
            var parent = host.Add(Named("parent", children: [child, Named("brother")]));
            host.Frame();
            Heard();
            (whole ? parent : child).Destroy();
            host.Frame();
            // Leaving the branch as it is switched off is the one way to outlive it.
            if (wish == "moves away" && whole && inDisabled)
            {
                // The disabled callback comes before the destruction of the branch, so a child
                // that has left by then is no longer part of it. The test then ends it by hand.
                Assert.True(child.IsAlive());
                child.DestroyNow();
            }
            else
            {
                Assert.False(child.IsAlive());
            }
            // Exactly one, even where the wish or the test calls DestroyNow again.
            Assert.Equal(1, Times("child destroyed"));
            Assert.Equal(whole ? 1 : 0, Times("brother destroyed"));
            // Ticks up to here are legitimate or belong to the last callbacks; from now on nothing
            // may count.
            Ticker.Ticks = 0;
            // If the whole branch was destroyed, this is a second destruction, which must do
            // nothing. Otherwise it clears away the parent and the brother before the next round.
            parent.DestroyNow();
            host.Frame();
            Assert.Equal(0, Ticker.Ticks);
            // Also shows that no wish has left a root behind, which would disturb the next round.
            Assert.Empty(Scenes.Current.Roots);
        }
    }

    [Fact]
    public void A_single_component_can_be_destroyed()
    {
        var x = host.Add(Named("a"));
        var probe = x.Need<Probe>();
        probe.Destroyed = () =>
        {
            // Switching the dying component off and on and then destroying its object reaches the
            // same component by two more paths, yet it may be destroyed only once.
            probe.Enabled = false;
            probe.Enabled = true;
            x.DestroyNow();
        };
        host.Frame();
        probe.Destroy();
        host.Frame();
        Assert.Equal(1, Times("a destroyed"));
        Heard();
        host.Frame();
        Assert.Empty(heard);
    }

    [Fact]
    public void An_exception_ends_only_its_callback_and_names_the_object()
    {
        host.Add(Named("bad", p => p.Update = () =>
        {
            // The change made before the throw stands: the component is off, although its callback
            // did not finish.
            p.Enabled = false;
            throw new InvalidOperationException("no fuel");
        }));
        host.Add(Named("good"));
        host.Frame();
        // "good" was added later, so its update shows that the loop goes on after the exception.
        Assert.Equal(1, Times("good update"));
        var entry = Assert.Single(host.Logs, e => e.Level == LogLevel.Exception);
        Assert.Contains("bad", entry.ToString());
        Assert.Contains("no fuel", entry.ToString());
    }

    [Fact]
    public void Moving_below_an_object_that_is_only_built_ends_the_work_until_that_one_lives()
    {
        var x = host.Add(Named("a"));
        host.Frame(0.001);
        var shelf = new SceneObject("shelf");
        Heard();
        // The shelf is in no scene, so the object is disabled but not destroyed.
        x.SetParent(shelf);
        host.Frame(0.001);
        Assert.Equal(["a disabled"], Heard());
        host.Add(shelf);
        host.Frame(0.001);
        // Coming back brings neither a second wake nor a second start.
        Assert.Equal(["a enabled", "a update"], Heard());
    }

    /// <summary>
    /// The object must face 70 degrees in the world below a parent turned by 30. The local angle
    /// for that is 40, but -40 if the parent is mirrored, because mirroring reverses the sense of
    /// rotation; plainly subtracting the angles would pass only the first case.
    /// </summary>
    [Theory]
    [InlineData(1f)]
    [InlineData(-1f)]
    public void A_place_in_the_world_is_kept_below_a_turned_and_mirrored_parent(float mirror)
    {
        var parent = host.Add(new SceneObject("parent"));
        parent.Transform.Place(new(3, 1), 30f);
        parent.Transform.LocalScale = new(2f * mirror, 2f);
        var seen = Vector2.Zero;
        // Records the position during the wake, which shows that the template places the object
        // before waking it.
        var template = new Template<Probe>(() => Named("shot", p => p.Wake = () => seen = p.Transform.Position));
        var made = template.Create(new(5, 5), 70f, parent).Object;
        var moved = host.Add(new SceneObject("moved"));
        moved.Transform.Place(new(5, 5), 70f);
        moved.SetParent(parent);
        Assert.Equal(5f, seen.X, 0.0001f);
        // One object is created below the parent and the other is moved there afterwards; both
        // ways must give the same place.
        foreach (var x in new[] { made, moved })
        {
            Assert.Equal(0f, Vector2.Distance(new(5, 5), x.Transform.Position), 0.0001f);
            Assert.Equal(70f, x.Transform.Rotation, 0.001f);
        }
        // The matrix agrees with the angle.
        var up = Vector2.Normalize(made.Transform.TransformVector(Vector2.UnitY));
        // The vector passes through the scale of 2 and is normalized, so only its direction is
        // compared.
        Assert.Equal(0f, Vector2.Distance(up, made.Transform.Up), 0.0001f);
    }

    [Fact]
    public void A_later_destruction_counts_game_time()
    {
        var x = host.Add(Named("x"));
        x.Destroy(0.5f);
        Time.Scale = 0.5f;
        // At half speed, a frame of 1/60 s adds 1/120 s of game time. The 0.5 s are therefore used
        // up by the 60th frame and not by the 59th.
        for (var i = 0; i < 59; i++) host.Frame();
        Assert.True(x.IsAlive());
        host.Frame();
        Assert.False(x.IsAlive());
    }

    [Fact]
    public void A_scene_change_ends_the_old_scene_before_the_new_one_wakes()
    {
        var old = host.Add(Named("old"));
        var kept = host.Add(Named("kept", p => p.Wake = () => p.Object.KeepAcrossScenes(), children: Named("child")));
        Assert.Equal(["old wake", "old enabled", "kept wake", "kept enabled", "child wake", "child enabled"], heard);
        Scenes.Loaded += scene => heard.Add($"loaded {scene.Name}");
        host.Frame(0.001);
        Heard();
        Scenes.Load("next", new SceneTemplate(() => [Named("new", p => p.Wake = () => heard.Add($"old alive: {old.IsAlive()}"))]));
        Assert.True(old.IsAlive());
        // The new scene wakes only when the old one is gone, and the kept branch is updated before
        // the new objects.
        host.Frame(0.001);
        Assert.Equal(
            ["old disabled", "old destroyed", "new wake", "old alive: False", "new enabled", "loaded next", "new start", "kept update", "child update", "new update"], heard);
    }

    [Fact]
    public void What_comes_back_whenever_it_ends_still_ends_with_its_scene()
    {
        void Return() => host.Add(Named("phoenix", p => p.Destroyed = Return));
        Return();
        // The destroyed callback adds a successor to the running scene, so there is one root
        // again.
        Scenes.Current.Roots[0].DestroyNow();
        Assert.Single(Scenes.Current.Roots);
        Scenes.Load("next", new SceneTemplate(() => []));
        host.Frame();
        Assert.Empty(Scenes.Current.Roots);
        // The object added during the teardown vanishes without a destroyed entry; a third one
        // would mean that the cycle goes on.
        Assert.Equal(2, Times("phoenix destroyed"));
    }

    [Fact]
    public void A_scene_that_cannot_be_built_leaves_the_old_one_running()
    {
        var old = host.Add(Named("old"));
        // The template is built inside Load, so the caller gets the exception, with the scene and
        // the cause in its message.
        var failure = Assert.Throws<SceneLoadException>(() => Scenes.Load("next", new SceneTemplate(() => throw new FileNotFoundException("ship.json"))));
        Assert.Contains("next", failure.Message);
        Assert.Contains("ship.json", failure.Message);
        Assert.Contains("no such place", Assert.Throws<SceneLoadException>(() => Scenes.Load("no such place")).Message);
        host.Frame();
        Assert.True(old.IsAlive());
    }

    [Fact]
    public void A_scene_that_loads_the_next_one_as_it_wakes_still_gets_a_frame()
    {
        var next = new SceneTemplate(() => [Named("second")]);
        // The inner Load happens while "first" is being activated. It must not take effect in that
        // frame, or "first" would never be updated.
        Scenes.Load("first", new SceneTemplate(() => [Named("first", p => p.Wake = () => Scenes.Load("second", next))]));
        host.Frame(0.001);
        Assert.Equal(1, Times("first update"));
        host.Frame(0.001);
        Assert.Equal(1, Times("second update"));
    }

    [Fact]
    public void A_held_back_scene_waits_at_nine_tenths()
    {
        var load = Scenes.Load("next", new SceneTemplate(() => [Named("new")]));
        load.AllowActivation = false;
        host.Run(0.1);
        Assert.Equal(0.9f, load.Progress);
        // Held back, the scene has not woken any object yet.
        Assert.Empty(heard);
        load.AllowActivation = true;
        host.Frame();
        Assert.Equal(1f, load.Progress);
        Assert.Equal("next", Scenes.Current.Name);
    }

    [Fact]
    public void Load_hooks_run_once_between_the_first_wakes_and_the_first_starts()
    {
        App.LoadHooks.Add(() => heard.Add("hook"));
        var scene = new SceneTemplate(() => [Named("a")]);
        Scenes.Load("one", scene);
        host.Frame(0.001);
        Scenes.Load("two", scene);
        host.Frame(0.001);
        // Only the start of the list is compared, since the second load adds the same callbacks
        // again without the hook.
        Assert.Equal(["a wake", "a enabled", "hook", "a start", "a update"], heard.Take(5));
        Assert.Equal(1, Times("hook"));
    }

    /// <summary>
    /// The count is seconds times frame rate, with a minimum of one frame: 2 s at 60 frames per
    /// second are 120, and 0 s is 1.
    /// </summary>
    [Theory]
    [InlineData(60f, 0f, 1)]
    [InlineData(60f, 0.1f, 6)]
    [InlineData(50f, 0.3f, 15)]
    [InlineData(60f, 2f, 120)]
    public void A_wait_takes_the_frames_that_fit_into_it(float framesPerSecond, float seconds, int frames)
    {
        host.FramesPerSecond = framesPerSecond;
        var owner = new Ticker();
        host.Add(new SceneObject("a") { owner });
        // After ten hours a clock of 32 bits would have steps of 4 ms.
        foreach (var uptime in new[] { 0.25, 36000.0 })
        foreach (var wait in new object[] { new WaitSeconds(seconds), new WaitRealSeconds(seconds) })
        {
            // These frames come before the routine starts, so their length, up to 12000 s each,
            // must not be credited to the first wait.
            for (var i = 0; i < 3; i++) host.Frame(uptime / 3);
            var run = owner.StartRoutine(Twice(wait));
            // For 120 frames per wait, the routine must still run after 239 frames and be done
            // after 240.
            for (var i = 0; i < 2 * frames - 1; i++) host.Frame();
            Assert.False(run.IsDone);
            host.Frame();
            Assert.True(run.IsDone);
        }

        static IEnumerator Twice(object wait)
        {
            yield return wait;
            yield return wait;
        }
    }

    [Fact]
    public void A_routine_may_end_itself_and_its_object_and_still_runs_to_its_next_wait()
    {
        // The three endings are stopping the routine, switching off its object and destroying that
        // object.
        foreach (var end in new Action<Component, Routine?>[] { (_, r) => r!.Stop(), (c, _) => c.Object.Active = false, (c, _) => c.Object.DestroyNow() })
        {
            var owner = new Ticker();
            host.Add(new SceneObject("a") { owner });
            Routine? run = null;
            run = owner.StartRoutine(Body());
            host.Frame();
            host.Frame();
            Assert.Equal(["rest of the step", "cleaned up"], Heard());
            Assert.True(run.IsDone);
            run.Stop();

            IEnumerator Body()
            {
                try
                {
                    // Lets StartRoutine return and set run before end makes use of it.
                    yield return null;
                    end(owner, run);
                    heard.Add("rest of the step");
                    yield return null;
                    heard.Add("never");
                }
                finally
                {
                    heard.Add("cleaned up");
                }
            }
        }
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Routines_wait_for_each_other_for_tasks_and_for_the_end_of_the_frame()
    {
        var owner = new Ticker();
        host.Add(new SceneObject("a") { owner });
        var work = new TaskCompletionSource();
        var run = owner.StartRoutine(Outer());
        host.Frame();
        // Outer runs into Inner inside StartRoutine, and the end of frame 1 finishes Inner.
        Assert.Equal(["inner 1", "drawn 1", "inner 2"], Heard());
        host.Run(0.1);
        Assert.Empty(heard);
        work.SetResult();
        host.Frame();
        Assert.True(run.IsDone);
        Assert.Equal(["worked"], heard);

        IEnumerator Outer()
        {
            yield return Inner();
            yield return owner.StartRoutine(Work());
            heard.Add("worked");
        }

        IEnumerator Inner()
        {
            heard.Add("inner 1");
            yield return WaitEndOfFrame.Instance;
            heard.Add($"drawn {Time.FrameCount}");
            heard.Add("inner 2");
        }

        IEnumerator Work()
        {
            yield return work.Task;
        }
    }

    [Fact]
    public void A_failing_or_homeless_routine_is_logged_with_its_owner()
    {
        var owner = new Ticker();
        var x = host.Add(new SceneObject("engine room") { owner });
        Assert.True(owner.StartRoutine(Failing()).IsDone);
        // The task has already failed when it is yielded. The error must end the routine rather
        // than count as a completed wait.
        var waiting = owner.StartRoutine(WaitingFor(Task.FromException(new InvalidOperationException("no air"))));
        host.Frame();
        Assert.True(waiting.IsDone);
        Assert.Empty(heard);
        x.Active = false;
        // An inactive owner cannot run a routine: the start is logged as an error and gives back a
        // finished one.
        Assert.True(owner.StartRoutine(Forever()).IsDone);
        Assert.Equal(3, host.Logs.Count(e => e.Level >= LogLevel.Error && e.ToString().Contains("engine room")));

        IEnumerator WaitingFor(Task work)
        {
            yield return work;
            heard.Add("as if nothing had happened");
        }

        static IEnumerator Failing()
        {
            yield return Broken();
        }

        static IEnumerator Broken() => throw new InvalidOperationException("leak");
    }

    [Fact]
    public void The_time_scale_bends_game_time_only()
    {
        Time.Scale = 0f;
        host.Add(Named("a"));
        host.Run(1);
        Assert.Equal(0f, Time.Now);
        Assert.Equal(0, Times("a step"));
        // Updates go on at 60 a second while game time stands still; only the physics steps stop.
        Assert.Equal(60, Times("a update"));
        Assert.Equal(1f, Time.UnscaledNow, 0.001f);
        Time.Scale = 1f;
        Heard();
        host.Frame(5);
        // A frame of 5 s counts as just a third of a second of game time. Sixteen steps of 0.02 s
        // make 0.32 s and fit into that; a seventeenth would need 0.34 s.
        Assert.Equal(1f / 3f, Time.Delta, 0.0001f);
        Assert.Equal(16, Times("a step"));
    }

    [Fact]
    public void An_await_begun_on_the_main_thread_resumes_there_and_never_in_another_host()
    {
        var home = Environment.CurrentManagedThreadId;
        // Zero stands for "not resumed", as managed thread ids are positive.
        var resumed = 0;
        _ = Work(Task.Delay(5, TestContext.Current.CancellationToken));
        Assert.True(host.RunUntilDone(() => resumed != 0));
        Assert.Equal(home, resumed);

        var left = new TaskCompletionSource();
        resumed = 0;
        _ = Work(left.Task);
        // The second await is still pending here. Its continuation belongs to this host, so the
        // next one must not run it, even though the task completes on its watch.
        host.Dispose();
        using var next = new Host();
        left.SetResult();
        next.Run(0.1);
        Assert.Equal(0, resumed);

        async Task Work(Task task)
        {
            await task;
            resumed = Environment.CurrentManagedThreadId;
        }
    }

    [Fact]
    public void Every_press_and_release_is_seen_for_a_frame()
    {
        for (var i = 0; i < 2; i++)
        {
            // Both taps arrive before the first frame, so they have to be queued and shown one
            // after the other.
            Input.FeedTouch(0, TouchPhase.Began, new(10, 10));
            Input.FeedTouch(0, TouchPhase.Moved, new(20, 10));
            Input.FeedTouch(0, TouchPhase.Ended, new(30, 10));
            // A move that comes late does not bring the finger back.
            Input.FeedTouch(0, TouchPhase.Moved, new(40, 10));
        }
        host.Add(Named("a", p => p.Update = () => heard.Add(string.Join(" ", Input.Touches.Select(t => $"{t.Phase} {t.Position.X}")))));
        for (var i = 0; i < 5; i++) host.Frame(0.001);
        // A move merges into the press, giving "Began 20", but a release gets a frame of its own.
        // Two taps thus take four frames, and the fifth has no touch. The filter removes the
        // entries of the probe itself, which begin with its name.
        Assert.Equal(["Began 20", "Ended 30", "Began 20", "Ended 30", ""], heard.Where(h => !h.StartsWith('a')));
    }

    [Fact]
    public void Focus_pause_and_quit_reach_active_components_once_a_change()
    {
        host.Add(new SceneObject("a") { new Ears(heard) });
        // Switched off after it was added, so it must hear nothing.
        host.Add(new SceneObject("off") { new Ears(heard) }).Active = false;
        // Leaves no entry, as the application already has the focus; the repeated loss below is
        // reported once.
        App.SetFocus(true);
        App.SetFocus(false);
        App.SetFocus(false);
        App.SetPaused(true);
        host.Frame();
        App.SendQuit();
        Assert.Equal(["focus False", "pause True", "quit"], heard);
    }

    /// <summary>
    /// The entries carry no object name, so a second listener would show up as a duplicate.
    /// </summary>
    private sealed class Ears(List<string> heard) : Component
    {
        protected internal override void OnApplicationFocus(bool focused) => heard.Add($"focus {focused}");
        protected internal override void OnApplicationPause(bool paused) => heard.Add($"pause {paused}");
        protected internal override void OnApplicationQuit() => heard.Add("quit");
    }
}
