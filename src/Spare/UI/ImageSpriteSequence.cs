namespace Vantoria.UI;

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
