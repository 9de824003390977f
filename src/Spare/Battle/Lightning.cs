using System.Collections;

namespace Vantoria.Battle;

/// <summary>Stretches a sprite between two points. The sprite must extend one unit to the right of its pivot.</summary>
public sealed class SimpleLightning : Component
{
    /// <summary>Sets both ends in the parent's local space.</summary>
    public void SetLocalPoints(Vector2 startPoint, Vector2 endPoint)
    {
        var delta = endPoint - startPoint;
        Transform.LocalPosition = startPoint;
        Transform.LocalRotation = Vector2.UnitX.AngleTo(delta);
        Transform.LocalScale = Transform.LocalScale with { X = delta.Length() };
    }
}

/// <summary>Draws a jagged, flickering bolt from its own object to a target.</summary>
public class LighteningScript : Component
{
    private int index;

    /// <summary>Renderer of the bolt. If null, uses the renderer on the same object, or adds one.</summary>
    public LineRenderer? lineRenderer;

    public SceneObject? target;

    public Sprite[] frames = [];

    /// <summary>Number of times per second that the bolt changes its shape.</summary>
    public float framesPerSecond = 10f;

    /// <summary>True to show the sprites in random order.</summary>
    public bool randomize;

    /// <summary>Number of points in the line, including both ends.</summary>
    public int points = 5;

    /// <summary>Maximum sideways offset of the points between the two ends.</summary>
    public float pointsDisplacement = 0.1f;

    /// <summary>True if longer bolts are more jagged.</summary>
    public bool distanceBasedDisplacement = true;

    /// <summary>Width of the line in units.</summary>
    public float lineScale = 1f;

    protected override void OnWake()
    {
        lineRenderer ??= Get<LineRenderer>() ?? Object.Add<LineRenderer>();
        lineRenderer.UsesWorldSpace = true;
        lineRenderer.Width = 1f;
    }

    protected override void OnEnabled()
    {
        lineRenderer!.Enabled = true;
        StartRoutine(UpdateRepeatedly());
    }

    protected override void OnDisabled() => lineRenderer!.Enabled = false;

    private IEnumerator UpdateRepeatedly()
    {
        while (true)
        {
            UpdateLine(lineRenderer!);
            yield return new WaitSeconds(1f / framesPerSecond);
        }
    }

    private void UpdateLine(LineRenderer line)
    {
        line.Points.Clear();
        if (!target.IsAlive()) return;
        var (from, to) = (Transform.Position, target.Transform.Position);
        var maxOffset = distanceBasedDisplacement ? Vector2.Distance(from, to) * pointsDisplacement / points : pointsDisplacement;
        var offsetRange = new FloatRange(-maxOffset, maxOffset);
        line.WidthFactor = lineScale;
        line.Points.Add(from);
        for (var i = 1; i < points - 1; i++)
            line.Points.Add(Vector2.Lerp(from, to, i / (points - 1f)) + new Vector2(offsetRange.Draw(), offsetRange.Draw()));
        line.Points.Add(to);
        if (frames.Length == 0) return;
        index = (index + 1) % frames.Length;
        line.Sprite = frames[randomize ? Rng.ForEffects.Next(frames.Length) : index];
    }
}
