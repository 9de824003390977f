using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>Makes an enemy's eyes glow before it shoots, and squashes its body before it dives.</summary>
internal sealed class Telegraph : Component
{
    private Vector2 normalScale;

    public required Transform body;
    public required EnemyMovement movement;
    public EnemyCombatClassic? combat;
    public SpriteRenderer? flare;

    /// <summary>Gun that aims when the warning begins. Null if the enemy does not aim.</summary>
    public Transform? aimingGun;

    protected override void OnWake()
    {
        normalScale = body.LocalScale;
        movement.onWindUp += Crouch;
        combat?.onWarning += Flare;
    }

    private void Crouch()
    {
        body.DoScale(normalScale * new Vector2(1.2f, 0.72f), movement.windUp * 0.8f).SetEase(Ease.OutQuad)
            .OnComplete(() => body.DoScale(normalScale, 0.25f).SetEase(Ease.OutBack));
    }

    private void Flare()
    {
        if (aimingGun is not null) aimingGun.Up = AimAtShip(aimingGun.Position);
        if (flare is not { } light) return;
        light.Transform.LocalScale = new Vector2(0.1f);
        light.Transform.DoScale(0.42f, EnemyCombatClassic.WarningSeconds).SetEase(Ease.InQuad);
        light.DoFade(1f, EnemyCombatClassic.WarningSeconds).OnComplete(() => light.DoFade(0f, 0.12f));
    }

    /// <summary>Returns the direction to the ship, or straight down if the ship is not below <paramref name="from"/>.</summary>
    private static Vector2 AimAtShip(Vector2 from)
    {
        var direction = (PlayerShipSingleton.GetShipTransformRandom()?.Position ?? from) - from;
        return direction.Y < -0.5f ? direction : -Vector2.UnitY;
    }
}

/// <summary>Rocks an enemy from side to side. Mirrors and tints it at random, so that the enemies of a group look different.</summary>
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

/// <summary>Fades in an arriving enemy while it shrinks to its normal size.</summary>
internal sealed class FadeWithSize : Component
{
    private const float HiddenBeyondX = 20f;

    /// <summary>Maximum size at which the sprite is drawn, as a multiple of its normal size.</summary>
    private const float MaxSize = 1.6f;

    public required SpriteRenderer picture;

    protected override void OnUpdate()
    {
        var scale = MathF.Max(Transform.LocalScale.X, 1f);
        // An enemy that still waits off-screen has a scale of 1, so 1 / scale would show it fully opaque. Hide it instead.
        picture.Alpha = Transform.LocalPosition.X > HiddenBeyondX ? 0f : 1f / scale;
        picture.Size = scale > MaxSize ? picture.Sprite!.Size * (MaxSize / scale) : null;
    }
}

/// <summary>Tints a frozen enemy blue.</summary>
internal sealed class FrozenTint : Component
{
    private static readonly Color FrozenColor = new(0.55f, 0.95f, 1.7f);
    private bool isFrozen;
    private Color normalColor;

    public required SpriteRenderer picture;
    public required EnemyMovement movement;

    protected override void OnUpdate()
    {
        if (isFrozen == (movement.EngineState == EngineState.Pausing)) return;
        isFrozen = !isFrozen;
        if (isFrozen) normalColor = picture.Color;
        picture.Color = (isFrozen ? FrozenColor : normalColor).WithAlpha(picture.Color.A);
    }
}

/// <summary>Shows a golden crest above the enemy that leads a formation and carries the pickup.</summary>
internal sealed class LeaderCrest : Component
{
    private const int Leader = 1;

    /// <summary>Distance from the golden crest that marks a leader to the health bar above it.</summary>
    private const float BarAbove = 0.3f;

    private SpriteRenderer? picture;

    public required float height;

    /// <summary>Sprite of the formation's leader. The crest above the leader copies this sprite's transparency.</summary>
    public required SpriteRenderer leaderSprite;

    /// <summary>Health bar of the formation's leader, shown after the first hit, above the crest that marks the leader.</summary>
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

    protected override void OnUpdate() => picture!.Alpha = leaderSprite.Alpha;
}

/// <summary>Lights up the lane in which an object is about to fall.</summary>
internal sealed class GlowingLane : Component
{
    private const float Seconds = 1f;

    protected override void OnStart()
    {
        var screen = ScreenInWorld.Instance;
        var light = new SpriteRenderer
        {
            Sprite = Art.Sprite("fx/soft_circle"), Material = Material.Additive, Order = BattleOrder.Enemy - 2, Color = Glow.Red.Middle, Alpha = 0f,
            Size = new Vector2(1.1f, screen.BoxSizeInWorld.Y * 1.2f),
        };
        var lane = new SceneObject("lane") { light }.Placed(Transform.Position.X, screen.Center.Y);
        Scenes.Current.Add(lane);
        light.DoFade(0.45f, Seconds / 2f).SetLoops(2, LoopKind.BackAndForth).OnComplete(() => lane.Destroy());
    }
}
