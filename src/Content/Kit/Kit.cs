using Nimbrel.UI;

namespace Vantoria.Content;

/// <summary>
/// Colours by purpose. Amber: main action. Green: free items and real-money purchases. Violet: gems and special offers. Red: closing and the highest
/// difficulty. Grey: locked items. Blue: the rest.
/// </summary>
public enum Tone { Amber, Blue, Violet, Green, Red, Grey }

/// <summary>
/// Builds the parts of the game's screens. The gallery's page "kit" shows them all. The parameter <c>at</c> is a part's position and size.
/// It is optional inside a layout.
/// </summary>
public static partial class Kit
{
    public static readonly Color Navy = Color.Hex("#0a1440");
    public static readonly Color Soft = Color.Hex("#b4e2ff");
    public static readonly Color Gold = Color.Hex("#ffd257");

    private const float SmallButton = 72f;

    private static readonly Curve TitleArch = new(0f, 0.75f, 1f, 0.75f, 0f);

    private static readonly SoundData ToggleClick = new("UI", "Toggle");

    /// <summary>Returns an invisible element that holds other parts.</summary>
    public static SceneObject Group(string name, UiRect at, params ReadOnlySpan<EngineObject?> parts) => new SceneObject(name) { at }.With(parts);

    /// <summary>Returns a text. It has a dark outline unless its colour is <see cref="Soft"/>.</summary>
    public static SceneObject Text(UiText words, float size = 30f, UiRect? at = null, Color? color = null, Align align = Align.Center)
    {
        var isSoft = color == Soft;
        return WithText(new("text")
        {
            at ?? UiRect.Center(),
            new Label
            {
                Size = size, MinSize = size * 0.5f, Align = align, Color = color ?? Color.White, Font = isSoft ? Font.Bold : Font.Heavy,
                OutlineColor = Navy, OutlineWidth = isSoft ? 0f : GetOutlineWidth(size),
            },
        }, words);
    }

    /// <summary>Returns a large title with a gradient and a shadow, for victories, bosses and chapters.</summary>
    /// <param name="baseline">Colour of the letters' lower end. The upper end is white.</param>
    /// <param name="arch">Height of the arch on which the letters stand, as a fraction of the font size.</param>
    public static SceneObject Title(UiText words, float size, UiRect? at = null, Color? baseline = null, float arch = 0f)
    {
        var title = Text("", size, at).InTitleStyle(baseline ?? Color.Hex("#a8d0ff")).SetText(words);
        return arch > 0f ? title.With(new WarpText { VertexCurve = TitleArch, CurveScale = arch * size }) : title;
    }

    /// <summary>Gives a text or button the look of a <see cref="Title"/>. Call this before the part gets a translated text.</summary>
    public static SceneObject InTitleStyle(this SceneObject part, Color? baseline = null)
    {
        var label = part.Label();
        (label.Font, label.BaselineColor) = (Font.Display, baseline ?? Color.Hex("#ffe9a8"));
        (label.OutlineWidth, label.ShadowDepth) = (label.Size * 0.1f, label.Size * 0.07f);
        return part;
    }

    /// <summary>Returns the width of the outline around text of the given font size.</summary>
    internal static float GetOutlineWidth(float size) => MathF.Max(2f, size * 0.09f);

    /// <summary>Returns body text, such as a description.</summary>
    public static SceneObject Note(UiText words, float size = 27f, UiRect? at = null, Align align = Align.Left) => WithText(new("note")
    {
        at ?? UiRect.Center(),
        new Label { Size = size, Font = Font.Bold, Align = align, Color = Soft, LineSpacing = 1f },
    }, words);

    /// <summary>Returns an image by its sprite's name, such as "item/gift". The sprite keeps its aspect ratio.</summary>
    public static SceneObject Picture(string art, UiRect? at = null, Color? color = null) => Picture(Art.Sprite(art), at, color);

    /// <summary>Returns an image that shows a sprite and keeps its aspect ratio.</summary>
    public static SceneObject Picture(Sprite? sprite, UiRect? at = null, Color? color = null) => new("picture")
    {
        at ?? UiRect.Center(),
        new Image { Sprite = sprite, Color = color ?? Color.White, KeepsAspect = true, BlocksTouches = false },
    };

    /// <summary>Returns a light: a sprite from "fx/…" that brightens what is behind it.</summary>
    public static SceneObject Light(string art, UiRect at, Color color, float degreesPerSecond = 0f)
    {
        var light = Picture($"fx/{art}", at, color).With(new Turn { degreesPerSecond = degreesPerSecond });
        light.Require<Image>().Material = Material.Additive;
        return light;
    }

    /// <summary>Returns a panel with the nine-slice sprite "ui/…". Its border keeps its shape at any size.</summary>
    public static SceneObject Panel(string art, UiRect at, params ReadOnlySpan<EngineObject?> parts) =>
        new SceneObject(art) { at, new Image { Sprite = Art.Sprite($"ui/{art}") } }.With(parts);

    /// <summary>Returns an image from "ui/…" that covers its parent and ignores touches.</summary>
    /// <param name="overhang">Pixels by which the image extends beyond its parent.</param>
    public static SceneObject Mark(string art, float overhang = 0f, Color? color = null) =>
        new(art) { UiRect.Fill(-overhang), new Image { Sprite = Art.Sprite($"ui/{art}"), Color = color ?? Color.White, BlocksTouches = false } };

    /// <summary>Returns the window of a popup. It has a close button unless <paramref name="close"/> is null.</summary>
    public static SceneObject Window(UiText title, float width, float height, Action? close, params ReadOnlySpan<EngineObject?> parts) =>
        Panel("popup", UiRect.Center(width, height), Text(title, 52f, UiRect.Along(Align.Top, 84f, inset: 8f, margin: 78f)).Named("title"))
            .With(close is null ? null : RoundButton("icon/close", close, Tone.Red, UiRect.At(Align.TopRight, 16f, 16f, 76f, 80f)).Named("close"))
            .With(parts);

    /// <summary>Returns a button with a label and an optional icon.</summary>
    /// <param name="icon">Name of a sprite, such as "icon/play".</param>
    /// <param name="size">Size of the font and the icon.</param>
    public static SceneObject Button(
        UiText words, Action? clicked = null, Tone tone = Tone.Amber, UiRect? at = null, string? icon = null, float size = 36f) =>
        Button(words, clicked, tone, at, icon is null ? null : Art.Sprite(icon), size);

    /// <inheritdoc cref="Button(UiText, Action, Tone, UiRect, string, float)"/>
    /// <param name="icon">Sprite of the icon. Null for no icon.</param>
    public static SceneObject Button(UiText words, Action? clicked, Tone tone, UiRect? at, Sprite? icon, float size = 36f)
    {
        at ??= UiRect.Center(260f, 92f);
        var isSmall = at.SizeDelta.Y is > 0f and <= SmallButton;
        var frame = isSmall ? "ui/button_small_" : "ui/button_";
        var button = new Button { Colors = new() { Disabled = Color.White }, Sprites = new() { Disabled = Art.Sprite(frame + "grey") } };
        if (clicked is not null) button.Clicked.Add(clicked);
        var iconSize = size * 1.25f;
        var picture = icon is null ? null : Picture(icon, UiRect.Center(iconSize, iconSize));
        return new SceneObject("button")
        {
            at, new Image { Sprite = Art.Sprite(frame + Name(tone)) }, button, new ButtonClickEffect_Scale(),
            // The bottom margin is larger, because the button's lower edge is thick.
            new SceneObject("face")
            {
                isSmall ? UiRect.Fill(12f, 11f, 12f, 4f) : UiRect.Fill(20f, 16f, 20f, 5f),
                new HorizontalLayout { Align = Align.Center, Spacing = size * 0.25f },
            }.With(picture, Text(words, size)),
        };
    }

    /// <summary>Returns a round button with only an icon, for familiar actions, such as back, close or add.</summary>
    public static SceneObject RoundButton(string icon, Action? clicked = null, Tone tone = Tone.Blue, UiRect? at = null)
    {
        var button = new Button();
        if (clicked is not null) button.Clicked.Add(clicked);
        return new SceneObject("round button")
        {
            at ?? UiRect.Center(88f, 92f),
            new Image { Sprite = Art.Sprite($"ui/round_{Name(tone)}") },
            button,
            new ButtonClickEffect_Scale { pointerDownScale = 0.9f },
            // The icon scales with the button, and stays above the button's thick lower edge.
            new SceneObject("picture")
            {
                new UiRect { AnchorMin = new(0.23f, 0.27f), AnchorMax = new(0.77f, 0.81f) },
                new Image { Sprite = Art.Sprite(icon), KeepsAspect = true, BlocksTouches = false },
            },
        };
    }

    /// <summary>Returns an on/off switch with a sliding knob.</summary>
    public static SceneObject Switch(bool isOn, Action<bool>? changed = null, UiRect? at = null)
    {
        var toggle = new Toggle { IsOn = isOn };
        if (changed is not null) toggle.Changed.Add(changed);
        var (on, knob) = (Picture("ui/toggle_on"), Picture("ui/toggle_knob", UiRect.Center(54f, 56f)));
        return new SceneObject("switch")
        {
            at ?? UiRect.Center(112f, 64f), toggle, new ButtonClickEffect_Scale { clickSfx = ToggleClick },
            new SlidingKnob(toggle, on.Require<Image>(), knob),
            Picture("ui/toggle_off"), on, knob,
        };
    }

    /// <summary>Returns a slider with values from 0 to 1.</summary>
    public static SceneObject Slider(float value, Action<float>? changed = null, UiRect? at = null)
    {
        var fill = UiRect.Fill(-18f, 0f, 0f, 0f);
        var handle = UiRect.Center(60f, 64f);
        var slider = new Slider { Fill = fill, Handle = handle, Value = value };
        if (changed is not null) slider.Changed.Add(changed);
        return new SceneObject("slider")
        {
            at ?? UiRect.Center(360f, 64f),
            slider, new ButtonClickEffect_Scale { pointerDownScale = 1f },
            new SceneObject("back")
            {
                new UiRect { AnchorMin = new(0f, .5f), AnchorMax = new(1f, .5f), SizeDelta = new(0f, 28f) },
                new Image { Sprite = Art.Sprite("ui/slider_back") },
            },
            // The knob's centre moves from end to end of the track. On a longer track, the knob would stick out of the background.
            new SceneObject("track")
            {
                new UiRect { AnchorMin = new(0f, .5f), AnchorMax = new(1f, .5f), SizeDelta = new(-44f, 28f) },
                new SceneObject("fill") { fill, new Image { Sprite = Art.Sprite("ui/slider_fill"), BlocksTouches = false } },
                new SceneObject("knob") { handle, new Image { Sprite = Art.Sprite("ui/slider_knob") } },
            },
        };
    }

    /// <summary>Returns a progress bar that also shows its value as a number.</summary>
    public static SceneObject Bar(ProgressBar bar, Tone tone = Tone.Green, UiRect? at = null, float size = 27f)
    {
        var text = Text("", size);
        bar.Fill = new Image { Sprite = Art.Sprite($"ui/bar_fill_{Name(tone)}"), BlocksTouches = false };
        bar.Text = text.Require<Label>();
        return new SceneObject("bar")
        {
            at ?? UiRect.Center(360f, 36f),
            new Image { Sprite = Art.Sprite("ui/bar_back"), BlocksTouches = false },
            bar,
            new SceneObject("fill") { UiRect.Fill(6f), bar.Fill },
            text,
        };
    }

    /// <summary>Returns a scrolling list. Its children are arranged by the given layout.</summary>
    public static SceneObject List(UiRect at, LayoutGroup layout, params ReadOnlySpan<EngineObject?> parts)
    {
        var sideways = layout is HorizontalLayout;
        var view = new ScrollView { Horizontal = sideways, Vertical = !sideways };
        return new SceneObject("list") { at, view, new SceneObject("content") { new UiRect(), layout }.With(parts) }
            .With(sideways ? null : ScrollBar(view));
    }

    /// <summary>Fades out the lower edge of a list in a popup while more can be scrolled into view.</summary>
    /// <param name="height">Height of the faded area. Small if the last row would otherwise be hard to read.</param>
    public static SceneObject WithSoftEnd(this SceneObject list, float height = 64f)
    {
        // The colour of a popup's lower end.
        var fade = SoftEnd(list, Align.Bottom, height, Color.Hex("#18215c"));
        list.Add(fade);
        // In front of the content, but behind the scroll bar.
        fade.SiblingIndex = 1;
        return list;
    }

    /// <summary>Fades out the left and right edge of a sideways list in a popup while more can be scrolled into view there.</summary>
    public static SceneObject WithSoftSides(this SceneObject list)
    {
        const float Width = 46f;
        // The colour of a popup's middle.
        var color = Color.Hex("#1e2a6c");
        return list.With(SoftEnd(list, Align.Left, Width, color), SoftEnd(list, Align.Right, Width, color));
    }

    private static SceneObject SoftEnd(SceneObject list, Align edge, float width, Color color)
    {
        var image = new Image { Sprite = Art.Sprite($"ui/fade_{edge.ToString().ToLowerInvariant()}"), Color = color, BlocksTouches = false };
        return new("soft end") { UiRect.Along(edge, width), image, new SoftEnd(list.Require<ScrollView>(), image, edge) };
    }

    private static SceneObject ScrollBar(ScrollView view) => new("scroll track")
    {
        UiRect.Along(Align.Right, 9f, inset: 1f, margin: 8f),
        new SceneObject("scroll bar") { UiRect.Fill(), new Image { Sprite = Art.Sprite("ui/scroll_bar") }, new ScrollBar(view) },
    };

    private static SceneObject WithText(SceneObject label, UiText words)
    {
        if (!words.IsEmpty) words.ShowOn(label);
        return label;
    }

    private static string Name(Tone tone) => tone.ToString().ToLowerInvariant();
}
