using System.Collections;

namespace Vantoria.Battle;

/// <summary>One layer of the space behind a battle: a picture that covers the play area and scrolls without end.</summary>
public sealed class MeshBackground : Component
{
    /// <summary>Units that a layer is larger than the play area, so that it may give way to the ship.</summary>
    private const float Spare = 2f;

    public required ScrollingBackground layer;
    public Sprite? background;
    public Color color = Color.White;

    /// <summary>Width and height of the picture; only their ratio counts.</summary>
    public Vector2 backgroundRatio = new(1080f, 1920f);

    /// <summary>Pictures a second of game time.</summary>
    public Vector2 scrollSpeed = new(0f, 1f);

    public bool matchSizeWithScreen = true;
    public float scaleAfterMatchSizeWithScreen = 1f;
    public Vector2 tiling = Vector2.One;

    /// <summary>How much faster than usual the layer flies.</summary>
    public float multiScrollSpeedY { get; set; } = 1f;

    public void SetPicture(Sprite picture) => (background, backgroundRatio) = (picture, picture.PixelSize);

    public void MatchSizeWithScreen()
    {
        var least = ScreenInWorld.Instance.BoxSizeInWorld + new Vector2(Spare);
        var height = MathF.Max(least.Y, least.X * backgroundRatio.Y / backgroundRatio.X);
        layer.Size = new Vector2(height * backgroundRatio.X / backgroundRatio.Y, height) * scaleAfterMatchSizeWithScreen;
    }

    protected override void OnStart()
    {
        (layer.Sprite, layer.Color, layer.Tiling) = (background, color, tiling);
        if (matchSizeWithScreen) MatchSizeWithScreen();
    }

    protected override void OnUpdate() => layer.Speed = scrollSpeed * multiScrollSpeedY;
}

/// <summary>Chooses the pictures behind a battle by chance.</summary>
public class BackgroundInGameSelector : Component
{
    public required List<MeshBackground> listLayer;

    /// <summary>Shows one of its own pictures among the others.</summary>
    public required MeshBackground layerMix;

    public required List<Sprite> listLayerSpriteMix;

    protected virtual BackgroundInGameRow SelectBackgroundRow() => BackgroundInGameTable.Rows[Rng.Range(0, BackgroundInGameTable.Rows.Count)];

    protected override void OnWake()
    {
        // A row may have fewer pictures than there are layers.
        foreach (var (layer, picture) in listLayer.Zip(SelectBackgroundRow().ListLayerSprite)) layer.SetPicture(picture);
        layerMix.SetPicture(listLayerSpriteMix[Rng.Range(0, listLayerSpriteMix.Count)]);
    }
}

/// <summary>Gives each campaign level its own space.</summary>
public sealed class CampaignBackgroundInGameSelector : BackgroundInGameSelector
{
    public int level = GlobalVariable.campaignLevelSelected;

    protected override BackgroundInGameRow SelectBackgroundRow() =>
        BackgroundInGameTable.Rows[(level - 1) % BackgroundInGameTable.Rows.Count];
}

/// <summary>The stars race by when a battle begins, and slow down; who leaves as a winner lets them race again.</summary>
public sealed class BackgroundInGameStarter : Singleton<BackgroundInGameStarter>
{
    private const int FramesBefore = 5;

    public float fromSpeed = 5f;
    public float toSpeed = 1f;
    public float duration = 3f;
    public Ease ease = Ease.Linear;
    public required List<MeshBackground> listBackground;

    /// <summary>None where the space behind a battle stands still.</summary>
    public static BackgroundInGameStarter? Existing => InstanceOrNull;

    protected override bool IsPersistent => false;

    public void RaceTo(float speed, float seconds, Ease how)
    {
        Tweens.Kill(this);
        Tweens.To(this, static x => x.listBackground[0].multiScrollSpeedY, static (x, now) =>
        {
            foreach (var layer in x.listBackground) layer.multiScrollSpeedY = now;
        }, speed, seconds).SetEase(how);
    }

    protected override void OnStart() => StartRoutine(Race());

    private IEnumerator Race()
    {
        for (var i = 0; i < FramesBefore; i++) yield return WaitEndOfFrame.Instance;
        foreach (var layer in listBackground) layer.multiScrollSpeedY = fromSpeed;
        RaceTo(toSpeed, duration, ease);
    }
}
