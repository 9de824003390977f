namespace Vantoria.Battle;

/// <summary>Gun that surrounds its owner with a rotating ring of balls.</summary>
public class GunBallShield : GunBulletNormal
{
    private const float SpreadDuration = 0.5f;
    private readonly Action<Bullet> detachBall;

    public GunBallShield() => detachBall = DetachBall;

    public float fireTimeAfterAllBallDestroyed = 5f;
    public float ballDistance = 3f;

    /// <summary>Rotating parent of the balls.</summary>
    public required Transform ballContainer;

    /// <summary>Rotation speed in degrees per second.</summary>
    public float ballContainerRotateSpeed = 50f;

    /// <summary>Balls left in the ring.</summary>
    public List<Bullet> listCurrentBullet { get; } = [];

    /// <summary>Time at which the last ball was destroyed. Null while a ring of balls exists.</summary>
    public float? lastTimeAllBulletDestroyed { get; private set; }

    private bool IsRingDue => lastTimeAllBulletDestroyed is { } since && Time.Now - since > fireTimeAfterAllBallDestroyed;

    /// <summary>True only if a new ring is due. Without this check, automatic fire would keep adding rings.</summary>
    public override bool IsCanFire() => IsRingDue && base.IsCanFire();

    protected override void OnGunStart()
    {
        // Unless FireForce has already created a ring of balls, pretend that one was destroyed long ago, so that the first appears at once.
        if (FindBall() is null) lastTimeAllBulletDestroyed = -fireTimeAfterAllBallDestroyed;
    }

    protected override void OnGunUpdate()
    {
        if (IsRingDue) FireForce();
        else if (lastTimeAllBulletDestroyed is null && FindBall() is null) lastTimeAllBulletDestroyed = Time.Now;
        ballContainer.LocalRotation += ballContainerRotateSpeed * Time.Delta;
    }

    protected override void ExecuteFire()
    {
        var rows = listBulletData;
        lastTimeAllBulletDestroyed = null;
        for (var i = 0; i < rows.Count; i++) AddBall(rows[i], 360 / rows.Count * i);
        EndFire();
        PlayFX();
    }

    protected Bullet? FindBall()
    {
        foreach (var ball in listCurrentBullet)
            if (ball.IsAlive() && ball.Object.Active) return ball;
        return null;
    }

    /// <summary>Adds a ball to the ring. It has no timeout and stays until it hits something.</summary>
    private void AddBall(BulletData row, float angle)
    {
        var ball = TakeBullet(row, ballContainer.Position);
        // Keep the local scale: the ship is still enlarged when it enters a battle, and its balls must shrink with it.
        ballContainer.Object.Add(ball.Object);
        ball.Transform.LocalPosition = Vector2.Zero;
        ball.Transform.DoLocalMove(Transform.Up.Rotated(angle) * ballDistance, SpreadDuration);
        ball.bulletSpeed = 0f;
        ball.Fire(row.GetDirectionUp(Transform));
        ball.onBackInPoolOnce = detachBall;
        listCurrentBullet.Add(ball);
    }

    // Detaches a ball that returns to the pool, because another gun may reuse it.
    private void DetachBall(Bullet ball)
    {
        ball.Transform.KillTweens();
        ball.Object.SetParent(null);
        listCurrentBullet.Remove(ball);
    }
}

/// <summary>Ball shield whose balls are also the ammunition of <see cref="gunSkill"/>. Each shot uses up one ball.</summary>
public class GunBallShieldFireSkill : GunBallShield
{
    public required Gun gunSkill;

    protected override void ExecuteFire()
    {
        base.ExecuteFire();
        gunSkill.lastTimeEndFire = Time.Now;
    }

    protected override void OnGunUpdate()
    {
        base.OnGunUpdate();
        if (!gunSkill.IsCanFire() || FindBall() is not { } ball) return;
        gunSkill.Transform.Position = ball.Transform.Position;
        gunSkill.Fire();
        gunSkill.EndFire();
        ball.DestroyBullet();
    }
}
