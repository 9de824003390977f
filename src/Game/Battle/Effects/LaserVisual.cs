namespace Vantoria.Battle;

public enum SizeType
{
    Fixed = 0,
    RelativeWithCore = 1,
}

public readonly record struct SizeData(SizeType sizeType, float sizeValue)
{
    public static readonly SizeData Core = new(SizeType.RelativeWithCore, 1f);

    public float GetSize(float sizeCore) => sizeType == SizeType.RelativeWithCore ? sizeValue * sizeCore : sizeValue;
}

/// <summary>Draws a beam along the object's up axis, and finds the objects in its path.</summary>
public sealed class LaserVisual : Component
{
    private readonly List<CastHit> hits = [];
    private readonly List<Collider> colliders = [];
    private readonly List<Transform> targets = [];
    private float lastTimeDraw = -999f;

    /// <summary>Line of the beam, on its own child object. Its <see cref="LineRenderer.Width"/> must be 1.</summary>
    public required LineRenderer lineRenderer;

    /// <summary>Muzzle effect. Needs its own child object, which is deactivated while the beam is hidden.</summary>
    public ParticleEmitter? muzzleVfx;

    /// <summary>Effect shown at each object that the beam touches.</summary>
    public Template<ParticleEmitter>? hitPointVfxModel;

    /// <summary>Seconds for which the beam stays visible after each call of <see cref="Draw"/>.</summary>
    public float displayTimePerDraw = 0.25f;

    public bool autoDraw;
    public int targetLayerMask;

    /// <summary>True if the beam passes through the objects that it touches.</summary>
    public bool throughTarget;

    /// <summary>Local position where the drawn beam starts. The hit test ignores it.</summary>
    public Vector2 drawnStart;

    public float sizeCore = 1f;
    public SizeData raycastSize = SizeData.Core;
    public SizeData lineRendererSize = SizeData.Core;
    public SizeData muzzleSize = SizeData.Core;
    public SizeData hitPointSize = SizeData.Core;

    public List<ParticleEmitter> listHitPointVfx { get; } = [];

    /// <summary>Ray length that is enough to cross the whole play area.</summary>
    public float RaycastLength => 2f * ScreenInWorld.Instance.CameraSizeX + 2f * ScreenInWorld.Instance.CameraSizeY;

    public void Draw()
    {
        lastTimeDraw = Time.Now;
        Show(true);
    }

    /// <summary>Returns the objects that the beam touches, in a list that the next call reuses. Null or empty if there are none.</summary>
    public List<Transform>? FindTarget()
    {
        var radius = raycastSize.GetSize(sizeCore) * 0.5f;
        targets.Clear();
        return throughTarget ? FindAll(radius) : FindFirst(radius);
    }

    public void UpdateSize()
    {
        lineRenderer.WidthFactor = lineRendererSize.GetSize(sizeCore);
        if (muzzleVfx is not null)
        {
            muzzleVfx.Transform.LocalPosition = drawnStart;
            muzzleVfx.Transform.LocalScale = new Vector2(muzzleSize.GetSize(sizeCore));
        }
        var hitScale = new Vector2(hitPointSize.GetSize(sizeCore));
        foreach (var effect in listHitPointVfx) effect.Transform.LocalScale = hitScale;
    }

    public Tween DoSizeCore(float endValue, float duration) =>
        Tweens.To(this, static x => x.sizeCore, static (x, v) => x.sizeCore = v, endValue, duration);

    // The beam may still show its last shot, if the object was deactivated during it.
    protected override void OnEnabled() => Hide();

    protected override void OnUpdate()
    {
        if (autoDraw) Draw();
        if (Time.Now - lastTimeDraw > displayTimePerDraw) Hide();
        else UpdateDisplay();
    }

    private void UpdateDisplay()
    {
        Show(true);
        var touched = FindTarget();
        var count = touched?.Count ?? 0;
        Beam.Show(listHitPointVfx, count, hitPointVfxModel, Object);
        var end = 0f;
        for (var i = 0; i < count; i++)
        {
            var onBeam = Beam.ProjectOnAxis(Transform, touched![i].Position);
            if (i < listHitPointVfx.Count) listHitPointVfx[i].Transform.LocalPosition = onBeam;
            end = MathF.Max(end, onBeam.Y);
        }
        lineRenderer.SetPoints(drawnStart, new Vector2(0f, throughTarget || count == 0 ? RaycastLength : end));
        UpdateSize();
    }

    private List<Transform>? FindAll(float radius)
    {
        Contacts.CastCircleAll(Transform.Position, radius, Transform.Up, RaycastLength, targetLayerMask, hits);
        if (hits.Count == 0) return null;
        foreach (var hit in hits)
            if (ScreenInWorld.Instance.IsInScreen(hit.Point)) targets.Add(hit.Collider.Transform);
        return targets;
    }

    /// <summary>Returns all objects at the point of the beam's first hit. Null if the beam hits nothing.</summary>
    private List<Transform>? FindFirst(float radius)
    {
        if (!Contacts.CastCircle(Transform.Position, radius, Transform.Up, RaycastLength, targetLayerMask, out var hit)) return null;
        Contacts.FindInCircle(Transform.TransformPoint(Beam.ProjectOnAxis(Transform, hit.Point)), radius, targetLayerMask, colliders);
        if (colliders.Count == 0) return null;
        foreach (var collider in colliders)
            if (ScreenInWorld.Instance.IsInScreen(collider.Transform.Position)) targets.Add(collider.Transform);
        return targets;
    }

    private void Hide()
    {
        Show(false);
        Beam.Show(listHitPointVfx, 0, null, Object);
    }

    private void Show(bool on)
    {
        lineRenderer.Object.Active = on;
        if (muzzleVfx is not null) muzzleVfx.Object.Active = on;
    }
}
