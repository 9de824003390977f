using System.Collections;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Animates a boss: its landing, wind-ups, recoil, flinching, anger and death.</summary>
internal sealed class BossBehaviour : Component
{
    private const float AngryBelowHp = 0.3f, RecoilPerShot = 0.07f, MaxRecoil = 0.16f, FlinchCooldown = 0.5f;

    /// <summary>Additional scale of an arriving boss, and distance from the landing position at which the boss starts to shrink.</summary>
    private const float ExtraScale = 0.9f, ShrinkDistance = 5f;

    /// <summary>
    /// The roar starts when the boss is this far from its landing position, so that the sound's final thud coincides with the landing.
    /// </summary>
    private const float RoarDistance = 1.75f;

    /// <summary>Seconds for which a boss greets the player with its angry animation after it has arrived.</summary>
    private const float GreetingSeconds = 0.7f;

    private readonly List<WatchedGun> watchedGuns = [];
    private string idle = BossClips.Idle;
    private Vector2 recoil;
    private float lastFlinch;
    private bool hasRoared, hasLanded;

    public required BossPlan plan;
    public required Skeleton look;

    /// <summary>Transform that recoils with the boss's shots.</summary>
    public required Transform recoilRoot;

    public required ObjectDamageable damageable;
    public required BossDead death;

    public Action? onAngry;

    /// <summary>Component that moves the boss. The two bosses of a pair share it.</summary>
    public required EnemyMovement movement;

    /// <summary>A gun whose shots make the boss recoil, and the light at its muzzle.</summary>
    private sealed record WatchedGun(Gun Gun, MuzzleCharge Charge)
    {
        public float LastShotTime { get; set; } = ObjectEngine.Never;
    }

    /// <param name="clip">Animation of the attack. Null to only make the muzzles glow.</param>
    public void Watch(ObjectCombat attack, string? clip)
    {
        var guns = attack.Object.GetAllInChildren<Gun>(includeInactive: true).ConvertAll(Add);
        attack.onCombatStart.Add(() => WindUp(clip, guns));
    }

    public void Watch(GunWithWindUp gun, string clip)
    {
        List<WatchedGun> watched = [Add(gun.gun)];
        gun.onWindUp += () => WindUp(clip, watched);
    }

    /// <summary>
    /// Makes the boss look angry, and breaks off the <see cref="BossPlan.BreakOffParts"/>. Called when the boss is low on health, or when the other
    /// boss of its pair has died.
    /// </summary>
    public void GetAngry()
    {
        if (idle == BossClips.Angry) return;
        idle = BossClips.Angry;
        onAngry?.Invoke();
        look.Play(idle, mix: 0.2f);
        if (look.Skins.Count > 0) look.SetSkin(look.Skins[0].Name);
        BossSounds.Phase.PlayIfNotInFrame(Transform.Position);
        Camera.Main?.Shake(0.15f, 0.4f);
        if (plan.BreakOffParts.Length == 0) Explosions.Medium.SetOff(Transform.Position);
        foreach (var part in look.Object.GetAllInChildren<SpriteRenderer>())
        {
            if (!plan.BreakOffParts.Contains(part.Name)) continue;
            Explosions.Medium.SetOff(part.Transform.Position);
            part.Object.Active = false;
        }
    }

    protected override void OnWake()
    {
        damageable.Events.OnTakeDamage.Add(OnTakeDamage);
        death.onDead.Add(_ => FallApart());
    }

    protected override void OnStart() => hasLanded = plan.IsMini;

    protected override void OnUpdate()
    {
        if (!hasLanded) UpdateArrival();
        if (look.PlayingClip != idle && look.IsFinished) look.Play(idle, mix: 0.2f);
        foreach (var watched in watchedGuns)
        {
            if (!watched.Gun.IsAlive() || watched.Gun.lastTimeStartFire == watched.LastShotTime) continue;
            watched.LastShotTime = watched.Gun.lastTimeStartFire;
            recoil -= watched.Gun.Transform.Up * RecoilPerShot;
        }
        if (recoil == Vector2.Zero) return;
        if (recoil.Length() > MaxRecoil) recoil = recoil.Normalized * MaxRecoil;
        recoil = recoil.Length() < 0.002f ? Vector2.Zero : recoil * MathF.Exp(-9f * Time.Delta);
        recoilRoot.LocalPosition = recoil;
    }

    private void UpdateArrival()
    {
        var distance = Vector2.Distance(movement.Transform.Position, plan.Patrol[0]);
        // The boss slows down as it lands. The square root compensates for this, so that the sprites shrink at a steady rate.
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
        Camera.Main?.Shake(0.28f, 0.55f);
        StartRoutine(PlayGreeting());
    }

    private IEnumerator PlayGreeting()
    {
        look.Play(BossClips.Angry, mix: 0.1f);
        yield return new WaitSeconds(GreetingSeconds);
        if (look.PlayingClip == BossClips.Angry) look.Play(idle, mix: 0.2f);
    }

    private WatchedGun Add(Gun gun)
    {
        var watched = new WatchedGun(gun, MuzzleCharge.AddTo(gun));
        watchedGuns.Add(watched);
        return watched;
    }

    private void WindUp(string? clip, List<WatchedGun> guns)
    {
        if (clip is not null) look.Play(clip, mix: 0.1f);
        foreach (var (gun, charge) in guns)
            if (gun.IsAlive()) charge.Swell();
    }

    private void OnTakeDamage(DamageResult result)
    {
        if (result.resultType != DamageResultType.Damaged) return;
        if (Time.Now - lastFlinch > FlinchCooldown)
        {
            lastFlinch = Time.Now;
            look.Play(BossClips.Hurt, track: BossClips.HurtTrack);
        }
        if (damageable.CurrentHpNormalized <= AngryBelowHp) GetAngry();
    }

    /// <summary>
    /// Detaches the boss's sprites, so that they can fly apart after the boss itself is destroyed. Also schedules the sound of the final explosion.
    /// </summary>
    private void FallApart()
    {
        if (!plan.IsMini && death.IsDying) StartRoutine(PlayFinale());
        var pieces = look.Object;
        pieces.SetParent(null);
        // When one boss of a pair dies before the other, IsDying is false: the boss breaks apart immediately, so its death animation skips the
        // shuddering.
        var start = death.IsDying ? 0f : death.deadVfxDuration / look.Clips.Find(x => x.Name == BossClips.Die)!.Duration;
        look.Play(BossClips.Die, start);
        look.EventFired += eventName =>
        {
            if (eventName == BossClips.GoneEvent) pieces.Destroy();
        };
    }

    /// <summary>Plays the sound of the final explosion. The delay is in real time, because the last hit slows down the game.</summary>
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
