namespace Vantoria.Battle;

/// <summary>Gun that fires a ring of evenly spaced bullets for each row of its bullet data.</summary>
public class GunRadiateBullet : GunBulletNormal
{
    public int numberBulletPerFire = 10;

    protected override void FireRow(BulletData row)
    {
        for (var i = 0; i < numberBulletPerFire; i++)
            FireBullet(row, row.GetWorldPosition(Transform), row.GetDirectionUp(Transform).Rotated(360f / numberBulletPerFire * i));
    }
}

/// <summary>Gun that fires each bullet at a random angle. Ignores the angles in the bullet data.</summary>
public class GunGatlingBullet : GunBulletNormal
{
    /// <summary>Maximum deviation to each side, in degrees.</summary>
    public float angleZRandom = 10f;

    public int numberBulletPerBulletData = 3;

    /// <summary>Height of the range within which each bullet is randomly moved up or down when it is fired.</summary>
    public float maxOffsetBetweenBullet = 0.2f;

    protected override void FireRow(BulletData row)
    {
        for (var i = 0; i < numberBulletPerBulletData; i++)
        {
            var offset = Rng.Range(-maxOffsetBetweenBullet / 2f, maxOffsetBetweenBullet / 2f);
            var direction = Transform.Up.Rotated(Rng.Range(-angleZRandom, angleZRandom));
            FireBullet(row, row.GetWorldPosition(Transform) + new Vector2(0f, offset), direction);
        }
    }
}

/// <summary>Gun whose bullets each home in on a random target on the screen.</summary>
public class GunHomingBullet : GunBulletNormal
{
    public int targetLayer;

    public SceneObject? FindTarget() => ScreenInWorld.Instance.FindOneInScreen(targetLayer);

    protected override void FireRow(BulletData row) =>
        FireBullet(row, row.GetWorldPosition(Transform), row.GetDirectionUp(Transform), FindTarget());
}

/// <summary>Gun whose bullets first move next to a target, then fly upwards.</summary>
public class GunMoveBulletToTargetPosition : GunBulletNormal
{
    public required TargetSensorOnScreen sensorTarget;

    /// <summary>Maximum distance from the target at which a bullet starts to fly upwards. The position is random.</summary>
    public float randomOffsetRadius = 1.5f;

    protected override void FireRow(BulletData row)
    {
        var bullet = TakeBullet(row, row.GetWorldPosition(Transform));
        bullet.bulletSpeed = 0f;
        this.BulletPool.PutIn(bullet, bulletTimeOut, timeScale: true);

        var destination = FindDestination();
        var duration = row.speed > 0f ? Vector2.Distance(Transform.Position, destination) / row.speed : 0f;
        var move = bullet.Transform.DoMove(destination, duration).SetEase(Ease.Linear);
        bullet.onBackInPoolOnce = _ => move.Kill();
        move.OnComplete(() =>
        {
            bullet.onBackInPoolOnce = null;
            bullet.Fire(Vector2.UnitY);
        });
    }

    private Vector2 FindDestination()
    {
        var screen = ScreenInWorld.Instance;
        if (sensorTarget.FindTarget() is not { } target)
            return new Vector2(Rng.Range(screen.minPosX + 1f, screen.maxPosX - 1f), Rng.Range(screen.Center.Y + 1f, screen.maxPosY - 1f));
        return screen.ClampPosInScreen(target.Transform.Position + Rng.InCircle(randomOffsetRadius), 0.5f);
    }
}
