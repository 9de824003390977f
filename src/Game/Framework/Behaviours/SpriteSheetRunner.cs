namespace Utility;

/// <summary>Base class for animations that show sprites one after another.</summary>
public abstract class SpriteSheetRunner : Component
{
    private int currentFrame;
    private int loopedCount;
    private double lastTimeChangeSprite = -999.0;

    /// <summary>Number of sprites shown per second.</summary>
    public float sampleRate = 30f;

    public bool resetOnEnable = true;

    /// <summary>True to use unscaled time, so that the animation also runs while the game is paused.</summary>
    public bool ignoreTimeScale = true;

    /// <summary>Number of loops, or -1 for an endless animation.</summary>
    public int loopCount = -1;

    /// <summary>Maps a loop's progress to a position in the sprite list, both from 0 to 1.</summary>
    public Curve curve = Curve.Linear;

    public IReadOnlyList<Sprite> listSprite = [];

    public int CurrentFrame => currentFrame;
    public int FrameCount => listSprite.Count;

    /// <summary>True until all loops have been played.</summary>
    public bool IsRunning => loopCount < 0 || loopedCount < loopCount;

    /// <summary>Multiplier for the number of sprites shown per second. 0 stops the animation.</summary>
    public float Speed { get; set => field = Math.Max(0f, value); } = 1f;

    protected abstract void SetSprite(Sprite sprite);

    protected override void OnEnabled()
    {
        if (!resetOnEnable) return;
        currentFrame = loopedCount = 0;
        lastTimeChangeSprite = -999.0;
        if (listSprite.Count > 0) SetSprite(listSprite[0]);
    }

    protected override void OnUpdate()
    {
        var count = listSprite.Count;
        if (currentFrame >= count) EndLoop();
        if (sampleRate <= 0f || count == 0 || Speed <= 0f) return;
        var now = ignoreTimeScale ? Time.ExactUnscaledNow : Time.ExactNow;
        if (!Time.HasReached(now, lastTimeChangeSprite + 1.0 / (sampleRate * Speed))) return;
        SetSprite(listSprite[count == 1 ? 0 : (int)(curve.At(currentFrame / (count - 1f)) * (count - 1))]);
        lastTimeChangeSprite = now;
        currentFrame++;
    }

    private void EndLoop()
    {
        loopedCount++;
        if (IsRunning) currentFrame = 0;
        else loopedCount = loopCount;
    }
}

public sealed class SpriteSheetRunner_Image : SpriteSheetRunner
{
    private Image image = null!;

    protected override void OnWake() => image = Object.Require<Image>();

    protected override void SetSprite(Sprite sprite) => image.Sprite = sprite;
}

public sealed class SpriteSheetRunner_SpriteRenderer : SpriteSheetRunner
{
    private SpriteRenderer spriteRenderer = null!;

    protected override void OnWake() => spriteRenderer = Object.Require<SpriteRenderer>();

    protected override void SetSprite(Sprite sprite) => spriteRenderer.Sprite = sprite;
}
