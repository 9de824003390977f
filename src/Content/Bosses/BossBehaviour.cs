using System.Collections;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Animates a boss: its landing, wind-ups, recoil, flinching, anger and death.</summary>
internal sealed class BossBehaviour : Component
{
    private const float RecoilPerShot = 0.07f, MaxRecoil = 0.16f, FlinchCooldown = 0.5f;

    /// <summary>Speeds of the idle animation in the second phase and before an attack.</summary>
    private const float WoundedIdleSpeed = 1.5f, GatheringIdleSpeed = 2.2f;

    /// <summary>Brightness of a boss that fires, so that its bullets stand out from its body.</summary>
    private const float FiringBrightness = 0.85f;

    /// <summary>Seconds after a shot during which the boss stays darker, and duration of the change.</summary>
    private const float DarkSeconds = 0.5f, DarkeningSeconds = 0.2f;

    /// <summary>Extra scale of an arriving boss, and distance over which it shrinks to normal.</summary>
    private const float ExtraScale = 0.9f, ShrinkDistance = 5f;

    /// <summary>Distance from the landing point at which the roar sound starts, so that the thud at its end coincides with the landing.</summary>
    private const float RoarDistance = 1.75f;

    /// <summary>Duration of the angry animation on arrival and at the start of the second phase.</summary>
    private const float RoarSeconds = 0.7f;

    /// <summary>Fractions of the hit points at which the second and the third phase begin.</summary>
    public static readonly float[] PhasesBelowHp = [0.66f, 0.33f];

    private readonly List<WatchedGun> watchedGuns = [];
    private List<SpriteRenderer> body = [];
    private string idle = BossClips.Idle;
    private Vector2 recoil;
    private float lastFlinch, gatheringUntil, darkUntil, brightness = 1f;
    private int phase;
    private bool hasRoared, hasLanded;

    public required BossPlan plan;
    public required Skeleton look;
    public required BossWounds wounds;

    /// <summary>Transform that recoils with the boss's shots.</summary>
    public required Transform recoilRoot;

    public required ObjectDamageable damageable;
    public required BossDead death;

    /// <summary>Component that moves the boss. The two bosses of a pair share it.</summary>
    public required EnemyMovement movement;

    /// <summary>A gun whose shots make the boss recoil, and the light at its muzzle.</summary>
    private sealed record WatchedGun(Gun Gun, MuzzleCharge Charge)
    {
        public float LastShotTime { get; set; } = ObjectEngine.Never;
    }

    /// <summary>Makes the boss show a wind-up and a recoil whenever the given attack fires.</summary>
    /// <param name="clip">Animation of the attack. Null to only make the muzzles glow.</param>
    public void Watch(EnemyCombat_UseOriginalData attack, string? clip)
    {
        var guns = attack.Object.GetAllInChildren<Gun>(includeInactive: true).ConvertAll(Add);
        attack.onCombatStart.Add(() =>
        {
            var secondsToShot = attack.combatData!.delayStart + ((attack as BossCombat)?.SecondsBeforeFirstShot ?? 0f);
            StartRoutine(GatherAndWindUp(clip, guns, secondsToShot - BossBody.WindUpSeconds));
        });
    }

    public void Watch(GunWithWindUp gun, string clip)
    {
        List<WatchedGun> watched = [Add(gun.gun)];
        gun.onWindUp += () => StartRoutine(GatherAndWindUp(clip, watched, 0f));
    }

    /// <summary>Skips to the boss's last phase. Called when the other boss of its pair has died, which interrupts the current attack.</summary>
    public void GetAngry()
    {
        // Cancel the wind-up of the interrupted attack. Otherwise, the boss would strike without a shot.
        StopAllRoutines();
        gatheringUntil = 0f;
        look.Play(idle, mix: 0.2f);
        while (phase < PhasesBelowHp.Length) EnterNextPhase();
    }

    protected override void OnWake()
    {
        damageable.Events.OnTakeDamage.Add(OnTakeDamage);
        death.onDead.Add(_ =>
        {
            RemoveAttackWarnings();
            FallApart();
        });
        body = look.Object.GetAllInChildren<SpriteRenderer>(includeInactive: true)
            .FindAll(x => x.Material.Blend != BlendMode.Additive && x.Color == Color.White && !x.Name.Contains("eye"));
    }

    protected override void OnStart() => hasLanded = plan.IsMini;

    protected override void OnUpdate()
    {
        if (!hasLanded && !death.IsDead) UpdateArrival();
        if (look.PlayingClip != idle && look.IsFinished) look.Play(idle, mix: 0.2f);
        look.Speed = look.PlayingClip != idle || death.IsDead ? 1f
            : Time.Now < gatheringUntil ? GatheringIdleSpeed
            : phase == 1 ? WoundedIdleSpeed : 1f;
        foreach (var watched in watchedGuns)
        {
            if (!watched.Gun.IsAlive() || watched.Gun.lastTimeStartFire == watched.LastShotTime) continue;
            watched.LastShotTime = watched.Gun.lastTimeStartFire;
            recoil -= watched.Gun.Transform.Up * RecoilPerShot;
            darkUntil = Time.Now + DarkSeconds;
        }
        UpdateBrightness();
        if (recoil == Vector2.Zero) return;
        if (recoil.Length() > MaxRecoil) recoil = recoil.Normalized * MaxRecoil;
        recoil = recoil.Length() < 0.002f ? Vector2.Zero : recoil * MathF.Exp(-9f * Time.Delta);
        recoilRoot.LocalPosition = recoil;
    }

    private void UpdateBrightness()
    {
        var target = Time.Now < darkUntil && !death.IsDead ? FiringBrightness : 1f;
        if (brightness == target) return;
        var step = (1f - FiringBrightness) / DarkeningSeconds * Time.Delta;
        var previous = brightness;
        brightness = Math.Clamp(target, previous - step, previous + step);
        var change = brightness / previous;
        // Multiply the colour instead of setting it, because some parts change theirs during the fight.
        foreach (var part in body) part.Color *= new Color(change, change, change);
    }

    private void UpdateArrival()
    {
        var distance = Vector2.Distance(movement.Transform.Position, plan.Patrol[0]);
        // The square root makes the sprites shrink steadily although the boss slows down.
        recoilRoot.LocalScale = new Vector2(1f + ExtraScale * MathF.Sqrt(MathF.Min(distance / ShrinkDistance, 1f)));
        if (distance < RoarDistance && !hasRoared)
        {
            hasRoared = true;
            BossSounds.Arrives.PlayIfNotInFrame();
        }
        if (distance > 0.01f) return;
        hasLanded = true;
        recoilRoot.LocalScale = Vector2.One;
        BossEffects.LandingEffect.PlayAt(Transform.Position, seconds: 1.5f);
        CameraController.Instance?.Shake(new ShakeSetting(0.28f), 0.5f);
        StartRoutine(Roar());
    }

    /// <summary>Makes the boss look more damaged, and breaks off some of its <see cref="BossPlan.BreakOffParts"/>.</summary>
    private void EnterNextPhase()
    {
        var broken = phase < plan.BreakOffParts.Length ? plan.BreakOffParts[phase] : [];
        phase++;
        BossSounds.Phase.PlayIfNotInFrame(Transform.Position);
        (plan.IsMini ? Explosions.Medium : BossEffects.PhaseChange).SetOff(Transform.Position);
        foreach (var part in look.Object.GetAllInChildren<SpriteRenderer>())
            if (broken.Contains(part.Name)) wounds.BreakOff(part);
        wounds.Show(phase);
        if (phase < PhasesBelowHp.Length)
        {
            StartRoutine(Roar());
            return;
        }
        idle = BossClips.Angry;
        look.Play(idle, mix: 0.2f);
        if (look.Skins.Count > 0) look.SetSkin(look.Skins[0].Name);
    }

    private IEnumerator Roar()
    {
        look.Play(BossClips.Angry, mix: 0.1f);
        yield return new WaitSeconds(RoarSeconds);
        if (look.PlayingClip == BossClips.Angry) look.Play(idle, mix: 0.2f);
    }

    private WatchedGun Add(Gun gun)
    {
        var watched = new WatchedGun(gun, MuzzleCharge.AddTo(gun));
        watchedGuns.Add(watched);
        return watched;
    }

    /// <summary>Makes the muzzles glow, and plays the clip after <paramref name="gatherSeconds"/>.</summary>
    /// <param name="gatherSeconds">If negative, the start of the clip is skipped.</param>
    private IEnumerator GatherAndWindUp(string? clip, List<WatchedGun> guns, float gatherSeconds)
    {
        foreach (var (gun, charge) in guns)
            if (gun.IsAlive()) charge.Swell(gatherSeconds + BossBody.WindUpSeconds);
        if (gatherSeconds > 0f)
        {
            gatheringUntil = Time.Now + gatherSeconds;
            yield return new WaitSeconds(gatherSeconds);
        }
        if (clip is null || death.IsDead) yield break;
        var skippedSeconds = MathF.Max(0f, -gatherSeconds);
        look.Play(clip, skippedSeconds / look.Clips.Find(x => x.Name == clip)!.Duration, mix: 0.1f);
    }

    private void OnTakeDamage(DamageResult result)
    {
        if (result.resultType != DamageResultType.Damaged) return;
        if (Time.Now - lastFlinch > FlinchCooldown)
        {
            lastFlinch = Time.Now;
            look.Play(BossClips.Hurt, track: BossClips.HurtTrack);
            var offset = new Vector2(Rng.Range(-0.6f, 0.6f), Rng.Range(-0.6f, 0.2f)) * plan.RadiusInBattle;
            BossEffects.Chips.PlayAt(Transform.Position + offset);
        }
        while (phase < PhasesBelowHp.Length && damageable.CurrentHpNormalized <= PhasesBelowHp[phase]) EnterNextPhase();
    }

    /// <summary>Plays the boss's death animation on detached sprites, which remain after the boss is destroyed.</summary>
    private void FallApart()
    {
        if (!plan.IsMini && death.IsDying) StartRoutine(PlayFinale());
        var pieces = look.Object;
        // Stop any shake tween. It moves the sprites around (0, 0), which is the screen's centre once they have no parent.
        look.Transform.KillTweens();
        pieces.SetParent(null);
        // The Die clip starts with shuddering. Skip it for the first boss of a pair, which breaks apart immediately (IsDying is false).
        var start = death.IsDying ? 0f : death.deadVfxDuration / look.Clips.Find(x => x.Name == BossClips.Die)!.Duration;
        look.Play(BossClips.Die, start);
        look.Speed = 1f;
        wounds.Burst(death.IsDying ? death.deadVfxDuration : 0f, scattersParts: !plan.IsMini);
        look.EventFired += eventName =>
        {
            if (eventName == BossClips.GoneEvent) pieces.Destroy();
        };
    }

    /// <summary>Removes the lights and markers that announce bullets, because none will come.</summary>
    private void RemoveAttackWarnings()
    {
        foreach (var (gun, charge) in watchedGuns)
            if (gun.IsAlive()) charge.Object.Active = false;
        // The survivor of a pair may still be attacking.
        if (!death.IsDying) return;
        foreach (var marker in (ReadOnlySpan<Template<ParticleEmitter>>)[BossEffects.GapMarker, Boss13.EchoMarker])
            PoolManager.Instance.GetPool<ParticleEmitter>(marker)?.PutInAll();
    }

    /// <summary>Plays the sound of the final explosion, unaffected by the slow motion.</summary>
    private IEnumerator PlayFinale()
    {
        yield return new WaitRealSeconds(0.28f);
        BossSounds.Finale.PlayIfNotInFrame(Transform.Position);
    }
}

internal static class BossSounds
{
    public static readonly SoundData Arrives = new("Battle", "Boss Arrives"), Phase = new("Battle", "Boss Phase"),
        Finale = new("Battle", "Boss Finale"), BeamLoop = new("Battle", "Boss Laser Loop"),
        BeamCharge = new("Battle", "Boss Laser Charge"), BeamEnd = new("Battle", "Boss Laser End");
}
