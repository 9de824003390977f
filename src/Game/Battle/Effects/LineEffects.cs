namespace Vantoria.Battle;

/// <summary>Shows a line's pictures one after another, over and over.</summary>
internal struct PictureCycle()
{
    private float lastTimeChange = -999f;
    private int currentIndex;

    public void Step(LineRenderer line, List<Sprite> pictures, float picturesPerSecond)
    {
        if (pictures.Count == 0 || Time.Now - lastTimeChange < 1f / picturesPerSecond) return;
        lastTimeChange = Time.Now;
        currentIndex %= pictures.Count;
        line.Sprite = pictures[currentIndex++];
    }
}

/// <summary>A line whose picture flickers.</summary>
public sealed class LineRenderTextureSheet : Component
{
    private PictureCycle cycle = new();

    public required LineRenderer lineRenderer;

    /// <summary>Pictures a second.</summary>
    public float speed = 5f;

    public List<Sprite> listTexture = [];

    protected override void OnUpdate() => cycle.Step(lineRenderer, listTexture, speed);
}

/// <summary>Keeps a line between two things.</summary>
public sealed class LineRenderConnect : Component
{
    public required LineRenderer lineRenderer;
    public required Transform pointA;
    public required Transform pointB;

    protected override void OnWake() => lineRenderer.InWorld = true;

    protected override void OnEnabled() => Connect();

    protected override void OnUpdate() => Connect();

    private void Connect() => lineRenderer.SetPoints(pointA.Position, pointB.Position);
}

/// <summary>A flickering line of lightning between two places.</summary>
public sealed class ThunderLineEffect : Component
{
    private PictureCycle cycle = new();

    public float size = 1f;

    /// <summary>Its width factor becomes the line's width, so its own width is 1.</summary>
    public required LineRenderer lineRenderer;

    public float lineSizeMulti = 1f;

    /// <summary>Pictures a second.</summary>
    public float changeTextureSpeed = 5f;

    public List<Sprite> listLineTexture = [];
    public ParticleEmitter? startVfx;
    public ParticleEmitter? endVfx;
    public float startVfxSizeMulti = 1f;
    public float endVfxSizeMulti = 1f;

    public void SetSize(float size)
    {
        this.size = size;
        lineRenderer.WidthFactor = lineSizeMulti * size;
        if (startVfx is not null) startVfx.Transform.LocalScale = new Vector2(size * startVfxSizeMulti);
        if (endVfx is not null) endVfx.Transform.LocalScale = new Vector2(size * endVfxSizeMulti);
    }

    /// <summary>Two places in the world.</summary>
    public void SetPositions(Vector2 start, Vector2 end)
    {
        lineRenderer.SetPoints(start, end);
        if (startVfx is not null) startVfx.Transform.Position = start;
        if (endVfx is not null) endVfx.Transform.Position = end;
    }

    protected override void OnWake()
    {
        lineRenderer.InWorld = true;
        SetSize(size);
    }

    protected override void OnUpdate() => cycle.Step(lineRenderer, listLineTexture, changeTextureSpeed);
}
