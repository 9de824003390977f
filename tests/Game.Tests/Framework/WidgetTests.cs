using lightening;
using Nimbrel.UI;
using Nimbrel.UI.UiKitExtra;

namespace Game.Tests.Framework;

public class WidgetTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly SceneObject screen;

    public WidgetTests() => screen = host.Add(new SceneObject("screen") { new Canvas() });

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(0, "000")]
    [InlineData(2, "110")]
    [InlineData(3, "111")]
    [InlineData(4, "211")]
    [InlineData(7, "322")]
    public void Counts_above_the_number_of_star_images_continue_in_the_next_colour(int count, string expected)
    {
        List<Sprite> levels = [.. Enumerable.Range(0, 4).Select(i => new Sprite { Name = $"{i}", Texture = Texture.White, PixelSize = Vector2.One })];
        List<Image> images = [new(), new(), new()];
        foreach (var image in images) screen.Add(new SceneObject("star") { image });
        var stars = new DisplayStarUseChild { m_listStarImage = images, m_spriteLevels = levels };
        stars.SetStar(count);
        Assert.Equal(expected, string.Concat(images.Select(x => x.Sprite!.Name)));
        stars.m_displayPreviousLevel = false;
        stars.SetStar(count);
        Assert.Equal(count == 0 ? 0 : (count - 1) % 3 + 1, images.Count(x => x.Object.Active));
    }

    [Theory]
    [InlineData(0.005f, 10, 0)]
    [InlineData(0.02f, 10, 1)]
    [InlineData(0.6f, 5, 3)]
    [InlineData(0.995f, 10, 10)]
    public void A_segmented_progress_bar_lights_segments_in_proportion_to_the_progress(float progress, int all, int lit)
    {
        var things = new ProgressTargetEnableDisableSceneObject
        {
            listSceneObject = [.. Enumerable.Range(0, all).Select(_ => new SceneObject("thing"))],
        };
        // Add two more cells than the bar has steps. The extra cells must stay hidden.
        var cells = new ProgressTargetImage_ChangeColor
        {
            listImage = [.. Enumerable.Range(0, all + 2).Select(_ => new Image())], targetProgress = TargetProgress.InverseProgress,
        };
        var bar = new ProgressBar { Max = all, Targets = { things, cells } };
        foreach (var image in cells.listImage) screen.Add(new SceneObject("cell") { image });
        screen.Add(new SceneObject("bar") { bar, things, cells });
        bar.Progress = progress;
        Assert.Equal(lit, things.listSceneObject.Count(x => x.Active));
        bar.Progress = 1f - progress;
        Assert.Equal((lit, all), (cells.listImage.Count(x => x.Color == Color.White), cells.listImage.Count(x => x.Object.Active)));
    }

    [Fact]
    public void A_button_is_disabled_while_its_GreyEffect_is_on()
    {
        var (image, label, button) = (new Image(), new Label { Color = Color.Black }, new Button());
        var grey = new GreyEffect { m_updateOnStart = true, ButtonAttached = button, m_listImage = [image], m_listText = [label] };
        screen.Add(new SceneObject("card") { image, button, grey, new SceneObject("text") { label } });
        host.Frame();
        Assert.Equal((1f, grey.m_colorTextGrey, false), (image.Material!.GetFloat("_EffectAmount"), label.Color, button.Interactable));
        grey.IsGrey = false;
        Assert.Equal((0f, Color.Black, true), (image.Material!.GetFloat("_EffectAmount"), label.Color, button.Interactable));
        grey.m_deactiveButtonWhenGrey = false;
        grey.IsGrey = true;
        Assert.True(button.Interactable);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pressed_button_clicks_and_shrinks_until_it_is_released_even_if_it_is_disabled(bool isEnabled)
    {
        var button = new SceneObject("button")
        {
            UiRect.Center(100f, 100f), new Button { Interactable = isEnabled }, new ButtonClickEffect_Scale(),
        };
        screen.Add(button);
        host.Frame();
        Input.FeedTouch(0, TouchPhase.Began, Ui.ScreenCenter);
        host.Frame();
        Assert.Single(Sounds.Playing);
        host.Run(0.08);
        Assert.InRange(button.Transform.LocalScale.X, 0.951f, 0.98f);
        Input.FeedTouch(0, TouchPhase.Ended, Ui.ScreenCenter);
        host.Run(0.3);
        Assert.Equal(Vector2.One, button.Transform.LocalScale);
    }

    [Fact]
    public void LayoutElementMaxSize_limits_the_width_of_an_element()
    {
        var text = new SceneObject("text")
        {
            new UiRect(), new Label { Text = new string('w', 80), Wraps = false }, new LayoutElementMaxSize { maxWidth = 300f },
        };
        screen.Add(text);
        host.Frame();
        Assert.Equal(300f, text.Rect!.Width);
        text.Require<LayoutElementMaxSize>().useMaxWidth = false;
        host.Frame();
        Assert.True(text.Rect!.Width > 600f);
    }

    [Fact]
    public void UI_lightning_changes_its_shape_ten_times_per_second()
    {
        var target = new SceneObject("target") { UiRect.Center(x: 300f, y: 400f) };
        var line = new LineRendererUI();
        var bolt = new LighteningScriptUI { target = target };
        screen.Add(target);
        screen.Add(new SceneObject("bolt") { UiRect.Center(), line, bolt });
        var shapes = new HashSet<Vector2>();
        for (var i = 0; i < 60; i++)
        {
            host.Frame();
            var points = line.lineConfig.Points;
            Assert.Equal((5, new Vector2(3f, 4f)), (points.Count, points[^1]));
            // Random offsets of up to 0.1 in x and in y make a distance of less than 0.15.
            Assert.InRange(Vector2.Distance(points[2], new Vector2(1.5f, 2f)), 0f, 0.15f);
            shapes.Add(points[2]);
        }
        Assert.InRange(shapes.Count, 9, 11);
        bolt.Object.Active = false;
        bolt.Object.Active = true;
        host.Run(1);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void SimpleLightningUI_stretches_between_its_two_points()
    {
        var bolt = new SimpleLightningUI();
        screen.Add(new SceneObject("bolt") { UiRect.Center(10f, 40f), bolt });
        bolt.SetLocalPoints(new Vector2(10f, 0f), new Vector2(40f, 40f));
        host.Frame();
        Assert.Equal((new Vector2(10f, 0f), new Vector2(50f, 40f)), (bolt.Transform.LocalPosition, bolt.Object.Rect!.Size));
        Assert.Equal(0f, Vector2.Distance(new Vector2(0.6f, 0.8f), bolt.Transform.Right), 0.001f);
    }

    [Fact]
    public void A_canvas_finds_a_UI_camera_that_is_created_later()
    {
        var canvas = new Canvas { Space = CanvasSpace.Camera };
        host.Add(new SceneObject("early") { canvas, new SetGUICameraForCanvas() });
        var camera = new Camera();
        host.Add(new SceneObject("camera") { camera, new GUICameraSingleton() });
        host.Run(0.1);
        Assert.Equal(camera, canvas.Camera);
        Assert.Empty(host.Errors);
    }
}
