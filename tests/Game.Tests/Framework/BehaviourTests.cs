using Utility;

namespace Game.Tests.Framework;

public class BehaviourTests
{
    private sealed class Sheet : SpriteSheetRunner
    {
        public readonly List<string> shown = [];

        protected override void SetSprite(Sprite sprite) => shown.Add(sprite.Name);
    }

    private static Sprite[] Sprites(int count) =>
        [.. Enumerable.Range(0, count).Select(i => new Sprite { Name = $"{i}", Texture = Texture.White, PixelSize = Vector2.One })];

    [Fact]
    public void A_sprite_sheet_animation_stops_on_its_last_sprite_after_its_last_loop()
    {
        using var host = new Host();
        Time.Scale = 0f;
        var sheet = new Sheet { listSprite = Sprites(3), loopCount = 2, Speed = 2f };
        host.Add(new SceneObject("sheet") { sheet });
        host.Run(6 / 60.0);
        // The first sprite is shown when the component is enabled, and again when the animation starts.
        Assert.Equal(["0", "0", "1", "2", "0", "1", "2"], sheet.shown);
        Assert.True(sheet.IsRunning);
        host.Frame();
        Assert.False(sheet.IsRunning);
        host.Run(0.5);
        Assert.Equal("2", sheet.shown[^1]);
        Assert.False(sheet.IsRunning);
    }

    [Fact]
    public void A_swinging_object_stays_between_its_maximum_angles()
    {
        using var host = new Host();
        var swing = host.Add(new SceneObject("swing") { new AutoRotateSwing2D() }).Transform;
        var angles = new List<float>();
        for (var i = 0; i < 120; i++)
        {
            host.Frame();
            angles.Add(swing.Rotation);
        }
        // The object exceeds its maximum angle by up to one frame's rotation before it turns back.
        Assert.InRange(angles.Max(), 15f, 21.1f);
        Assert.InRange(angles.Min(), -21.1f, -15f);
    }

    [Fact]
    public void KeepLossyScale_restores_the_size_after_the_parent_was_scaled_to_zero()
    {
        using var host = new Host();
        var child = new SceneObject("child") { new KeepLossyScale() };
        var parent = host.Add(new SceneObject("parent"));
        parent.Add(child);
        host.Frame();
        foreach (var scale in new[] { 2f, 0f, 0.5f })
        {
            parent.Transform.LocalScale = new Vector2(scale);
            host.Frame();
            Assert.Equal(new Vector2(scale == 0f ? 0f : 1f), child.Transform.WorldScale);
        }
    }

    [Theory]
    [InlineData(59, 60)]
    [InlineData(62, 60)] // a difference of up to 3 Hz is tolerated
    [InlineData(64, 75)]
    [InlineData(100, 120)]
    [InlineData(143, 140)]
    [InlineData(243, 240)]
    [InlineData(300, 300)]
    [InlineData(0, 0)]
    public void The_target_frame_rate_is_the_refresh_rate_rounded_to_a_standard_rate(int display, int expected)
    {
        using var host = new Host();
        App.RefreshRate = display;
        FrameRateOptimizer.Optimize();
        Assert.Equal(expected, App.TargetFrameRate);
        Assert.Equal(display == 0 ? 1 : 0, host.Errors.Count());
        // Vsync sets the pace, so the limit must be above the refresh rate to not interfere.
        Assert.True(App.FrameLimit > display);
        App.TargetFrameRate = 30;
        Assert.Equal(30.0, App.FrameLimit);
    }

    [Fact]
    public async Task Multiple_texts_are_translated_in_a_single_web_request()
    {
        var service = new Service { Answer = """[[["Xin ","Hello"],["chào{$$$$$}Bay","x"]],null,"en"]""" };
        var settings = new WebTranslateSettings { address = "http://localhost/one", parameters = { ["dt"] = "t" } };
        var client = new WebTranslateClient(new HttpClient(service), settings);
        Assert.Equal(["Xin chào", "Bay"], await client.TranslateListText("en", "vi", ["Hello & bye", "Fly"]));
        Assert.Equal("http://localhost/one?dt=t&sl=en&tl=vi&q=Hello%20%26%20bye%7B%24%24%24%24%24%7DFly", service.RequestedAddress);
    }

    private sealed class Service : HttpMessageHandler
    {
        public string Answer = "";
        public string? RequestedAddress;

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            RequestedAddress = request.RequestUri!.AbsoluteUri;
            return Task.FromResult(new HttpResponseMessage { Content = new StringContent(Answer) });
        }
    }
}
