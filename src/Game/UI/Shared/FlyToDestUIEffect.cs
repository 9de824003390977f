namespace Vantoria.UI;

/// <summary>How rewards fly: lengths in reference pixels, times in seconds.</summary>
public sealed record FlyConfig
{
    /// <summary>Holds the icons.</summary>
    public required UiRect objectContainer { get; init; }

    /// <summary>However much is earned, there are no more icons than this.</summary>
    public int maxObject { get; init; } = 10;

    /// <summary>They appear scattered this far around the start.</summary>
    public float spawnRadius { get; init; } = 20f;

    public float moveDuration { get; init; } = 0.75f;
    public float delayBetweenSpawn { get; init; } = 0.075f;
    public float startScale { get; init; }
    public float midScale { get; init; } = 2f;
    public float durationToMidScale { get; init; } = 0.2f;
    public float endScale { get; init; } = 0.5f;
    public Curve curveEndScale { get; init; } = Curve.Linear;
}

/// <summary>What flies from where to where.</summary>
public sealed record FlyData
{
    public int totalValue { get; init; }

    /// <summary>The canvas on which the start lies.</summary>
    public UiRect? fromCanvas { get; init; }

    public Vector2 startPosition { get; init; }

    /// <summary>On the effect's own canvas.</summary>
    public Vector2 destPosition { get; init; }

    public Template? objectTemplate { get; init; }

    /// <summary>Heard for each icon that lands, instead of the sound of any gift.</summary>
    public SoundData? landSfx { get; init; }

    /// <summary>Told for each icon that lands how much it carried.</summary>
    public Action<int>? onObjectReachDest { get; init; }

    /// <summary>After the last one.</summary>
    public Action? onComplete { get; init; }
}

/// <summary>Lets what was earned pop up and fly, icon after icon, to where it is counted; also while the game stands still.</summary>
public sealed class FlyToDestUIEffect : Component
{
    private static readonly SoundData Leaves = new("UI", "Reward Fly"), Lands = new("UI", "Reward Land");

    public required UiRect m_canvas;
    public required FlyConfig m_defaultConfig;

    public void RunEffect(FlyData flyData) => RunEffect(m_defaultConfig, flyData);

    public void RunEffect(FlyConfig flyConfig, FlyData flyData)
    {
        if (flyData.objectTemplate is not { } template) throw new ArgumentException("The object template is null: nothing could fly.");
        if (flyData.fromCanvas is not { } fromCanvas) throw new ArgumentException("The source canvas is null: nobody knows where the start lies.");
        if (flyData.totalValue == 0)
        {
            flyData.onObjectReachDest?.Invoke(0);
            flyData.onComplete?.Invoke();
            return;
        }
        var start = CanvasExtension.TransformWorldPoint(fromCanvas, m_canvas, flyData.startPosition);
        var count = Math.Min(flyData.totalValue, flyConfig.maxObject);
        var share = flyData.totalValue / Math.Max(count, 1);
        for (var i = 0; i < count; i++)
        {
            // The last one carries what cannot be shared.
            var isLast = i == count - 1;
            var value = isLast ? flyData.totalValue - share * (count - 1) : share;
            var icon = template.CreateObject(start, parent: flyConfig.objectContainer.Object);
            Launch(flyConfig, flyData, icon, flyConfig.delayBetweenSpawn * i, value, isLast);
        }
    }

    private static void Launch(FlyConfig config, FlyData data, SceneObject icon, float delay, int value, bool isLast)
    {
        icon.Rect!.AnchoredPosition += Vector2.UnitY.Rotated(Rng.Range(0f, 360f)) * (config.spawnRadius * MathF.Sqrt(Rng.Range(0f, 1f)));
        icon.Transform.LocalScale = new Vector2(config.startScale);
        icon.Transform.DoScale(config.midScale, config.durationToMidScale).SetDelay(delay).SetUnscaled().OnComplete(() =>
        {
            Leaves.PlayIfNotInFrame();
            icon.Transform.DoScale(config.endScale, config.moveDuration).SetEase(config.curveEndScale.At).SetUnscaled();
            icon.Transform.DoMove(data.destPosition, config.moveDuration).SetEase(Ease.Linear).SetUnscaled().OnComplete(() =>
            {
                (data.landSfx ?? Lands).PlayIfNotInFrame();
                data.onObjectReachDest?.Invoke(value);
                if (isLast) data.onComplete?.Invoke();
                icon.Destroy();
            });
        });
    }
}
