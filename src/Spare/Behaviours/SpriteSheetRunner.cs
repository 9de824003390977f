namespace Utility;

/// <summary>Shows sprites one after another.</summary>
public abstract class SpriteSheetRunner : Component
{
    private int currentFrame;
    private int loopedCount;
    private double lastTimeChangeSprite = -999.0;

    /// <summary>Sprites a second.</summary>
    public float sampleRate = 30f;

    public bool resetOnEnable = true;

    /// <summary>Runs on real time, also while the game stands still.</summary>
    public bool ignoreTimeScale = true;

    /// <summary>Rounds to play; −1 never ends.</summary>
    public int loopCount = -1;

    /// <summary>Which part of the sheet shows at which part of a round.</summary>
    public Curve curve = Curve.Linear;

    public IReadOnlyList<Sprite> listSprite = [];

    public int CurrentFrame => currentFrame;
    public int FrameCount => listSprite.Count;

    /// <summary>Until one frame after the last sprite of the last round.</summary>
    public bool IsRunning => loopCount < 0 || loopedCount < loopCount;

    /// <summary>A factor on the rate; 0 stops.</summary>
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
        if (currentFrame >= count) EndRound();
        if (sampleRate <= 0f || count == 0 || Speed <= 0f) return;
        var now = ignoreTimeScale ? Time.ExactUnscaledNow : Time.ExactNow;
        if (!Time.HasReached(now, lastTimeChangeSprite + 1.0 / (sampleRate * Speed))) return;
        SetSprite(listSprite[count == 1 ? 0 : (int)(curve.At(currentFrame / (count - 1f)) * (count - 1))]);
        lastTimeChangeSprite = now;
        currentFrame++;
    }

    private void EndRound()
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
