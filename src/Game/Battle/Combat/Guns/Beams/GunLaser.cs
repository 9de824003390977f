namespace Vantoria.Battle;

/// <summary>Laser gun with a straight beam. Each shot is one tick of damage.</summary>
public class GunLaser : GunUseBulletData
{
    private readonly List<CastHit> hits = [];
    private readonly List<SceneObject> targets = [];

    public required ObjectAttribute objectAttribute;
    public bool laserThroughTarget;
    public int targetLayer;

    /// <summary>Called after every damage tick, even if nothing was hit.</summary>
    public Action? onFire;

    public SceneObject? FindTarget(float laserSize) =>
        Beam.Cast(Transform.Position, Transform.Up, laserSize / 5f, targetLayer, out var hit) ? hit.Collider.Object : null;

    /// <summary>Returns everything in the beam's path, nearest first. The next call reuses the list.</summary>
    public List<SceneObject> FindListTarget(float laserSize)
    {
        Beam.CastAll(Transform.Position, Transform.Up, laserSize / 5f, targetLayer, hits);
        targets.Clear();
        foreach (var hit in hits) targets.Add(hit.Collider.Object);
        return targets;
    }

    protected override void ExecuteFire()
    {
        var rows = listBulletData;
        for (var i = 0; i < rows.Count; i++)
        {
            // All rows of bullet data share one beam. If one row misses, so do the others.
            if (!Hurt(rows[i])) break;
        }
        EndFire();
    }

    protected override void OnEngineStart(EngineParameters parameters)
    {
        base.OnEngineStart(parameters);
        onFire?.Invoke();
    }

    private bool Hurt(BulletData row)
    {
        targets.Clear();
        if (laserThroughTarget) FindListTarget(row.size);
        else if (FindTarget(row.size) is { } first) targets.Add(first);
        if (targets.Count == 0) return false;

        var message = DamageMessageCreator.FillWithPowerLevel(new DamageMessage(), objectAttribute, row.physicDamage);
        for (var i = 0; i < targets.Count; i++) Beam.Hurt(targets[i], message);
        return true;
    }
}

/// <summary>Draws the beam of a laser gun and the effects at the points it hits.</summary>
public sealed class GunLaserVFX : Component
{
    private readonly List<CastHit> hits = [];
    private float lastTimeGunFire = -999f;
    private bool vfxActive = true;

    public required GunLaser gunLaser;

    /// <summary>Index of the row of bullet data that contains the beam's width (<see cref="BulletData.size"/>).</summary>
    public int bulletDataIndex;

    /// <summary>Muzzle effect. Needs its own object, which is deactivated together with the beam.</summary>
    public ParticleEmitter? muzzleVfx;

    public required Transform hitEffectVfxContainer;
    public required Template<ParticleEmitter> hitEffectVfxTemplate;

    /// <summary>Line of the beam. Set its <see cref="LineRenderer.Width"/> to 1, because the gun multiplies it by the beam's width.</summary>
    public required LineRenderer laserLine;

    public bool alwaysShowLaserLine = true;

    /// <summary>Seconds that the beam stays visible after a damage tick, unless <see cref="alwaysShowLaserLine"/> is true.</summary>
    public float laserLineShowDuration = 0.5f;

    public List<ParticleEmitter> listHitEffectVfx { get; } = [];

    public void SetVfxActive(bool active)
    {
        vfxActive = active;
        if (muzzleVfx is not null) muzzleVfx.Object.Active = active;
        laserLine.Object.Active = active;
    }

    protected override void OnWake() => gunLaser.onFire += OnGunFire;

    protected override void OnUpdate()
    {
        if (!alwaysShowLaserLine && Time.Now - lastTimeGunFire > laserLineShowDuration) SetVfxActive(false);
        if (bulletDataIndex >= gunLaser.listBulletData.Count) return;
        var size = gunLaser.listBulletData[bulletDataIndex].size;

        FindHits(size * 0.25f);
        var line = laserLine.Transform;
        var through = gunLaser.laserThroughTarget || hits.Count == 0;
        laserLine.WidthFactor = size;
        var end = through ? new Vector2(0f, Beam.Length(Transform.Position, Transform.Up) + 1f) : Beam.ProjectOnAxis(line, hits[0].Point);
        laserLine.SetPoints(Vector2.Zero, end);
        if (muzzleVfx is not null) muzzleVfx.Transform.LocalScale = new Vector2(size * 2.5f);

        Beam.Show(listHitEffectVfx, vfxActive ? hits.Count : 0, hitEffectVfxTemplate, hitEffectVfxContainer.Object);
        for (var i = 0; i < listHitEffectVfx.Count; i++)
        {
            var effect = listHitEffectVfx[i].Transform;
            effect.LocalScale = new Vector2(size * 1.5f);
            if (i < hits.Count) effect.Position = line.TransformPoint(Beam.ProjectOnAxis(line, hits[i].Point));
        }
    }

    private void FindHits(float radius)
    {
        if (gunLaser.laserThroughTarget)
        {
            Beam.CastAll(Transform.Position, Transform.Up, radius, gunLaser.targetLayer, hits);
            return;
        }
        hits.Clear();
        if (Beam.Cast(Transform.Position, Transform.Up, radius, gunLaser.targetLayer, out var hit)) hits.Add(hit);
    }

    private void OnGunFire()
    {
        lastTimeGunFire = Time.Now;
        SetVfxActive(true);
    }
}
