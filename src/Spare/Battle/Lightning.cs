using System.Collections;

namespace Vantoria.Battle;

/// <summary>Stretches one bolt, drawn a unit long to the right of its pivot, between two places.</summary>
public sealed class SimpleLightning : Component
{
    /// <summary>Two places in the parent's space.</summary>
    public void SetLocalPoints(Vector2 startPoint, Vector2 endPoint)
    {
        var way = endPoint - startPoint;
        Transform.LocalPosition = startPoint;
        Transform.LocalRotation = Vector2.UnitX.AngleTo(way);
        Transform.LocalScale = Transform.LocalScale with { X = way.Length() };
    }
}

/// <summary>A jagged, flickering bolt from its own object to another one.</summary>
public class LighteningScript : Component
{
    private int index;

    /// <summary>The one on the same object, or a new one, when none is set.</summary>
    public LineRenderer? lineRenderer;

    public SceneObject? target;

    /// <summary>The bolt's pictures: a sheet cut into its frames.</summary>
    public Sprite[] frames = [];

    /// <summary>How often a second the bolt strikes anew.</summary>
    public float framesPerSecond = 10f;

    /// <summary>Takes the pictures in any order.</summary>
    public bool randomize;

    /// <summary>Points of the line, both ends included.</summary>
    public int points = 5;

    /// <summary>How far the points between the ends jump to each side.</summary>
    public float pointsDisplacement = 0.1f;

    /// <summary>Longer bolts jump further.</summary>
    public bool distanceBasedDisplacement = true;

    /// <summary>The width of the line.</summary>
    public float lineScale = 1f;

    protected override void OnWake()
    {
        lineRenderer ??= Get<LineRenderer>() ?? Object.Add<LineRenderer>();
        lineRenderer.InWorld = true;
        lineRenderer.Width = 1f;
    }

    protected override void OnEnabled()
    {
        lineRenderer!.Enabled = true;
        StartRoutine(StrikeOnAndOn());
    }

    protected override void OnDisabled() => lineRenderer!.Enabled = false;

    private IEnumerator StrikeOnAndOn()
    {
        while (true)
        {
            Strike(lineRenderer!);
            yield return new WaitSeconds(1f / framesPerSecond);
        }
    }

    private void Strike(LineRenderer line)
    {
        line.Points.Clear();
        if (!target.IsAlive()) return;
        var (from, to) = (Transform.Position, target.Transform.Position);
        var jump = distanceBasedDisplacement ? Vector2.Distance(from, to) * pointsDisplacement / points : pointsDisplacement;
        var bend = new FloatRange(-jump, jump);
        line.WidthFactor = lineScale;
        line.Points.Add(from);
        for (var i = 1; i < points - 1; i++)
            line.Points.Add(Vector2.Lerp(from, to, i / (points - 1f)) + new Vector2(bend.Draw(), bend.Draw()));
        line.Points.Add(to);
        if (frames.Length == 0) return;
        index = (index + 1) % frames.Length;
        line.Sprite = frames[randomize ? Rng.Looks.Next(frames.Length) : index];
    }
}
