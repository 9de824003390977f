using System.Collections;

namespace Vantoria.Battle;

/// <summary>Gun that fires bursts of several salvos. The angle can sweep from salvo to salvo.</summary>
public class GunMultiFireBullet : GunBulletNormal
{
    /// <summary>Number of salvos per second during a burst. At 0, one salvo is fired per frame.</summary>
    public float childFireRate = 5f;

    public int numberBulletPerFire = 5;
    public GunRotateConfig rotateConfig = new();

    public Vector2 CalculateFireDirection(BulletData row, float progress) =>
        Transform.Up.Rotated(row.angleZ + rotateConfig.EvaluateAngle(progress));

    public void FireOneBulletToDirection(BulletData row, Vector2 direction) => FireBullet(row, row.GetWorldPosition(Transform), direction);

    protected override void ExecuteFire() => RunVolley(FireTimeline());

    /// <param name="index">Index of the row in the gun's bullet data.</param>
    protected virtual void FireRowToDirection(BulletData row, int index, Vector2 direction) => FireOneBulletToDirection(row, direction);

    private IEnumerator FireTimeline()
    {
        var rows = listBulletData;
        var gap = VolleyGap(childFireRate);
        rotateConfig.StarCycle();
        for (var i = 0; i < numberBulletPerFire; i++)
        {
            var progress = BurstProgress.Of(i, numberBulletPerFire);
            for (var k = 0; k < rows.Count; k++) FireRowToDirection(rows[k], k, CalculateFireDirection(rows[k], progress));
            PlayFX();
            yield return gap;
        }
    }
}

/// <summary>Gun that fires bursts of curving bullets.</summary>
public class GunMultiFireBulletCurve : GunMultiFireBullet
{
    public bool overrideBulletRotateSpeed;

    /// <summary>Turn rates in degrees per second, one for each row of bullet data. They override the turn rates of the bullets.</summary>
    public List<float> listBulletRotateSpeedOverride = [];

    protected override void FireRowToDirection(BulletData row, int index, Vector2 direction)
    {
        var bullet = TakeBullet(row, row.GetWorldPosition(Transform));
        if (overrideBulletRotateSpeed && index < listBulletRotateSpeedOverride.Count && bullet is CurveBullet curve)
            curve.rotateSpeed = listBulletRotateSpeedOverride[index];
        this.Launch(bullet, direction);
    }
}

/// <summary>Gun that fires fans of bullets, one after another. Each row of bullet data defines one fan.</summary>
public class GunMultiBarrelBullet : GunBulletNormal
{
    /// <summary>Number of bullet fans per second during a burst. At 0, one fan is fired per frame.</summary>
    public float childFireRate = 5f;

    public int numberBarrel = 5;

    /// <summary>Degrees between two neighbouring bullets of the fan.</summary>
    public float stepAngle = 10f;

    protected override void ExecuteFire() => RunVolley(FireTimeline());

    private IEnumerator FireTimeline()
    {
        var rows = listBulletData;
        var gap = VolleyGap(childFireRate);
        for (var i = 0; i < rows.Count; i++)
        {
            var middle = rows[i].GetDirectionUp(Transform);
            for (var j = 0; j < numberBarrel; j++)
                FireBullet(rows[i], rows[i].GetWorldPosition(Transform), middle.Rotated(stepAngle * (j - (numberBarrel - 1) / 2f)));
            PlayFX();
            yield return gap;
        }
    }
}
