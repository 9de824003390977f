namespace Vantoria.UI;

/// <summary>Shows several sprites in a loop, even while the game is paused.</summary>
public sealed class ImageSpriteSequence : Component
{
    private float lastTimeUpdate = -999f;
    private int currentSpriteIndex = -1;

    public required Image image;
    public List<Sprite> listSprite = [];

    /// <summary>Duration of one loop in seconds.</summary>
    public float duration = 1f;

    protected override void OnUpdate()
    {
        if (listSprite.Count == 0 || Time.UnscaledNow - lastTimeUpdate < duration / listSprite.Count) return;
        lastTimeUpdate = Time.UnscaledNow;
        currentSpriteIndex = (currentSpriteIndex + 1) % listSprite.Count;
        image.Sprite = listSprite[currentSpriteIndex];
    }
}
