using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;

namespace Game.Tests.Tutorial;

/// <summary>Tests tutorial steps, their order, and the highlight on a button.</summary>
public sealed class LessonTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-lessons-").FullName;
    private Host host;

    public LessonTests() => host = StartGame();

    public void Dispose()
    {
        host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private static TutorialHighlighter Highlighter => TutorialHighlighter.Instance;

    private Host StartGame()
    {
        var newHost = new Host(dataFolder: folder).StartGame();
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
        return newHost;
    }

    private void Restart()
    {
        host.Dispose();
        host = StartGame();
    }

    /// <param name="last">Last completed step when the game is closed.</param>
    /// <param name="after">Last completed step after the restart.</param>
    /// <param name="next">Step from which the tutorial resumes. Null if it is finished.</param>
    [Theory]
    [InlineData("", "", "0")]
    [InlineData("0", "", "0")] // closed during step 1, whose JumpToIfBreak is step 0
    [InlineData("1", "1", "2")]
    [InlineData("2", "1", "2")]
    [InlineData("3", "3", "4")]
    [InlineData("5", "5", null)]
    [InlineData("removed step", "removed step", null)] // not in the table, so the tutorial counts as finished
    public void An_interrupted_tutorial_resumes_from_the_step_defined_in_its_table(string last, string after, string? next)
    {
        TutorialDI.ListLastCompletedNode["a"].StringValue = last;
        Restart();
        Assert.Equal((after, next), (TutorialDI.GetLastTutorialCompleted("a"), TutorialTable.GetNextTutorialId("a", after)));
        Assert.Equal(last == "3" ? ["Id2 not exist: nowhere", "Cannot jump to undeclared tutorial: a - nowhere"] : [], host.Errors);
    }

    [Fact]
    public void Unknown_tutorial_steps_cannot_be_marked_as_completed()
    {
        foreach (var (category, id) in new[] { ("", "0"), ("b", "0"), ("a", ""), ("a", "9") }) TutorialDI.SetTutorialCompleted(category, id);
        Assert.Equal((4, false), (host.Errors.Count(), TutorialDI.HasAnyTutorialCompleted("a")));
        TutorialDI.SetAllCompleted();
        Assert.Equal("5", TutorialDI.GetLastTutorialCompleted("a"));
    }

    [Fact]
    public void Tutorial_steps_run_one_after_another()
    {
        var motors = new[] { Motor("0"), Motor("1"), Motor("0") };
        host.Frame();
        Assert.Equal([true, false, false], motors.Select(x => x.HasBegun));
        Assert.False(motors[2].IsAlive());
        // The first TutorialMotor still handles this step, so another one for the same step is destroyed.
        Assert.False(Motor("0").IsAlive());
        motors[0].Finish();
        Assert.True(motors[1].HasBegun);
        Assert.Equal("0", TutorialDI.GetLastTutorialCompleted("a"));

        ManualMotor Motor(string id)
        {
            var motor = new ManualMotor { category = "a", tutorialId = id };
            host.Add(new SceneObject("motor " + id) { motor });
            host.Frame();
            return motor;
        }
    }

    [Fact]
    public void The_highlight_on_a_button_moves_and_disappears_with_the_button()
    {
        var (clicks, button, list) = (0, (Button)null!, (SceneObject)null!);
        var lit = Kit.Button($"Lit", () => clicks++, at: UiRect.Center(200f, 90f));
        button = lit.Require<Button>();
        list = Kit.List(UiRect.Center(400f, 500f), new Nimbrel.Engine.VerticalLayout { Spacing = 20f }, lit,
            Kit.Group("room", UiRect.Center(200f, 1200f)));
        var screen = host.Add(new SceneObject("screen") { new Canvas(), list });
        var motor = new TutorialMotor_HighlightButtonSimple
        {
            category = "a", tutorialId = "0", button = () => button, delay = 0.5f, hint = "upgrade",
        };
        host.Add(new SceneObject("lesson") { motor });
        host.Run(0.3);
        Assert.Equal((true, false), (Highlighter.IsBlockUserAction, Highlighter.IsBusy));
        host.Run(1);
        Assert.True(Highlighter.IsBusy);

        list.Require<ScrollView>().VerticalPosition = 0.97f;
        host.Run(0.1);
        Assert.True(Vector2.Distance(button.Object.Rect!.ScreenPosition, Highlighter.currentHighlightObjectClone!.ScreenPosition) < 1f);

        // The highlight disappears while the button is hidden, and then returns.
        screen.Active = false;
        host.Run(0.5);
        Assert.Equal((false, false, null), (Highlighter.IsBusy, Highlighter.IsBlockUserAction, Ui.TopmostAt(Ui.ScreenCenter)));
        screen.Active = true;
        host.Run(1.5);
        Assert.True(Highlighter.IsBusy);

        // A popup in front of the button hides the highlight, but only until the popup closes.
        var popup = host.Add(new SceneObject("popup")
        {
            new Canvas { Order = CanvasOrder.Popup }, new SceneObject("shade") { UiRect.Fill(), new TouchArea() },
        });
        host.Run(0.5);
        Assert.False(Highlighter.IsBusy);
        popup.Active = false;
        host.Run(1.5);
        Assert.True(Highlighter.IsBusy);

        // After the player dismisses a hint, no other button gets one until they change screens.
        var another = Kit.Button($"Another", at: UiRect.At(Align.Bottom, 0f, 40f, 200f, 90f));
        screen.Add(another);
        host.Add(new SceneObject("another lesson")
        {
            new TutorialMotor_HighlightButtonSimple { category = "other", tutorialId = "0", button = () => another.Require<Button>() },
        });
        Highlighter.Back();
        host.Run(3);
        Assert.False(Highlighter.IsBusy);
        another.Active = false;
        // Opening and closing a popup does not count as changing screens.
        popup.Active = true;
        host.Run(0.5);
        popup.Active = false;
        host.Run(1.5);
        Assert.False(Highlighter.IsBusy);
        screen.Active = false;
        host.Run(0.5);
        screen.Active = true;
        host.Run(1.5);

        Tap(button.Object.Rect!.ScreenPosition);
        Assert.Equal((1, false, "0"), (clicks, Highlighter.IsBusy, TutorialDI.GetLastTutorialCompleted("a")));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Only_a_tap_on_the_highlighted_button_clicks_it()
    {
        var (clicks, otherClicks) = (0, 0);
        var target = Kit.Button($"Target", () => clicks++, at: UiRect.Center(200f, 90f));
        host.Add(new SceneObject("screen")
        {
            new Canvas(), target, Kit.Button($"Other", () => otherClicks++, at: UiRect.Center(200f, 90f, y: -100f)),
        });
        host.Frame();
        Highlighter.HighlightButton(target.Require<Button>(), endHighlightOnClick: true);
        host.Run(0.5);
        foreach (var y in new[] { 60f, -100f }) Tap(target.Rect!.ScreenPosition + new Vector2(0f, y));
        Assert.Equal((0, 0, true), (clicks, otherClicks, Highlighter.IsBusy));
        Tap(target.Rect!.ScreenPosition);
        Assert.Equal((1, 0, false), (clicks, otherClicks, Highlighter.IsBusy));
    }

    [Fact]
    public void A_tap_on_the_button_before_its_tutorial_step_is_due_does_not_complete_the_step()
    {
        var isDue = false;
        var button = Kit.Button($"Button", at: UiRect.Center(200f, 90f)).Require<Button>();
        host.Add(new SceneObject("screen") { new Canvas(), button.Object });
        host.Add(new SceneObject("lesson")
        {
            new TutorialMotor_HighlightButtonSimple { category = "a", tutorialId = "0", button = () => button, isDue = () => isDue },
        });
        foreach (var expected in new[] { "", "0" })
        {
            host.Run(0.5);
            button.Click();
            host.Run(0.5);
            Assert.Equal(expected, TutorialDI.GetLastTutorialCompleted("a"));
            isDue = true;
        }
    }

    private void Tap(Vector2 position)
    {
        host.Tap(position);
        host.Run(0.1);
    }

    private sealed class ManualMotor : TutorialMotor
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
