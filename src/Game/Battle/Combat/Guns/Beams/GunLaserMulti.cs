/*
 * Fires a fan of beams that each hurt the first target they touch, and redraws the fan every
 * frame. The owner's bullet level sets the number of beams: a binding made on awake stores it in
 * currentNumberBarrel, which both firing and drawing read. ExecuteFire deals damage once per shot,
 * while OnGunUpdate moves the lines and hit effects. Both rely on GetBeam and FindHitPoint, so a
 * change there affects damage and visuals together.
 */
namespace Vantoria.Battle;

/// <summary>Laser gun whose damage is divided among a fan of beams.</summary>
public class GunLaserMulti : GunUseBulletData
{
    public readonly record struct BarrelData(int bulletLevel, int numberBarrel);

    public required ObjectAttribute objectAttribute;
    public int targetMask;

    /// <summary>Numbers of beams, each with the bullet level from which it applies, in ascending order.</summary>
    public required List<BarrelData> listBarrelData;

    /// <summary>Distance between neighbouring beams, in units.</summary>
    public float barrelSpace = 0.1f;

    /// <summary>Angle between neighbouring beams, in degrees.</summary>
    public float barrelStepAngle = 2f;

    public float laserWidth = 0.1f;

    /// <summary>One visual per beam. There must be enough for the highest bullet level.</summary>
    public List<GunLaserVfxSimple> listLineLaserVfx = [];

    public int currentNumberBarrel { get; private set; } = 1;

    /// <summary>
    /// Takes the last entry whose level has been reached. With entries (1, 1), (3, 2) and (5, 3),
    /// level 4 stops at the third and gives 2 beams. A level below the first entry gives that
    /// entry's number. The list must not be empty.
    /// </summary>
    public int GetNumberBarrelByBulletLevel()
    {
        var level = objectAttribute.ListAttribute.GetFillValue(AttributeId.BulletLevel);
        var number = listBarrelData[0].numberBarrel;
        foreach (var data in listBarrelData)
        {
            if (data.bulletLevel > level) break;
            number = data.numberBarrel;
        }
        return number;
    }

    protected override void OnGunAwake() => objectAttribute.ListAttribute.BindFillValueForce(AttributeId.BulletLevel, OnBulletLevelChanged);

    protected override void OnGunDestroy() => objectAttribute.ListAttribute.UnbindFillValue(AttributeId.BulletLevel, OnBulletLevelChanged);

    protected override void ExecuteFire()
    {
        var rows = listBulletData;
        // Read once, so that the fan and the damage share stay the same for the whole shot.
        var beams = currentNumberBarrel;
        for (var i = 0; i < rows.Count; i++)
        {
            for (var beam = 0; beam < beams; beam++)
            {
                var (origin, direction) = GetBeam(rows[i], beam, beams);
                if (!FindHitPoint(origin, direction, out var hit)) continue;
                var message = DamageMessageCreator.FillWithPowerLevel(new DamageMessage(), objectAttribute, rows[i].physicDamage);
                // Each hit needs its own message, because it is divided here: 30 damage from 3
                // beams is 10 per beam. The share of a beam that misses is lost.
                message.physicDamage /= beams;
                Beam.Hurt(hit.Collider.Object, message);
            }
        }
        EndFire();
    }

    protected override void OnGunUpdate()
    {
        var rows = listBulletData;
        var beams = Math.Min(currentNumberBarrel, listLineLaserVfx.Count);
        for (var i = 0; i < rows.Count; i++)
        {
            for (var beam = 0; beam < beams; beam++)
            {
                // Uses the full number of beams, not the number of visuals, so that the drawn
                // beams keep the places they have in ExecuteFire.
                var (origin, direction) = GetBeam(rows[i], beam, currentNumberBarrel);
                UpdateLineLaser(listLineLaserVfx[beam], origin, direction);
            }
        }
        for (var i = beams; i < listLineLaserVfx.Count; i++) listLineLaserVfx[i].Object.Active = false;
    }

    private void OnBulletLevelChanged(float level) => currentNumberBarrel = GetNumberBarrelByBulletLevel();

    private bool FindHitPoint(Vector2 origin, Vector2 direction, out CastHit hit) => Beam.Cast(origin, direction, laserWidth, targetMask, out hit);

    private (Vector2 Origin, Vector2 Direction) GetBeam(BulletData row, int beam, int beams)
    {
        // Centres the fan on the row's position and angle. 3 beams give -1, 0 and 1. 2 beams give
        // -0.5 and 0.5, which is 0.05 units and 1 degree to each side with the default spacing.
        var stepsFromMiddle = beam - (beams - 1) / 2f;
        var origin = Transform.TransformPoint(new Vector2(row.posX + barrelSpace * stepsFromMiddle, 0f));
        return (origin, Transform.Up.Rotated(row.angleZ + barrelStepAngle * stepsFromMiddle));
    }

    private void UpdateLineLaser(GunLaserVfxSimple vfx, Vector2 origin, Vector2 direction)
    {
        vfx.Object.Active = true;
        var line = vfx.lineRenderer.Transform;
        // Place the line first, because the end point below is calculated in its local space.
        line.Position = origin;
        line.Up = direction;
        var touches = FindHitPoint(origin, direction, out var hit);
        var end = touches ? Beam.ProjectOnAxis(line, hit.Point) : new Vector2(0f, Beam.Length(origin, direction) + 1f);
        vfx.lineRenderer.SetPoints(Vector2.Zero, end);
        if (vfx.hitEffect is null) return;
        vfx.hitEffect.Object.Active = touches;
        if (touches) vfx.hitEffect.Transform.Position = line.TransformPoint(end);
    }
}

/// <summary>Line and hit effect of one beam of a <see cref="GunLaserMulti"/>.</summary>
public sealed class GunLaserVfxSimple : Component
{
    public required LineRenderer lineRenderer;

    /// <summary>Effect at the hit point. Must be on its own object, because the gun deactivates that object.</summary>
    public ParticleEmitter? hitEffect;
}
