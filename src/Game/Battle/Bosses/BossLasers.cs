using System.Collections;

namespace Boss;

/// <summary>A show of beams. However it ends, its beams go out and their sound stops.</summary>
public abstract class BossLaserCombat : BossCombat
{
    private const float ShakeStrength = 0.2f;
    private const int ShakesASecond = 30;
    private SoundController? humming;

    /// <summary>Sounds for as long as the beams burn.</summary>
    public SoundData? laserLoopSfx;

    /// <summary>All that this attack lights up.</summary>
    protected abstract IEnumerable<SceneObject> Lights { get; }

    protected static void Switch(bool on, params ReadOnlySpan<SceneObject> lights)
    {
        foreach (var light in lights)
            if (light.IsAlive()) light.Active = on;
    }

    protected static void DoShakeRender(Transform render, float duration) =>
        render.DoShakePosition(duration, ShakeStrength, Math.Max(1, (int)(ShakesASecond * duration)));

    protected void Hum() => humming = laserLoopSfx?.PlayLoop();

    protected override void ExecuteEndCombat(bool isComplete)
    {
        base.ExecuteEndCombat(isComplete);
        GoOut();
    }

    protected override void OnDestroyed() => GoOut();

    protected void GoOut()
    {
        Switch(false, [.. Lights]);
        humming?.Stop();
        humming = null;
    }
}

/// <summary>Two beams close like scissors, and leave a gap right below him. His blades must glow before.</summary>
public class Boss9_Attack2 : BossLaserCombat
{
    private const float HalfGap = 3f, Stay = 0.75f;

    public required Transform ownerTransform;
    public required SceneObject laserLeft;
    public required SceneObject laserRight;
    public float rotateDuration = 1f;

    protected override IEnumerable<SceneObject> Lights => [laserLeft, laserRight];

    protected override IEnumerator AttackTimeline()
    {
        laserLeft.Transform.Up = -ownerTransform.Right;
        laserRight.Transform.Up = ownerTransform.Right;
        Switch(true, laserLeft, laserRight);
        Hum();
        laserLeft.Transform.DoYRotate((-Transform.Up).Turned(HalfGap), rotateDuration);
        laserRight.Transform.DoYRotate((-Transform.Up).Turned(-HalfGap), rotateDuration);
        yield return new WaitSeconds(rotateDuration + Stay);
    }
}

/// <summary>Two beams that stay where they are on him.</summary>
public class Boss20_Attack2 : BossLaserCombat
{
    public required SceneObject muzzleLeft;
    public required SceneObject laserLeft;
    public required SceneObject muzzleRight;
    public required SceneObject laserRight;
    public float warningDuration = 1f;
    public float laserDuration = 5f;

    protected override IEnumerable<SceneObject> Lights => [muzzleLeft, muzzleRight, laserLeft, laserRight];

    protected override IEnumerator AttackTimeline()
    {
        Switch(true, muzzleLeft, muzzleRight);
        yield return new WaitSeconds(warningDuration);
        Switch(true, laserLeft, laserRight);
        Hum();
        yield return new WaitSeconds(laserDuration);
    }
}

/// <summary>One beam, and a volley beside it.</summary>
public class Boss26_Attack6 : BossLaserCombat
{
    /// <summary>Shakes all the while.</summary>
    public required Transform render;

    public required SceneObject muzzle;
    public required SceneObject laser;
    public required Gun gun;
    public float warningDuration = 1f;
    public float laserDuration = 5f;

    protected override IEnumerable<SceneObject> Lights => [muzzle, laser];

    protected override IEnumerator AttackTimeline()
    {
        Switch(true, muzzle);
        DoShakeRender(render, warningDuration);
        yield return new WaitSeconds(warningDuration);
        Switch(true, laser);
        FireForce(gun);
        DoShakeRender(render, laserDuration);
        Hum();
        yield return new WaitSeconds(laserDuration);
    }
}

/// <summary>Two beams, and a little later a volley between them.</summary>
public class Boss27_Attack7 : BossLaserCombat
{
    /// <summary>Shakes all the while.</summary>
    public required Transform render;

    public required SceneObject muzzleLeft;
    public required SceneObject laserLeft;
    public required SceneObject muzzleRight;
    public required SceneObject laserRight;
    public float warningDuration = 1f;
    public float laserDuration = 5f;
    public float delayFireGunAfterLaser = 1f;
    public List<Gun> listGun = [];

    protected override IEnumerable<SceneObject> Lights => [muzzleLeft, laserLeft, muzzleRight, laserRight];

    protected override IEnumerator AttackTimeline()
    {
        Switch(true, muzzleLeft, muzzleRight);
        DoShakeRender(render, warningDuration);
        yield return new WaitSeconds(warningDuration);
        Switch(true, laserLeft, laserRight);
        this.StartTimer(delayFireGunAfterLaser, () => FireForce(listGun));
        DoShakeRender(render, laserDuration);
        Hum();
        yield return new WaitSeconds(laserDuration);
    }
}

/// <summary>One beam that laps him at an even pace, from the top to the left, while his guns fire.</summary>
public class Boss30_Attack2 : BossLaserCombat
{
    /// <summary>Shakes all the while.</summary>
    public required Transform ownerRenderer;

    /// <summary>The beam stands on it.</summary>
    public required SceneObject rotationPivot;

    public required SceneObject laserMuzzle;
    public required SceneObject laserLine;
    public List<Gun> listGun = [];
    public float warningDuration = 1f;
    public float laserDuration = 5f;
    public int numberRotation = 3;

    protected override IEnumerable<SceneObject> Lights => [laserMuzzle, laserLine];

    protected override IEnumerator AttackTimeline()
    {
        Switch(true, laserMuzzle);
        DoShakeRender(ownerRenderer, warningDuration);
        yield return new WaitSeconds(warningDuration);
        var pivot = rotationPivot.Transform;
        pivot.Up = Vector2.UnitY;
        Switch(true, laserLine);
        pivot.DoRotate(pivot.Rotation + numberRotation * 360f, laserDuration).SetEase(Ease.Linear);
        FireForce(listGun);
        DoShakeRender(ownerRenderer, laserDuration);
        Hum();
        yield return new WaitSeconds(laserDuration);
        GoOut();
        yield return EndOf(listGun);
    }
}
