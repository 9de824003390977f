namespace Vantoria.Battle;

/// <summary>Cycles through the sprites of a line.</summary>
internal struct SpriteCycle()
{
    private float lastTimeChange = -999f;
    private int currentIndex;

    public void Step(LineRenderer line, List<Sprite> sprites, float spritesPerSecond)
    {
        if (sprites.Count == 0 || Time.Now - lastTimeChange < 1f / spritesPerSecond) return;
        lastTimeChange = Time.Now;
        currentIndex %= sprites.Count;
        line.Sprite = sprites[currentIndex++];
    }
}

/// <summary>Makes a line flicker by cycling through its sprites.</summary>
public sealed class LineRenderTextureSheet : Component
{
    private SpriteCycle cycle = new();

    public required LineRenderer lineRenderer;

    /// <summary>Number of sprites shown per second.</summary>
    public float speed = 5f;

    public List<Sprite> listTexture = [];

    protected override void OnUpdate() => cycle.Step(lineRenderer, listTexture, speed);
}

/// <summary>Connects two objects with a line.</summary>
public sealed class LineRenderConnect : Component
{
    public required LineRenderer lineRenderer;
    public required Transform pointA;
    public required Transform pointB;

    protected override void OnWake() => lineRenderer.UsesWorldSpace = true;

    protected override void OnEnabled() => Connect();

    protected override void OnUpdate() => Connect();

    private void Connect() => lineRenderer.SetPoints(pointA.Position, pointB.Position);
}

/// <summary>Flickering bolt of lightning between two points.</summary>
public sealed class ThunderLineEffect : Component
{
    private SpriteCycle cycle = new();

    public float size = 1f;

    /// <summary>Line of the lightning. Its <see cref="LineRenderer.Width"/> must be 1, because it is multiplied by the lightning's width.</summary>
    public required LineRenderer lineRenderer;

    public float lineSizeMulti = 1f;

    /// <summary>Number of sprites shown per second.</summary>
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

    /// <summary>Sets both ends of the line, in world space.</summary>
    public void SetPositions(Vector2 start, Vector2 end)
    {
        lineRenderer.SetPoints(start, end);
        if (startVfx is not null) startVfx.Transform.Position = start;
        if (endVfx is not null) endVfx.Transform.Position = end;
    }

    protected override void OnWake()
    {
        lineRenderer.UsesWorldSpace = true;
        SetSize(size);
    }

    protected override void OnUpdate() => cycle.Step(lineRenderer, listLineTexture, changeTextureSpeed);
}
