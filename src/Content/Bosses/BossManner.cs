using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>
/// How a boss behaves: he winds up before an attack while its muzzles begin to glow, recoils with every shot, flinches when he is hit, gets angry
/// when little of him is left, and falls apart at the end.
/// </summary>
internal sealed class BossManner : Component
{
    private const float LittleLeft = 0.3f, Kick = 0.07f, MostKick = 0.16f, FlinchRest = 0.5f;

    private readonly List<Watched> watched = [];
    private string idle = BossClips.Idle;
    private Vector2 kick;
    private float lastFlinch;

    public required BossPlan plan;
    public required Skeleton look;

    /// <summary>Pushed back by his own shots.</summary>
    public required Transform kicked;

    /// <summary>Break off together with the parts that he loses. His attacks go on with the others.</summary>
    public List<Gun> lostGuns = [];

    public required ObjectDamageable damageable;
    public required EnemyDead death;

    /// <summary>A gun, the moment of its last shot that he felt, and the light at its muzzle.</summary>
    private sealed record Watched(Gun Gun, SpriteRenderer Charge)
    {
        public float Fired { get; set; } = ObjectEngine.Never;
    }

    public void Watch(ObjectCombat attack, string clip)
    {
        var guns = attack.Object.GetAllInChildren<Gun>(includeInactive: true).ConvertAll(Add);
        attack.onCombatStart.Add(() => WindUp(clip, guns));
    }

    public void Watch(GunAnnounced gun, string clip)
    {
        List<Watched> one = [Add(gun.gun)];
        gun.onAnnounce += () => WindUp(clip, one);
    }

    protected override void OnWake()
    {
        damageable.Events.OnTakeDamage.Add(React);
        death.onDead.Add(_ => FallApart());
    }

    protected override void OnStart()
    {
        if (!plan.IsMini) BossSounds.Arrives.PlayIfNotInFrame();
    }

    protected override void OnUpdate()
    {
        if (look.Playing != idle && look.IsFinished) look.Play(idle, mix: 0.2f);
        foreach (var one in watched)
        {
            if (!one.Gun.IsAlive() || one.Gun.lastTimeStartFire == one.Fired) continue;
            one.Fired = one.Gun.lastTimeStartFire;
            kick -= one.Gun.Transform.Up * Kick;
        }
        if (kick == Vector2.Zero) return;
        if (kick.Length() > MostKick) kick = kick.Direction * MostKick;
        kick = kick.Length() < 0.002f ? Vector2.Zero : kick * MathF.Exp(-9f * Time.Delta);
        kicked.LocalPosition = kick;
    }

    private Watched Add(Gun gun)
    {
        var charge = new SpriteRenderer
        {
            Sprite = Art.Sprite("fx/glow"), Material = Material.Additive, Order = BattleOrder.Enemy + 8, Color = Glow.Amber.Middle, Alpha = 0f,
        };
        gun.Object.Add(new SceneObject("charge") { charge });
        var one = new Watched(gun, charge);
        watched.Add(one);
        return one;
    }

    private void WindUp(string clip, List<Watched> guns)
    {
        look.Play(clip, mix: 0.1f);
        foreach (var (gun, charge) in guns)
        {
            if (!gun.IsAlive()) continue;
            charge.Transform.LocalScale = new Vector2(0.3f);
            charge.Transform.DoScale(1.3f, BossBody.WindUp).SetEase(Ease.InQuad);
            charge.DoFade(1f, BossBody.WindUp).OnComplete(() => charge.DoFade(0f, 0.25f));
        }
    }

    private void React(DamageResult result)
    {
        if (result.resultType != DamageResultType.Damaged) return;
        if (Time.Now - lastFlinch > FlinchRest)
        {
            lastFlinch = Time.Now;
            look.Play(BossClips.Hurt, track: BossClips.HurtTrack);
        }
        if (idle == BossClips.Idle && damageable.CurrentHpNormalized <= LittleLeft) GetAngry();
    }

    private void GetAngry()
    {
        idle = BossClips.Angry;
        look.Play(idle, mix: 0.2f);
        if (look.Skins.Count > 0) look.Wear(look.Skins[0].Name);
        BossSounds.Phase.PlayIfNotInFrame(Transform.Position);
        Camera.Main?.Shake(0.15f, 0.4f);
        if (plan.Loses.Length == 0) Explosions.Medium.SetOff(Transform.Position);
        foreach (var gun in lostGuns) gun.Object.Destroy();
        foreach (var part in look.Object.GetAllInChildren<SpriteRenderer>())
        {
            if (!plan.Loses.Contains(part.Name)) continue;
            Explosions.Medium.SetOff(part.Transform.Position);
            part.Object.Active = false;
        }
    }

    /// <summary>His pieces fly on when he himself is gone.</summary>
    private void FallApart()
    {
        if (!plan.IsMini) BossSounds.Finale.PlayIfNotInFrame(Transform.Position);
        var pieces = look.Object;
        pieces.SetParent(null);
        look.Play(BossClips.Die);
        look.Fired += what =>
        {
            if (what == BossClips.GoneEvent) pieces.Destroy();
        };
    }
}

internal static class BossSounds
{
    public static readonly SoundData Arrives = new("Battle", "Boss Arrives"), Phase = new("Battle", "Boss Phase"),
        Finale = new("Battle", "Boss Finale"), BeamLoop = new("Battle", "Boss Laser Loop"),
        BeamCharge = new("Battle", "Boss Laser Charge"), BeamEnd = new("Battle", "Boss Laser End");
}
