using System.Collections;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>
/// How a boss behaves: he falls in from before the screen and lands with a thud, winds up before an attack while its muzzles begin to glow, recoils with every shot, flinches when he is hit, gets angry
/// when little of him is left, and falls apart at the end.
/// </summary>
internal sealed class BossManner : Component
{
    private const float LittleLeft = 0.3f, Kick = 0.07f, MaxKick = 0.16f, FlinchRest = 0.5f;

    /// <summary>So much larger he is before the screen, which he leaves within the last units of his way.</summary>
    private const float Nearer = 0.9f, Fall = 5f;

    /// <summary>So far from where he lands his roar begins; its blow falls as he lands.</summary>
    private const float Roar = 1.75f;

    /// <summary>Of being angry at whoever he finds there.</summary>
    private const float GreetingSeconds = 0.7f;

    private readonly List<Watched> watched = [];
    private string idle = BossClips.Idle;
    private Vector2 kick;
    private float lastFlinch;
    private bool hasRoared, hasLanded;

    public required BossPlan plan;
    public required Skeleton look;

    /// <summary>Pushed back by his own shots.</summary>
    public required Transform kicked;

    public required ObjectDamageable damageable;
    public required BossDead death;

    public Action? onAngry;

    /// <summary>Tells where he is on his way; the two of a pair share one.</summary>
    public required EnemyMovement movement;

    /// <summary>A gun, the moment of its last shot that he felt, and the light at its muzzle.</summary>
    private sealed record Watched(Gun Gun, MuzzleCharge Charge)
    {
        public float Fired { get; set; } = ObjectEngine.Never;
    }

    /// <param name="clip">None for an attack that only lets its muzzles glow.</param>
    public void Watch(ObjectCombat attack, string? clip)
    {
        var guns = attack.Object.GetAllInChildren<Gun>(includeInactive: true).ConvertAll(Add);
        attack.onCombatStart.Add(() => WindUp(clip, guns));
    }

    public void Watch(GunAnnounced gun, string clip)
    {
        List<Watched> one = [Add(gun.gun)];
        gun.onAnnounce += () => WindUp(clip, one);
    }

    /// <summary>Little is left of him, or he has lost his partner.</summary>
    public void GetAngry()
    {
        if (idle == BossClips.Angry) return;
        idle = BossClips.Angry;
        onAngry?.Invoke();
        look.Play(idle, mix: 0.2f);
        if (look.Skins.Count > 0) look.SetSkin(look.Skins[0].Name);
        BossSounds.Phase.PlayIfNotInFrame(Transform.Position);
        Camera.Main?.Shake(0.15f, 0.4f);
        if (plan.Loses.Length == 0) Explosions.Medium.SetOff(Transform.Position);
        foreach (var part in look.Object.GetAllInChildren<SpriteRenderer>())
        {
            if (!plan.Loses.Contains(part.Name)) continue;
            Explosions.Medium.SetOff(part.Transform.Position);
            part.Object.Active = false;
        }
    }

    protected override void OnWake()
    {
        damageable.Events.OnTakeDamage.Add(React);
        death.onDead.Add(_ => FallApart());
    }

    protected override void OnStart() => hasLanded = plan.IsMini;

    protected override void OnUpdate()
    {
        if (!hasLanded) FallIn();
        if (look.Playing != idle && look.IsFinished) look.Play(idle, mix: 0.2f);
        foreach (var one in watched)
        {
            if (!one.Gun.IsAlive() || one.Gun.lastTimeStartFire == one.Fired) continue;
            one.Fired = one.Gun.lastTimeStartFire;
            kick -= one.Gun.Transform.Up * Kick;
        }
        if (kick == Vector2.Zero) return;
        if (kick.Length() > MaxKick) kick = kick.Normalized * MaxKick;
        kick = kick.Length() < 0.002f ? Vector2.Zero : kick * MathF.Exp(-9f * Time.Delta);
        kicked.LocalPosition = kick;
    }

    private void FallIn()
    {
        var far = Vector2.Distance(movement.Transform.Position, plan.Patrol[0]);
        // The root makes him come down at full speed, although he slows down on his way.
        kicked.LocalScale = new Vector2(1f + Nearer * MathF.Sqrt(MathF.Min(far / Fall, 1f)));
        if (far < Roar && !hasRoared)
        {
            hasRoared = true;
            BossSounds.Arrives.PlayIfNotInFrame();
        }
        if (far > 0.01f) return;
        hasLanded = true;
        kicked.LocalScale = Vector2.One;
        BossEffects.LandingEffect.PlayAt(Transform.Position, seconds: 1.5f);
        Camera.Main?.Shake(0.28f, 0.55f);
        StartRoutine(Greet());
    }

    private IEnumerator Greet()
    {
        look.Play(BossClips.Angry, mix: 0.1f);
        yield return new WaitSeconds(GreetingSeconds);
        if (look.Playing == BossClips.Angry) look.Play(idle, mix: 0.2f);
    }

    private Watched Add(Gun gun)
    {
        var one = new Watched(gun, MuzzleCharge.On(gun));
        watched.Add(one);
        return one;
    }

    private void WindUp(string? clip, List<Watched> guns)
    {
        if (clip is not null) look.Play(clip, mix: 0.1f);
        foreach (var (gun, charge) in guns)
            if (gun.IsAlive()) charge.Swell();
    }

    private void React(DamageResult result)
    {
        if (result.resultType != DamageResultType.Damaged) return;
        if (Time.Now - lastFlinch > FlinchRest)
        {
            lastFlinch = Time.Now;
            look.Play(BossClips.Hurt, track: BossClips.HurtTrack);
        }
        if (damageable.CurrentHpNormalized <= LittleLeft) GetAngry();
    }

    /// <summary>His pieces fly on when he himself is gone.</summary>
    private void FallApart()
    {
        if (!plan.IsMini && death.IsFallingApart) StartRoutine(PlayFinale());
        var pieces = look.Object;
        pieces.SetParent(null);
        // Who leaves a partner behind does not tremble first.
        var breaks = death.IsFallingApart ? 0f : death.deadVfxDuration / look.Clips.Find(x => x.Name == BossClips.Die)!.Duration;
        look.Play(BossClips.Die, breaks);
        look.EventFired += what =>
        {
            if (what == BossClips.GoneEvent) pieces.Destroy();
        };
    }

    /// <summary>Its great bang must come when he bursts, although time holds its breath before.</summary>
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
