using Nimbrel.ToastSystem;

namespace Game.Tests.Framework;

public class ToastTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public void Dispose() => host.Dispose();

    /// <summary>What stands on the screen, the oldest first.</summary>
    private static List<ToastView> Seen => Scenes.FindAll<ToastView>().FindAll(x => x.Get<UiGroup>()!.Alpha > 0.5f);

    private static string Words => string.Join(" ", Seen.Select(x => x.m_textMessage.Text));

    [Fact]
    public void Single_messages_take_turns_and_can_be_read()
    {
        Time.Scale = 0f;
        foreach (var (text, seconds) in new[] { ("a", 1f), ("b", 2f), ("c", 1f) })
        {
            var message = ToastSingle.CreateMessage(showBG: false);
            (message.message, message.duration) = (text, seconds);
            ToastSingle.Show(message);
        }
        var seen = "";
        for (var i = 0; i < 9; i++)
        {
            host.Run(0.5);
            seen += Words.Length == 0 ? "-" : Words;
        }
        Assert.Equal("a-bbb-c--", seen);
        Assert.Equal(default, ToastSingle.CreateMessage(showBG: false).backgroundColor);
    }

    [Fact]
    public void Messages_pile_up_above_the_newest_one_even_while_the_game_stands_still()
    {
        Time.Scale = 0f;
        ToastMultiple.Show("a text that is long enough for several lines, so that its plate is a good deal higher than the others");
        ToastMultiple.Show("b");
        host.Run(0.5);
        ToastMultiple.Show("c");
        host.Run(0.5);
        var pile = Seen.ConvertAll(x => x.Object.Rect!);
        Assert.Equal(3, pile.Count);
        Assert.True(pile[0].Height > pile[1].Height);
        for (var i = 0; i < 2; i++)
            Assert.Equal(20f, pile[i].WorldBounds.Min.Y * 100f - pile[i + 1].WorldBounds.Max.Y * 100f, 0.1f);

        host.Run(3);
        Assert.Empty(Seen);
        Assert.False(ToastMultiple.Instance.m_canvas.Object.Active);
        // Who taps on a locked button ten times reads why once.
        for (var i = 0; i < 10; i++)
        {
            ToastMultiple.Show("again");
            host.Run(0.1);
        }
        Assert.Equal("again", Words);
    }

    [Theory]
    [InlineData("plus {0}", "plus 5")]
    [InlineData("50 {% off", "50 {% off")]
    public void A_missing_text_shows_its_key_and_a_faulty_one_stays_as_it_is(string key, string expected)
    {
        ToastMultiple.Show_L_UI(key, 5);
        host.Run(0.5);
        Assert.Equal(expected, Words);
    }

    [Fact]
    public void A_flying_message_starts_where_its_target_is()
    {
        var target = new SceneObject("target") { UiRect.Center(80f, 40f, -220f, 420f) };
        host.Add(new SceneObject("camera") { new Camera() }).Transform.Position = new Vector2(3f, 5f);
        host.Add(new SceneObject("screen") { new Canvas { Space = CanvasSpace.Camera }, target });
        host.Frame();
        ToastFlyUp.Show("+1", target.Rect!);
        ToastFlyUp.Show("+2", target.Rect!);
        host.Run(0.2);
        Assert.Equal("+1 +2", Words);
        var rect = Seen[0].Object.Rect!;
        Assert.Equal(140f, rect.OnScreen.X, 0.5f);
        Assert.InRange(rect.OnScreen.Y, 1061f, 1070f);
        host.Run(1.5);
        Assert.InRange(rect.OnScreen.Y, 1090f, 1110f);
        host.Run(1);
        Assert.False(ToastFlyUp.Instance.m_canvas.Object.Active);
    }

    [Fact]
    public void There_is_one_service_for_the_whole_game()
    {
        var first = ToastMultiple.Instance;
        var second = Resources.Load<Template>("Nimbrel/ToastMultiple")!.CreateObject();
        Scenes.Load("next", new SceneTemplate(() => []));
        host.Frame();
        Assert.True(first.IsAlive() && first == ToastMultiple.Instance && !second.IsAlive());
    }
}
