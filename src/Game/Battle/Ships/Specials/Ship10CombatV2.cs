using System.Collections;

namespace Vantoria.Battle;

/// <summary>Main attack of the tenth ship. It consists of four patterns that run in parallel.</summary>
public sealed class Ship10CombatV2 : ShipCombat
{
    private const int HitsOfFirstStep = 6;
    private const float SecondStepDuration = 3f, PauseAfterSecondStep = 2f;
    private const float BeamSize = 2f, BeamGrowSeconds = 2f, BeamHoldSeconds = 6f;
    private const float LasersSpreadDuration = 0.75f, RestBeforeBall = 2f, SideLasersDuration = 5f;

    private readonly List<Vector2> listGunLaserInitPos = [];
    private readonly List<Tween> spreadTweens = [];
    private readonly List<Tween> beamTweens = [];
    private Routine? crAttack1, crAttack1Step, crAttack2, crAttack3;
    private SoundController? attack1Sound, attack3Sound;
    private int step1GunHitCount;

    public required ObjectAttribute objectAttribute;
    public required GunLaserAim step1Gun;
    public required GunLaserV2 step2Gun;

    /// <summary>Gun for the huge beam that is fired while the super power is active.</summary>
    public required GunLaserV2 step3Gun;

    public required SoundData attack1Loop;
    public required Gun attack2Gun;
    public float attack2GunRandomRadius = 0.35f;
    public required Sprite spriteBallNormal;
    public required Sprite spriteBallAttack;
    public List<SpriteRenderer> listBallSpriteRenderer = [];
    public List<GunLaserV2> listGunLaser = [];
    public required SoundData attack3Load;
    public required SoundData attack3Loop;
    public required Ship10Attack4 attack4;

    private bool HasSuperPower => objectAttribute.ListAttribute.GetAttribute(AttributeId.BulletLevel)?.OverrideFillValue is not null;

    protected override void OnWake()
    {
        attack4.autoFire = false;
        foreach (var laser in listGunLaser)
        {
            listGunLaserInitPos.Add(laser.Transform.LocalPosition);
            laser.Transform.LocalPosition = Vector2.Zero;
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        step1Gun.onHitTarget += () => step1GunHitCount++;
    }

    // Restarts the attacks, because deactivating the ship stopped their coroutines.
    protected override void OnEnabled()
    {
        if (!IsRunning) return;
        ExecuteEndCombat(true);
        ExecuteStartCombat(false);
    }

    protected override void OnDisabled()
    {
        attack1Sound?.Stop();
        attack3Sound?.Stop();
    }

    protected override void OnDestroyed()
    {
        if (IsRunning) ExecuteEndCombat(false);
    }

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        // If the ship is inactive, the attacks start when it is activated.
        if (!IsActiveAndEnabled) return;
        crAttack1 = StartRoutine(Attack1());
        crAttack2 = StartRoutine(Attack2());
        crAttack3 = StartRoutine(Attack3());
        ResetBalls();
        for (var i = 0; i < listGunLaser.Count; i++)
            spreadTweens.Add(listGunLaser[i].Transform.DoLocalMove(listGunLaserInitPos[i], LasersSpreadDuration).SetEase(Ease.OutSine));
        attack2Gun.autoFire = attack4.autoFire = true;
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        Log.Info("Ship 10 Stop Combat", this);
        foreach (var routine in (ReadOnlySpan<Routine?>)[crAttack1, crAttack1Step, crAttack2, crAttack3]) routine?.Stop();
        KillAll(spreadTweens);
        KillAll(beamTweens);
        attack1Sound?.Stop();
        attack3Sound?.Stop();
        ShowLaser(null);
        SetSideLasers(false);
        ResetBalls();
        attack2Gun.autoFire = attack4.autoFire = false;
    }

    // Fires aimed lasers. While the super power is active, one huge beam replaces them.
    private IEnumerator Attack1()
    {
        while (true)
        {
            crAttack1Step = StartRoutine(NormalStep());
            while (!HasSuperPower) yield return null;
            crAttack1Step.Stop();
            ShowLaser(step3Gun);
            GrowBeam();
            while (HasSuperPower) yield return null;
            ShowLaser(null);
        }
    }

    private IEnumerator NormalStep()
    {
        while (true)
        {
            step1GunHitCount = 0;
            ShowLaser(step1Gun);
            while (step1GunHitCount < HitsOfFirstStep) yield return null;
            var betweenHits = 1f / step1Gun.fireRate;
            yield return new WaitSeconds(betweenHits);
            ShowLaser(step2Gun);
            yield return new WaitSeconds(SecondStepDuration);
            ShowLaser(null);
            yield return new WaitSeconds(betweenHits + PauseAfterSecondStep);
        }
    }

    private void GrowBeam()
    {
        KillAll(beamTweens);
        foreach (var visual in step3Gun.ListLaserVisual)
        {
            visual.sizeCore = 0f;
            visual.UpdateSize();
            beamTweens.Add(UpAndDown(visual.DoSizeCore(BeamSize, BeamGrowSeconds), visual.DoSizeCore(0f, BeamGrowSeconds)));
        }
        attack1Sound?.Stop();
        attack1Sound = attack1Loop.PlayLoop();
        if (attack1Sound?.AudioSource is not { } source) return;
        source.Volume = 0f;
        var sound = attack1Sound;
        beamTweens.Add(UpAndDown(Fade(source, 1f), Fade(source, 0f)).OnComplete(sound.Stop));
    }

    // Fires shots from alternating sides of the ship.
    private IEnumerator Attack2()
    {
        for (var x = -attack2GunRandomRadius; ; x = -x)
        {
            attack2Gun.Transform.LocalPosition = new Vector2(x, 0f);
            yield return new WaitSeconds(attack2Gun.fireRate > 0f ? 1f / attack2Gun.fireRate : 0f);
        }
    }

    // Fires the lasers that are mounted on the ship's sides.
    private IEnumerator Attack3()
    {
        while (true)
        {
            foreach (var ball in listBallSpriteRenderer)
            {
                yield return new WaitSeconds(RestBeforeBall);
                ball.Sprite = spriteBallAttack;
            }
            var chargeSeconds = attack3Load.Play()?.Length ?? 0f;
            // The balls blink faster and faster until the lasers fire.
            for (var end = Time.Now + chargeSeconds; Time.Now < end;)
            {
                yield return new WaitSeconds((end - Time.Now) * 0.2f);
                foreach (var ball in listBallSpriteRenderer) ball.Enabled = !ball.Enabled;
            }
            foreach (var ball in listBallSpriteRenderer) ball.Enabled = true;
            SetSideLasers(true);
            attack3Sound = attack3Loop.PlayLoop();
            yield return new WaitSeconds(SideLasersDuration);
            attack3Sound?.Stop();
            SetSideLasers(false);
            foreach (var ball in listBallSpriteRenderer) ball.Sprite = spriteBallNormal;
        }
    }

    /// <summary>Activates the given laser and deactivates the other two. Null deactivates all three.</summary>
    private void ShowLaser(Gun? shown)
    {
        foreach (var gun in (ReadOnlySpan<Gun>)[step1Gun, step2Gun, step3Gun]) gun.Object.Active = gun == shown;
    }

    private void ResetBalls()
    {
        foreach (var ball in listBallSpriteRenderer) (ball.Enabled, ball.Sprite) = (true, spriteBallNormal);
    }

    private void SetSideLasers(bool on)
    {
        foreach (var laser in listGunLaser) laser.autoFire = on;
    }

    private static Sequence UpAndDown(Tween up, Tween down) =>
        new Sequence().Append(up.SetEase(Ease.Linear)).AppendInterval(BeamHoldSeconds).Append(down.SetEase(Ease.Linear));

    private static Tween Fade(SoundSource source, float volume) =>
        Tweens.To(source, static x => x.Volume, static (x, value) => x.Volume = value, volume, BeamGrowSeconds);

    private static void KillAll(List<Tween> tweens)
    {
        foreach (var tween in tweens) tween.Kill();
        tweens.Clear();
    }
}
