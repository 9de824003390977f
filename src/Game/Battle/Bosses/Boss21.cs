using System.Collections;

namespace Boss;

/// <summary>Waves of bullets gather low in the middle of the screen and are let go there, one after another, all around.</summary>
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

    /// <summary>From the making of a wave to its release.</summary>
    public float waitAtPreparePosDuration = 1.5f;

    public float fromAngle;
    public float toAngle = 360f;

    /// <summary>Heard where they gather, with each that is let go.</summary>
    public SoundData? shotSFX;

    private Pool<Bullet> BulletPool => PoolManager.Instance.GetOrCreatePool(bulletTemplate);

    /// <summary>Where they gather.</summary>
    public static Vector2 PreparePos => ScreenInWorld.Instance.BottomMiddle + new Vector2(0f, 0.5f * ScreenInWorld.Instance.CameraSizeY);

    /// <summary>The gathering is warning enough: there is no delay before it.</summary>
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
        var meeting = PreparePos;
        var wave = new List<Bullet>(numberBullet);
        for (var i = 0; i < numberBullet; i++) Gather(meeting, wave);
        yield return new WaitSeconds(waitAtPreparePosDuration);
        var gathered = wave.ToArray();
        for (var i = 0; i < gathered.Length; i++)
        {
            var angle = fromAngle + BurstProgress.Of(i, gathered.Length) * (toAngle - fromAngle);
            if (wave.Contains(gathered[i]))
            {
                gathered[i].Fire(Transform.Up.Rotated(angle));
                shotSFX?.PlayIfNotInFrame(meeting);
            }
            if (restTimeBetweenBullet > 0f) yield return new WaitSeconds(restTimeBetweenBullet);
        }
    }

    private void Gather(Vector2 meeting, List<Bullet> wave)
    {
        var bullet = BulletPool.Load(Transform.Position, objectAttribute, BulletDamage, bulletSpeed);
        BulletPool.PutIn(bullet, BulletSeconds, timeScale: true);
        bullet.Transform.Up = meeting - Transform.Position;
        var move = bullet.Transform.DoMove(meeting, moveToPreparePosDuration);
        wave.Add(bullet);
        // Whoever gets one that ended on its way must find it still, and out of this wave.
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
