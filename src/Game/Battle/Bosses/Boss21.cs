using System.Collections;

namespace Boss;

/// <summary>Gathers bullets at one point, then fires them one after another in all directions.</summary>
public class Boss21_Attack1 : BossCombat
{
    private const float BulletDamage = 10f, BulletSeconds = 15f;

    public required ObjectAttribute objectAttribute;
    public int numberWave = 3;
    public float restTimeBetweenWave = 0.25f;
    public int numberBullet = 25;
    public float restTimeBetweenBullet = 0.1f;
    public float bulletSpeed = 7f;
    public required Template<Bullet> bulletTemplate;
    public float moveToPreparePosDuration = 1f;

    /// <summary>Seconds from spawning the bullets of a wave to firing the first one.</summary>
    public float waitAtPreparePosDuration = 1.5f;

    public float fromAngle;
    public float toAngle = 360f;

    public SoundData? shotSFX;

    private Pool<Bullet> BulletPool => PoolManager.Instance.GetOrCreatePool(bulletTemplate);

    /// <summary>Point where the bullets gather, in the centre of the screen's lower half.</summary>
    public static Vector2 PreparePos =>
        // CameraSizeY is half the screen's height.
        ScreenInWorld.Instance.BottomMiddle + new Vector2(0f, 0.5f * ScreenInWorld.Instance.CameraSizeY);

    /// <summary>Starts without a delay, because the gathering bullets are warning enough.</summary>
    protected override void ExecuteStartCombat(bool useDelayStart) => base.ExecuteStartCombat(useDelayStart: false);

    protected override IEnumerator AttackTimeline()
    {
        var waves = new List<Routine>();
        for (var i = 0; i < numberWave; i++)
        {
            waves.Add(StartRoutine(ExecuteFireOnOneWave()));
            if (restTimeBetweenWave > 0f) yield return new WaitSeconds(restTimeBetweenWave);
        }
        foreach (var wave in waves) yield return wave;
    }

    private IEnumerator ExecuteFireOnOneWave()
    {
        var gatherPoint = PreparePos;
        var wave = new List<Bullet>(numberBullet);
        for (var i = 0; i < numberBullet; i++) Gather(gatherPoint, wave);
        yield return new WaitSeconds(waitAtPreparePosDuration);
        var gathered = wave.ToArray();
        for (var i = 0; i < gathered.Length; i++)
        {
            var angle = fromAngle + BurstProgress.Of(i, gathered.Length) * (toAngle - fromAngle);
            if (wave.Contains(gathered[i]))
            {
                gathered[i].Fire(Transform.Up.Rotated(angle));
                shotSFX?.PlayIfNotInFrame(gatherPoint);
            }
            if (restTimeBetweenBullet > 0f) yield return new WaitSeconds(restTimeBetweenBullet);
        }
    }

    private void Gather(Vector2 gatherPoint, List<Bullet> wave)
    {
        var bullet = BulletPool.Load(Transform.Position, objectAttribute, BulletDamage, bulletSpeed);
        BulletPool.PutIn(bullet, BulletSeconds, timeScale: true);
        bullet.Transform.Up = gatherPoint - Transform.Position;
        var move = bullet.Transform.DoMove(gatherPoint, moveToPreparePosDuration);
        wave.Add(bullet);
        // Stop moving the bullet when it returns to the pool, because another shooter may reuse it.
        bullet.onBackInPoolOnce = _ =>
        {
            move.Kill();
            wave.Remove(bullet);
        };
    }
}

public class Boss21_Attack2 : BossCombat_JustFire;
public class Boss21_Attack3 : BossCombat_JustFire;
public class Boss21_Attack4 : BossCombat_JustFire;
public class Boss21_Attack5 : BossCombat_AimThenFireAdvanced;
public class Boss21_Attack6 : BossCombat_JustFireAdvanced;
