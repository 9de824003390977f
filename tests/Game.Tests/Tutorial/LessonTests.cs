using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;

namespace Game.Tests.Tutorial;

/// <summary>Steps of the tutorial, how they follow one another, and the light on one button.</summary>
public sealed class LessonTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-lessons-").FullName;
    private Host host;

    public LessonTests() => host = Begin();

    public void Dispose()
    {
        host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private static TutorialHighlighter Light => TutorialHighlighter.Instance;

    private Host Begin()
    {
        var begun = new Host(dataFolder: folder).StartGame();
        LocalizationManager.SetLanguage("en");
        TutorialTable.InitTable(
        [
            new() { Category = "a", Id = "0", Index = 0 },
            new() { Category = "a", Id = "1", Index = 1, JumpToIfBreak = "0" },
            new() { Category = "a", Id = "2", Index = 2 },
            new() { Category = "a", Id = "3", Index = 3, JumpToIfBreak = "2" },
            new() { Category = "a", Id = "4", Index = 4, JumpToIfBreak = "nowhere" },
            new() { Category = "a", Id = "5", Index = 5 },
            new() { Category = "other", Id = "0", Index = 0 },
        ]);
        return begun;
    }

    private void Restart()
    {
        host.Dispose();
        host = Begin();
    }

    [Theory]
    [InlineData("", "", "0")]
    // Step 1 was next, and begins with step 0.
    [InlineData("0", "", "0")]
    [InlineData("1", "1", "2")]
    [InlineData("2", "1", "2")]
    [InlineData("3", "3", "4")]
    [InlineData("5", "5", null)]
    // Of an older game: whoever came so far has seen it all.
    [InlineData("once", "once", null)]
    public void Whoever_was_cut_off_begins_where_he_can_follow(string last, string after, string? next)
    {
        TutorialDI.ListLastCompletedNode["a"].StringValue = last;
        Restart();
        Assert.Equal((after, next), (TutorialDI.GetLastTutorialCompleted("a"), TutorialTable.GetNextTutorialId("a", after)));
        Assert.Equal(last == "3" ? ["Id2 not exist: nowhere", "Cannot jump to undeclared tutorial: a - nowhere"] : [], host.Errors);
    }

    [Fact]
    public void Only_steps_that_exist_are_stored()
    {
        foreach (var (category, id) in new[] { ("", "0"), ("b", "0"), ("a", ""), ("a", "9") }) TutorialDI.SetTutorialCompleted(category, id);
        Assert.Equal((4, false), (host.Errors.Count(), TutorialDI.HasAnyTutorialCompleted("a")));
        TutorialDI.SetAllCompleted();
        Assert.Equal("5", TutorialDI.GetLastTutorialCompleted("a"));
    }

    [Fact]
    public void One_step_follows_the_other_and_a_second_motor_goes_without_a_trace()
    {
        var motors = new[] { Motor("0"), Motor("1"), Motor("0") };
        host.Frame();
        Assert.Equal([true, false, false], motors.Select(x => x.HasBegun));
        Assert.False(motors[2].IsAlive());
        // The one that stays still counts as the motor of its step.
        Assert.False(Motor("0").IsAlive());
        motors[0].Finish();
        Assert.True(motors[1].HasBegun);
        Assert.Equal("0", TutorialDI.GetLastTutorialCompleted("a"));

        SpokenMotor Motor(string id)
        {
            var motor = new SpokenMotor { category = "a", tutorialId = id };
            host.Add(new SceneObject("motor " + id) { motor });
            host.Frame();
            return motor;
        }
    }

    [Fact]
    public void The_lit_button_works_once_follows_its_original_and_goes_with_it()
    {
        var (clicks, button, list) = (0, (Button)null!, (SceneObject)null!);
        var lit = Kit.Button($"Lit", () => clicks++, at: UiRect.Center(200f, 90f));
        button = lit.Require<Button>();
        list = Kit.List(UiRect.Center(400f, 500f), new Nimbrel.Engine.VerticalLayout { Spacing = 20f }, lit,
            Kit.Group("room", UiRect.Center(200f, 1200f)));
        var screen = host.Add(new SceneObject("screen") { new Canvas(), list });
        var motor = new TutorialMotor_HighlightButtonSimple { category = "a", tutorialId = "0", button = () => button, delay = 0.5f, hint = "upgrade" };
        host.Add(new SceneObject("lesson") { motor });
        host.Run(0.3);
        Assert.Equal((true, false), (Light.IsBlockUserAction, Light.IsBusy));
        host.Run(1);
        Assert.True(Light.IsBusy);

        list.Require<ScrollView>().VerticalPosition = 0.97f;
        host.Run(0.1);
        Assert.True(Vector2.Distance(button.Object.Rect!.OnScreen, Light.currentHighlightObjectClone!.OnScreen) < 1f);

        // Out of sight, the light goes, and comes again with the button.
        screen.Active = false;
        host.Run(0.5);
        Assert.Equal((false, false, null), (Light.IsBusy, Light.IsBlockUserAction, Ui.TopmostAt(Ui.ScreenCenter)));
        screen.Active = true;
        host.Run(1.5);
        Assert.True(Light.IsBusy);

        // A popup above it is no refusal.
        var popup = host.Add(new SceneObject("popup") { new Canvas { Order = CanvasOrder.Popup }, new SceneObject("shade") { UiRect.Fill(), new TouchArea() } });
        host.Run(0.5);
        Assert.False(Light.IsBusy);
        popup.Active = false;
        host.Run(1.5);
        Assert.True(Light.IsBusy);

        // Whoever turns it away has his peace, from other lessons, too, until he has been elsewhere. A popup is nowhere else.
        var another = Kit.Button($"Another", at: UiRect.At(Align.Bottom, 0f, 40f, 200f, 90f));
        screen.Add(another);
        host.Add(new SceneObject("another lesson")
        {
            new TutorialMotor_HighlightButtonSimple { category = "other", tutorialId = "0", button = () => another.Require<Button>() },
        });
        Light.Back();
        host.Run(3);
        Assert.False(Light.IsBusy);
        another.Active = false;
        popup.Active = true;
        host.Run(0.5);
        popup.Active = false;
        host.Run(1.5);
        Assert.False(Light.IsBusy);
        screen.Active = false;
        host.Run(0.5);
        screen.Active = true;
        host.Run(1.5);

        Tap(button.Object.Rect!.OnScreen);
        Assert.Equal((1, false, "0"), (clicks, Light.IsBusy, TutorialDI.GetLastTutorialCompleted("a")));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_tap_ends_a_step_when_it_is_due_and_only_where_it_is_done()
    {
        var isDue = false;
        var screen = host.Add(new SceneObject("screen") { new Canvas() });
        var (there, onTheWay) = (Add("a", -100f, isOnTheWay: false), Add("other", 100f, isOnTheWay: true));
        host.Run(0.5);
        TapBoth();
        Assert.Equal(("", ""), Done());

        isDue = true;
        host.Run(0.5);
        TapBoth();
        Assert.Equal(("0", ""), Done());

        Button Add(string category, float y, bool isOnTheWay)
        {
            var button = Kit.Button($"Button", at: UiRect.Center(200f, 90f, y: y)).Require<Button>();
            screen.Add(button.Object);
            host.Add(new SceneObject("lesson")
            {
                new TutorialMotor_HighlightButtonSimple
                {
                    category = category, tutorialId = "0", button = () => button, isDue = () => isDue, isOnTheWay = isOnTheWay,
                },
            });
            return button;
        }

        void TapBoth()
        {
            there.Click();
            onTheWay.Click();
            host.Run(0.5);
        }

        static (string, string) Done() => (TutorialDI.GetLastTutorialCompleted("a"), TutorialDI.GetLastTutorialCompleted("other"));
    }

    private void Tap(Vector2 place)
    {
        host.Tap(place);
        host.Run(0.1);
    }

    private sealed class SpokenMotor : TutorialMotor
    {
        public bool HasBegun { get; private set; }

        public void Finish()
        {
            SetCompleted();
            NotifyCompleted();
        }

        protected override void ExecuteStartMotor() => HasBegun = true;
    }
}
