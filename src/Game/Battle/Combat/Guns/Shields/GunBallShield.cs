namespace Vantoria.Battle;

/// <summary>Surrounds its owner with a turning ring of balls, and builds a new ring some time after the last ball is gone.</summary>
public class GunBallShield : GunBulletNormal
{
    private const float SpreadDuration = 0.5f;
    private readonly Action<Bullet> letGo;

    public GunBallShield() => letGo = LetGo;

    public float fireTimeAfterAllBallDestroyed = 5f;
    public float ballDistance = 3f;

    /// <summary>Carries the balls and turns with them.</summary>
    public required Transform ballContainer;

    /// <summary>Degrees a second.</summary>
    public float ballContainerRotateSpeed = 50f;

    /// <summary>The balls that are left.</summary>
    public List<Bullet> listCurrentBullet { get; } = [];

    /// <summary>None while a ring is alive.</summary>
    public float? lastTimeAllBulletDestroyed { get; private set; }

    private bool IsRingDue => lastTimeAllBulletDestroyed is { } since && Time.Now - since > fireTimeAfterAllBallDestroyed;

    /// <summary>Balls stay for good, so automatic fire must not add ring to ring.</summary>
    public override bool IsCanFire() => IsRingDue && base.IsCanFire();

    protected override void OnGunStart()
    {
        // The first ring comes at once, unless it was forced already.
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

    /// <summary>A ball stays until it hits something: nothing calls it back.</summary>
    private void AddBall(BulletData row, float angle)
    {
        var ball = TakeBullet(row, ballContainer.Position);
        ball.Object.SetParent(ballContainer.Object);
        ball.Transform.LocalPosition = Vector2.Zero;
        ball.Transform.DoLocalMove(Transform.Up.Rotated(angle) * ballDistance, SpreadDuration);
        ball.bulletSpeed = 0f;
        ball.Fire(row.GetDirectionUp(Transform));
        ball.onBackInPoolOnce = letGo;
        listCurrentBullet.Add(ball);
    }

    // The next gun that takes the ball must not find it turning with this ring.
    private void LetGo(Bullet ball)
    {
        ball.Transform.KillTweens();
        ball.Object.SetParent(null);
        listCurrentBullet.Remove(ball);
    }
}

/// <summary>A ring that spends its balls one by one: each is where another gun fires its next shot from.</summary>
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
