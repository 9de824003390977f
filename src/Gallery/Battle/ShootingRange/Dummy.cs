/*
 * Builds and runs targets that sway, die and come back. Dummy.Build assembles an EnemyBody around
 * a Target, adds a ShieldBubble if the kind has a shield, and puts a Dummy on the same object. A
 * hit goes through Target.CalculateDamageResult, where the shield takes its part of the damage,
 * and a fatal result makes Dummy start its respawn routine. ResetDamage, called on waking and on
 * respawn, refills the shield through Target's listener. The bubble polls Target.Shield each frame
 * and learns of hits through ShieldHit.
 */
using System.Collections;
using Vantoria.Content.Effects;
using Vantoria.Content.Enemies;

namespace Vantoria.Gallery;

/// <summary>Appearance and stats of a dummy.</summary>
internal sealed record DummyKind(string Art, float Hp, float Scale = 0.8f)
{
    /// <summary>Id of the enemy that the dummy imitates. Some weapons treat certain enemies differently.</summary>
    public string Id { get; init; } = Path.GetFileName(Art);

    /// <summary>Damage subtracted from every hit.</summary>
    public float Armour { get; init; }

    /// <summary>Hit points of a shield that regenerates.</summary>
    public float Shield { get; init; }
}

/// <summary>A target to shoot at. It sways around its position, explodes when destroyed, and respawns.</summary>
internal sealed class Dummy : Component
{
    private const float RespawnAfter = 1.3f;
    private float phase;
    private bool isDead;

    public required DummyKind kind;
    public required Target target;
    public required EnemyBody body;
    public required Vector2 home;
    public Vector2 sway = new(0.7f, 0.25f);

    /// <summary>False from the dummy's death until it has respawned.</summary>
    public bool CanBeHit => body.Collider.Enabled;

    public static SceneObject Build(DummyKind kind, Vector2 home, Vector2 sway)
    {
        var stats = new ObjectAttribute
        {
            id = kind.Id,
            listAttributeNormal = new(new Attribute(AttributeId.Hp, kind.Hp), new Attribute(AttributeId.PhysicDefense, kind.Armour)),
        };
        var target = new Target { objectAttribute = stats, maxShield = kind.Shield };
        var body = new EnemyBody(stats, kind.Art, kind.Scale, damageable: target);
        if (kind.Armour > 0f) body.Bar.color = Color.Hex("#ffb02e");
        // Both the bar and the bubble divide by the full shield, so a kind without a shield must
        // get neither.
        if (kind.Shield > 0f)
        {
            body.Bar.shield = () => target.Shield / kind.Shield;
            body.Object.Add(ShieldBubble.Build(target, MathF.Max(body.Size.X, body.Size.Y) * 1.25f));
        }
        body.Object.Add(new Dummy { kind = kind, target = target, body = body, home = home, sway = sway });
        body.Object.At = home;
        return body.Object;
    }

    protected override void OnWake()
    {
        // The starting phase depends on the position, so neighbours don't sway in step: homes
        // (2.2, 1.2) and (0, 1.2) start at 7.1 and 2.04.
        phase = home.X * 2.3f + home.Y * 1.7f;
        target.ResetDamage();
        target.Events.OnTakeDamage.Add(result =>
        {
            // More fatal hits may arrive before the respawn ends; isDead keeps them from starting
            // a second routine.
            if (result.resultType == DamageResultType.Dead && !isDead) StartRoutine(DieAndComeBack());
        });
    }

    protected override void OnUpdate()
    {
        phase += Time.Delta;
        Transform.Position = home + sway * new Vector2(MathF.Sin(phase * 0.9f), MathF.Sin(phase * 1.7f));
    }

    private IEnumerator DieAndComeBack()
    {
        isDead = true;
        body.Collider.Enabled = false;
        // Only the children are hidden. The object itself stays active, so this routine and the
        // swaying go on, and the dummy reappears wherever its sway has taken it.
        foreach (var child in Object.Children) child.Active = false;
        body.Death.SetOff(Transform.Position);
        yield return new WaitSeconds(RespawnAfter);
        foreach (var child in Object.Children) child.Active = true;
        target.ResetDamage();
        body.Picture.Transform.LocalScale = Vector2.Zero;
        body.Picture.Transform.DoScale(kind.Scale, 0.45f).SetEase(Ease.OutBack);
        // The collider returns after 0.3 of the 0.45 seconds that the picture takes to grow, so
        // the dummy can be hit about 1.6 seconds after its death.
        yield return new WaitSeconds(0.3f);
        body.Collider.Enabled = true;
        isDead = false;
    }
}

/// <summary>Damageable object with a shield, which absorbs hits first and regenerates after 1.5 seconds without a hit.</summary>
internal sealed class Target : ObjectDamageable
{
    private float lastHit;

    public float maxShield;

    public float Shield { get; private set; }

    /// <summary>Called for every hit that the shield absorbs.</summary>
    public Action? ShieldHit;

    protected override void CalculateDamageResult(DamageMessage message, ref DamageResult result)
    {
        base.CalculateDamageResult(message, ref result);
        // Set before the shield check, so hits on a broken shield also restart the wait for
        // regeneration.
        lastHit = Time.Now;
        if (Shield <= 0f) return;
        // The rest of the hit passes through: with 20 shield left, a hit of 30 leaves 0 shield and
        // 10 damage.
        var taken = MathF.Min(Shield, result.physicDamageTaken);
        Shield -= taken;
        result.physicDamageTaken -= taken;
        ShieldHit?.Invoke();
    }

    protected override void OnWake() => Events.OnResetDamage.Add(_ => Shield = maxShield);

    protected override void OnUpdate()
    {
        // Adds the full shield's worth per second, so an empty shield of 120 needs one second.
        // With maxShield 0 the condition is never true.
        if (Shield < maxShield && Time.Now - lastHit > 1.5f) Shield = MathF.Min(maxShield, Shield + maxShield * Time.Delta);
    }
}

/// <summary>Draws the shield as a bubble that lights up when hit, bursts, and reappears.</summary>
internal sealed class ShieldBubble : Component
{
    private float light;
    private bool isUp = true;

    public required Target target;
    public required SpriteRenderer picture;

    public static SceneObject Build(Target target, float size)
    {
        var picture = new SpriteRenderer { Sprite = Art.Sprite("fx/shield_enemy"), Size = new Vector2(size), Order = BattleOrder.Enemy + 10 };
        return new SceneObject("shield") { picture, new ShieldBubble { target = target, picture = picture } };
    }

    protected override void OnWake() => target.ShieldHit += () => light = 1f;

    protected override void OnUpdate()
    {
        light = MathF.Max(0f, light - Time.Delta * 6f);
        var up = target.Shield > 0f;
        // Compares with the previous frame, so the burst plays once per collapse and not in each
        // frame without a shield.
        if (isUp && !up)
        {
            HitEffects.Shield.PlayAt(Transform.Position);
            BattleSounds.ShieldDown.PlayIfNotInFrame();
        }
        isUp = up;
        // Without a recent hit, alpha falls from 0.6 at full shield to 0.35 just before it breaks.
        // The division happens only while the shield is above zero.
        picture.Color = Color.White.WithAlpha(up ? 0.35f + 0.25f * target.Shield / target.maxShield + light * 0.6f : 0f);
        Transform.LocalScale = new Vector2(1f + light * 0.05f);
    }
}
