namespace Vantoria.UI;

/// <summary>Settings for the flying reward icons. Lengths are in pixels of the UI's reference resolution, times in seconds.</summary>
public sealed record FlyConfig
{
    /// <summary>Parent of the flying icons.</summary>
    public required UiRect objectContainer { get; init; }

    /// <summary>Maximum number of icons, however large the reward is.</summary>
    public int maxObject { get; init; } = 10;

    /// <summary>Radius around the start within which the icons appear.</summary>
    public float spawnRadius { get; init; } = 20f;

    public float moveDuration { get; init; } = 0.75f;
    public float delayBetweenSpawn { get; init; } = 0.075f;
    public float startScale { get; init; }
    public float midScale { get; init; } = 2f;
    public float durationToMidScale { get; init; } = 0.2f;
    public float endScale { get; init; } = 0.5f;
    public Curve curveEndScale { get; init; } = Curve.Linear;
}

/// <summary>A reward to animate, with the start and the destination of its flight.</summary>
public sealed record FlyData
{
    public int totalValue { get; init; }

    /// <summary>Canvas on which <see cref="startPosition"/> lies. If null, RunEffect throws an exception.</summary>
    public UiRect? fromCanvas { get; init; }

    public Vector2 startPosition { get; init; }

    /// <summary>World position of the destination, which must be on the same canvas as the effect.</summary>
    public Vector2 destPosition { get; init; }

    public Template? objectTemplate { get; init; }

    /// <summary>Played for each icon that lands. Null plays the default sound.</summary>
    public SoundData? landSfx { get; init; }

    /// <summary>Called for each icon that lands, with the value that this icon represents.</summary>
    public Action<int>? onObjectReachDest { get; init; }

    /// <summary>Called after the last icon has landed.</summary>
    public Action? onComplete { get; init; }
}

/// <summary>Shows a reward as icons that fly to their destination one by one.</summary>
public sealed class FlyToDestUIEffect : Component
{
    private static readonly SoundData FlySound = new("UI", "Reward Fly"), LandSound = new("UI", "Reward Land");

    public required UiRect m_canvas;
    public required FlyConfig m_defaultConfig;

    public void RunEffect(FlyData flyData) => RunEffect(m_defaultConfig, flyData);

    public void RunEffect(FlyConfig flyConfig, FlyData flyData)
    {
        if (flyData.objectTemplate is not { } template) throw new ArgumentException("The object template is null, so there is nothing to show.");
        if (flyData.fromCanvas is not { } fromCanvas) throw new ArgumentException("The source canvas is null, so the start position is unknown.");
        if (flyData.totalValue == 0)
        {
            flyData.onObjectReachDest?.Invoke(0);
            flyData.onComplete?.Invoke();
            return;
        }
        var start = CanvasExtension.TransformWorldPoint(fromCanvas, m_canvas, flyData.startPosition);
        var count = Math.Min(flyData.totalValue, flyConfig.maxObject);
        var valuePerIcon = flyData.totalValue / Math.Max(count, 1);
        for (var i = 0; i < count; i++)
        {
            // The last icon gets the remainder.
            var isLast = i == count - 1;
            var value = isLast ? flyData.totalValue - valuePerIcon * (count - 1) : valuePerIcon;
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
            FlySound.PlayIfNotInFrame();
            icon.Transform.DoScale(config.endScale, config.moveDuration).SetEase(config.curveEndScale.At).SetUnscaled();
            icon.Transform.DoMove(data.destPosition, config.moveDuration).SetEase(Ease.Linear).SetUnscaled().OnComplete(() =>
            {
                (data.landSfx ?? LandSound).PlayIfNotInFrame();
                data.onObjectReachDest?.Invoke(value);
                if (isLast) data.onComplete?.Invoke();
                icon.Destroy();
            });
        });
    }
}
