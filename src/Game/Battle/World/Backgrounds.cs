using System.Collections;

namespace Vantoria.Battle;

/// <summary>Layer of a battle's background, with an endlessly scrolling sprite.</summary>
public sealed class MeshBackground : Component
{
    /// <summary>How much larger a layer is than the play area, in units.</summary>
    private const float Margin = 1f;

    public required ScrollingBackground layer;
    public Sprite? background;
    public Color color = Color.White;

    /// <summary>Width and height of the sprite. Only their ratio matters.</summary>
    public Vector2 backgroundRatio = new(1080f, 1920f);

    /// <summary>Scroll speed in sprite sizes per second of game time.</summary>
    public Vector2 scrollSpeed = new(0f, 1f);

    public bool matchSizeWithScreen = true;
    public float scaleAfterMatchSizeWithScreen = 1f;
    public Vector2 tiling = Vector2.One;

    /// <summary>Multiplier for the scroll speed on both axes.</summary>
    public float multiScrollSpeedY { get; set; } = 1f;

    public void SetSprite(Sprite sprite) => (background, backgroundRatio) = (sprite, sprite.PixelSize);

    public void MatchSizeWithScreen()
    {
        var minSize = ScreenInWorld.Instance.BoxSizeInWorld + new Vector2(Margin);
        var height = MathF.Max(minSize.Y, minSize.X * backgroundRatio.Y / backgroundRatio.X);
        layer.Size = new Vector2(height * backgroundRatio.X / backgroundRatio.Y, height) * scaleAfterMatchSizeWithScreen;
    }

    protected override void OnStart()
    {
        (layer.Sprite, layer.Color, layer.Tiling) = (background, color, tiling);
        if (matchSizeWithScreen) MatchSizeWithScreen();
    }

    protected override void OnUpdate() => layer.Speed = scrollSpeed * multiScrollSpeedY;
}

/// <summary>Picks random sprites for a battle's background.</summary>
public class BackgroundInGameSelector : Component
{
    public required List<MeshBackground> listLayer;

    /// <summary>Additional layer that shows a random sprite from <see cref="listLayerSpriteMix"/>.</summary>
    public required MeshBackground layerMix;

    public required List<Sprite> listLayerSpriteMix;

    protected virtual BackgroundInGameRow SelectBackgroundRow() => BackgroundInGameTable.Rows[Rng.Range(0, BackgroundInGameTable.Rows.Count)];

    protected override void OnWake()
    {
        // Layers for which the table row has no sprite keep their current one.
        foreach (var (layer, sprite) in listLayer.Zip(SelectBackgroundRow().ListLayerSprite)) layer.SetSprite(sprite);
        layerMix.SetSprite(listLayerSpriteMix[Rng.Range(0, listLayerSpriteMix.Count)]);
    }
}

/// <summary>Picks the background of a campaign level by its number.</summary>
public sealed class CampaignBackgroundInGameSelector : BackgroundInGameSelector
{
    public int level = GlobalVariable.campaignLevelSelected;

    protected override BackgroundInGameRow SelectBackgroundRow() =>
        BackgroundInGameTable.Rows[(level - 1) % BackgroundInGameTable.Rows.Count];
}

/// <summary>Scrolls the background at high speed at the start of a battle and after a win.</summary>
public sealed class BackgroundInGameStarter : Singleton<BackgroundInGameStarter>
{
    private const int StartDelayFrames = 5;

    public float fromSpeed = 5f;
    public float toSpeed = 1f;
    public float duration = 3f;
    public Ease ease = Ease.Linear;
    public required List<MeshBackground> listBackground;

    /// <summary>The current scene's instance. Null in scenes without a moving background.</summary>
    public static BackgroundInGameStarter? Existing => InstanceOrNull;

    protected override bool IsPersistent => false;

    public void RaceTo(float speed, float seconds, Ease easing)
    {
        Tweens.Kill(this);
        Tweens.To(this, static x => x.listBackground[0].multiScrollSpeedY, static (x, now) =>
        {
            foreach (var layer in x.listBackground) layer.multiScrollSpeedY = now;
        }, speed, seconds).SetEase(easing);
    }

    protected override void OnStart() => StartRoutine(Race());

    private IEnumerator Race()
    {
        for (var i = 0; i < StartDelayFrames; i++) yield return WaitEndOfFrame.Instance;
        foreach (var layer in listBackground) layer.multiScrollSpeedY = fromSpeed;
        RaceTo(toSpeed, duration, ease);
    }
}
