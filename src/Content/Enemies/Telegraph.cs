using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>Tells what an enemy is about to do: its eyes flare up before a shot, and it crouches before it comes for the ship.</summary>
internal sealed class Telegraph : Component
{
    private Vector2 size;

    public required Transform body;
    public required EnemyMovement movement;
    public EnemyCombatClassic? combat;
    public SpriteRenderer? flare;

    /// <summary>Turned to the ship when the warning begins, so that whoever moves on is not hit.</summary>
    public Transform? aimingGun;

    protected override void OnWake()
    {
        size = body.LocalScale;
        movement.onWindUp += Crouch;
        combat?.onWarning += Flare;
    }

    private void Crouch()
    {
        body.DoScale(size * new Vector2(1.2f, 0.72f), movement.windUp * 0.8f).SetEase(Ease.OutQuad)
            .OnComplete(() => body.DoScale(size, 0.25f).SetEase(Ease.OutBack));
    }

    private void Flare()
    {
        if (aimingGun is not null) aimingGun.Up = AimAtShip(aimingGun.Position);
        if (flare is not { } light) return;
        light.Transform.LocalScale = new Vector2(0.1f);
        light.Transform.DoScale(0.42f, EnemyCombatClassic.WarningSeconds).SetEase(Ease.InQuad);
        light.DoFade(1f, EnemyCombatClassic.WarningSeconds).OnComplete(() => light.DoFade(0f, 0.12f));
    }

    /// <summary>Nobody shoots upward.</summary>
    private static Vector2 AimAtShip(Vector2 from)
    {
        var direction = (PlayerShipSingleton.GetShipTransformRandom()?.Position ?? from) - from;
        return direction.Y < -0.5f ? direction : -Vector2.UnitY;
    }
}

/// <summary>Sways in its flight. Half of a group are mirrored, and each has a slightly different tint, so that they don't look like copies.</summary>
internal sealed class Rocking : Component
{
    private const float Tint = 0.14f;

    private float phase;

    public required Transform body;
    public required float degrees;

    protected override void OnWake()
    {
        phase = Rng.Range(0f, MathF.Tau);
        var picture = body.Object.Require<SpriteRenderer>();
        picture.FlipX = phase > MathF.PI;
        picture.Color = new Color(Shade(0f), Shade(1f), Shade(2f));
    }

    protected override void OnUpdate() => body.LocalRotation = degrees * MathF.Sin(phase + Time.Now * 2.6f);

    private float Shade(float channel) => 1f - Tint * (0.5f + 0.5f * MathF.Sin(3f * phase + MathF.Tau / 3f * channel));
}

/// <summary>Whoever pops up comes from right before the screen, and must not hide the shots there: the larger it is, the fainter.</summary>
internal sealed class Looming : Component
{
    private const float WaitsBeyond = 20f;

    public required SpriteRenderer picture;

    /// <summary>Whoever still waits far outside is not seen in his first frame, before he is fainter.</summary>
    protected override void OnUpdate() =>
        picture.Alpha = Transform.LocalPosition.X > WaitsBeyond ? 0f : 1f / MathF.Max(Transform.LocalScale.X, 1f);
}

/// <summary>Whoever is frozen stiff is blue with cold.</summary>
internal sealed class Chill : Component
{
    private static readonly Color Ice = new(0.55f, 0.95f, 1.7f);
    private bool isFrozen;
    private Color warm;

    public required SpriteRenderer picture;
    public required EnemyMovement movement;

    protected override void OnUpdate()
    {
        if (isFrozen == (movement.EngineState == EngineState.Pausing)) return;
        isFrozen = !isFrozen;
        if (isFrozen) warm = picture.Color;
        picture.Color = (isFrozen ? Ice : warm).WithAlpha(picture.Color.A);
    }
}

/// <summary>The golden crest over whoever leads a formation: he is tougher, and carries the gift.</summary>
internal sealed class Crest : Component
{
    private const int Leader = 1;

    /// <summary>Distance from the middle of the crest to the bar.</summary>
    private const float BarAbove = 0.3f;

    private SpriteRenderer? picture;

    public required float height;

    /// <summary>The crest is as faint as he is.</summary>
    public required SpriteRenderer wearer;

    /// <summary>Every leader has a bar. It appears above the crest with the first hit.</summary>
    public required HealthBar bar;

    protected override void OnStart()
    {
        Enabled = Get<EnemyInfo>()?.StatData?.point == Leader;
        if (!Enabled) return;
        (bar.Enabled, bar.quietSeconds) = (true, 0f);
        bar.Transform.LocalPosition = new Vector2(0f, height + BarAbove);
        picture = new SpriteRenderer { Sprite = Art.Sprite("enemy/crest"), Order = BattleOrder.Enemy + 4 };
        var crest = new SceneObject("crest") { picture }.Placed(0f, height);
        crest.Transform.LocalScale = Vector2.Zero;
        Object.Add(crest);
        crest.Transform.DoScale(0.8f, 0.4f).SetEase(Ease.OutBack);
    }

    protected override void OnUpdate() => picture!.Alpha = wearer.Alpha;
}

/// <summary>Lights up the lane below something that is about to fall down it.</summary>
internal sealed class GlowingLane : Component
{
    private const float Seconds = 1f;

    protected override void OnStart()
    {
        var screen = ScreenInWorld.Instance;
        var light = new SpriteRenderer
        {
            Sprite = Art.Sprite("fx/soft_circle"), Material = Material.Additive, Order = BattleOrder.Enemy - 2, Color = Glow.Amber.Middle, Alpha = 0f,
            Size = new Vector2(1.1f, screen.BoxSizeInWorld.Y * 1.2f),
        };
        var lane = new SceneObject("lane") { light }.Placed(Transform.Position.X, screen.Center.Y);
        Scenes.Current.Add(lane);
        light.DoFade(0.45f, Seconds / 2f).SetLoops(2, LoopKind.BackAndForth).OnComplete(() => lane.Destroy());
    }
}
