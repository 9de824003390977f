using Nimbrel.ViewTabSystem;

namespace Vantoria.UI;

/// <summary>A highlight that slides to the button of the open tab.</summary>
public sealed class FocusButtonTab : Component
{
    private const float Speed = 15f;
    private UiRect? target;

    public required ViewTab viewTab;

    protected override void OnWake() => viewTab.TabEvent.OnOpen.Add(opened => target = opened.tabInfo.button?.Object.Rect);

    protected override void OnUpdate()
    {
        if (!target.IsAlive()) return;
        Transform.Position = Vector2.Lerp(Transform.Position, target.Transform.Position, Math.Clamp(Speed * Time.UnscaledDelta, 0f, 1f));
        Object.Rect!.Size = target.Size * target.Transform.LocalScale;
    }
}

/// <summary>For a layout whose parts change all the time.</summary>
public sealed class ForceRebuildLayoutImmediateUpdater : Component
{
    protected override void OnUpdate() => Object.Rect!.LayoutNow();
}

/// <summary>Shows pictures one after another, also while the game stands still.</summary>
public sealed class ImageSpriteSequence : Component
{
    private float lastTimeUpdate = -999f;
    private int currentSpriteIndex = -1;

    public required Image image;
    public List<Sprite> listSprite = [];

    /// <summary>Seconds for all of them.</summary>
    public float duration = 1f;

    protected override void OnUpdate()
    {
        if (listSprite.Count == 0 || Time.UnscaledNow - lastTimeUpdate < duration / listSprite.Count) return;
        lastTimeUpdate = Time.UnscaledNow;
        currentSpriteIndex = (currentSpriteIndex + 1) % listSprite.Count;
        image.Sprite = listSprite[currentSpriteIndex];
    }
}

/// <summary>Lets what stands in a circle go round.</summary>
public sealed class RadialLayoutRotator : Component
{
    public required RadialLayout radialLayout;

    /// <summary>Degrees a second.</summary>
    public float rotationSpeed = 5f;

    protected override void OnUpdate()
    {
        var angle = Time.Now * rotationSpeed % 360f;
        radialLayout.StartAngle = angle < 0f ? angle + 360f : angle;
    }
}

/// <summary>A text that is too wide for its frame runs through it from right to left, again and again.</summary>
public sealed class ScrollWhenOverflow : Component
{
    private Vector2 anchoredPos;

    public required UiRect parent;
    public float scrollSpeed = 100f;

    protected override void OnEnabled() => anchoredPos = new Vector2(0f, Object.Rect!.AnchoredPosition.Y);

    protected override void OnUpdate()
    {
        var rect = Object.Rect!;
        anchoredPos.X = rect.Width <= parent.Width ? 0f
            : rect.AnchoredPosition.X < -rect.Width ? parent.Width
            : anchoredPos.X - scrollSpeed * Time.Delta;
        rect.AnchoredPosition = anchoredPos;
    }
}

/// <summary>Bends a text along a curve.</summary>
public sealed class WarpText : Component
{
    private const float Step = 0.0001f;

    /// <summary>Heights over the width of the text.</summary>
    public Curve VertexCurve = new(0f, 2f, 0f, 2f, 0f);

    public float CurveScale = 1f;

    protected override void OnEnabled() => Object.Need<Label>().Placed = Bend;

    protected override void OnDisabled() => Object.Need<Label>().Placed = null;

    private void Bend(Label text)
    {
        var glyphs = text.Glyphs;
        var (min, max) = (float.MaxValue, float.MinValue);
        foreach (ref var glyph in glyphs) (min, max) = (MathF.Min(min, glyph.Pen.X), MathF.Max(max, glyph.Pen.X + glyph.Width));
        var width = max - min;
        if (width <= 0f) return;
        foreach (ref var glyph in glyphs)
        {
            var at = (glyph.Pen.X + glyph.Width / 2f - min) / width;
            var (here, next) = (VertexCurve.At(at) * CurveScale, VertexCurve.At(at + Step) * CurveScale);
            glyph.Offset = new Vector2(0f, here);
            glyph.Angle = MathF.Atan2(next - here, Step * width) * (180f / MathF.PI);
        }
    }
}
