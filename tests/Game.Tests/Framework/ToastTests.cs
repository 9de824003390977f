using Nimbrel.ToastSystem;

namespace Game.Tests.Framework;

public class ToastTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public void Dispose() => host.Dispose();

    /// <summary>Visible toasts, oldest first.</summary>
    private static List<ToastView> VisibleToasts => Scenes.FindAll<ToastView>().FindAll(x => x.Get<UiGroup>()!.Alpha > 0.5f);

    private static string VisibleText => string.Join(" ", VisibleToasts.Select(x => x.m_textMessage.Text));

    [Fact]
    public void ToastSingle_shows_one_message_at_a_time_for_its_full_duration()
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
            seen += VisibleText.Length == 0 ? "-" : VisibleText;
        }
        Assert.Equal("a-bbb-c--", seen);
        Assert.Equal(default, ToastSingle.CreateMessage(showBG: false).backgroundColor);
    }

    [Fact]
    public void ToastMultiple_stacks_older_messages_above_the_newest_one()
    {
        Time.Scale = 0f;
        ToastMultiple.Show("a text that is long enough for several lines, so that its plate is a good deal higher than the others");
        ToastMultiple.Show("b");
        host.Run(0.5);
        ToastMultiple.Show("c");
        host.Run(0.5);
        var pile = VisibleToasts.ConvertAll(x => x.Object.Rect!);
        Assert.Equal(3, pile.Count);
        Assert.True(pile[0].Height > pile[1].Height);
        for (var i = 0; i < 2; i++)
            Assert.Equal(20f, pile[i].WorldBounds.Min.Y * 100f - pile[i + 1].WorldBounds.Max.Y * 100f, 0.1f);

        host.Run(3);
        Assert.Empty(VisibleToasts);
        Assert.False(ToastMultiple.Instance.m_canvas.Object.Active);
    }

    [Theory]
    [InlineData("plus {0}", "plus 5")]
    [InlineData("50 {% off", "50 {% off")]
    public void A_toast_with_a_missing_text_shows_its_key(string key, string expected)
    {
        ToastMultiple.Show_L_UI(key, 5);
        host.Run(0.5);
        Assert.Equal(expected, VisibleText);
    }

    [Fact]
    public void ToastFlyUp_messages_rise_from_their_target()
    {
        var target = new SceneObject("target") { UiRect.Center(80f, 40f, -220f, 420f) };
        host.Add(new SceneObject("camera") { new Camera() }).Transform.Position = new Vector2(3f, 5f);
        host.Add(new SceneObject("screen") { new Canvas { Space = CanvasSpace.Camera }, target });
        host.Frame();
        ToastFlyUp.Show("+1", target.Rect!);
        ToastFlyUp.Show("+2", target.Rect!);
        host.Run(0.2);
        Assert.Equal("+1 +2", VisibleText);
        var rect = VisibleToasts[0].Object.Rect!;
        Assert.Equal(140f, rect.ScreenPosition.X, 0.5f);
        Assert.InRange(rect.ScreenPosition.Y, 1061f, 1070f);
        host.Run(1.5);
        Assert.InRange(rect.ScreenPosition.Y, 1090f, 1110f);
        host.Run(1);
        Assert.False(ToastFlyUp.Instance.m_canvas.Object.Active);
    }

    [Fact]
    public void A_second_toast_service_is_destroyed()
    {
        var first = ToastMultiple.Instance;
        var second = Resources.Load<Template>("Nimbrel/ToastMultiple")!.CreateObject();
        Scenes.Load("next", new SceneTemplate(() => []));
        host.Frame();
        Assert.True(first.IsAlive() && first == ToastMultiple.Instance && !second.IsAlive());
    }
}
