using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>Announces an enemy's attacks: its eyes flare and its body swells before a shot, and it crouches before it dives or leaps.</summary>
internal sealed class Telegraph : Component
{
    private const float FlareScale = 0.8f;

    // At most 1.3 times as wide as high or as high as wide, so that the face keeps its shape.
    private static readonly Vector2 Crouching = new(1.14f, 0.88f), Leaping = new(0.93f, 1.1f);
    private static readonly Vector2 Swollen = new(1.2f, 1.24f), Recoiling = new(1.1f, 0.9f);

    public required Posture posture;
    public required EnemyMovement movement;
    public EnemyCombatClassic? combat;
    public SpriteRenderer? flare;

    /// <summary>Gun that aims when the warning begins. Null if the enemy does not aim.</summary>
    public Transform? aimingGun;

    protected override void OnWake()
    {
        movement.onWindUp += () => posture.StrikePose(Crouching, movement.windUp, Leaping);
        combat?.onWarning += Flare;
    }

    private void Flare()
    {
        if (aimingGun is not null) aimingGun.Up = AimAtShip(aimingGun.Position);
        posture.StrikePose(Swollen, EnemyCombatClassic.WarningSeconds, Recoiling);
        if (flare is not { } light) return;
        light.Transform.LocalScale = new Vector2(FlareScale * 0.3f);
        light.Transform.DoScale(FlareScale, EnemyCombatClassic.WarningSeconds).SetEase(Ease.OutQuad);
        light.DoFade(1f, EnemyCombatClassic.WarningSeconds).SetEase(Ease.OutCubic).OnComplete(() => light.DoFade(0f, 0.12f));
    }

    /// <summary>Returns the direction to the ship, or straight down if the ship is not below <paramref name="from"/>.</summary>
    public static Vector2 AimAtShip(Vector2 from)
    {
        var direction = (PlayerShipSingleton.GetShipTransformRandom()?.Position ?? from) - from;
        return direction.Y < -0.5f ? direction : -Vector2.UnitY;
    }
}

/// <summary>Fades in an arriving enemy while it shrinks to its normal size.</summary>
internal sealed class FadeWithSize : Component
{
    private const float HiddenBeyondX = 20f;

    /// <summary>Scale at which the enemy becomes visible. Larger ones would cover the battle when many enemies arrive at once.</summary>
    private const float FirstVisibleScale = 3f;

    public required SpriteRenderer picture;

    // An enemy that still waits off-screen has its normal size already.
    protected override void OnUpdate() => picture.Alpha =
        Transform.LocalPosition.X > HiddenBeyondX ? 0f : Math.Clamp((FirstVisibleScale - Transform.LocalScale.X) / (FirstVisibleScale - 1f), 0f, 1f);
}

/// <summary>Tints a frozen enemy blue and holds its body still.</summary>
internal sealed class FrozenLook : Component
{
    private static readonly Color FrozenColor = new(0.55f, 0.95f, 1.7f);
    private bool isFrozen;
    private Color normalColor;

    public required SpriteRenderer picture;
    public required EnemyMovement movement;
    public required Posture posture;

    protected override void OnUpdate()
    {
        if (isFrozen == (movement.EngineState == EngineState.Pausing)) return;
        isFrozen = !isFrozen;
        posture.Enabled = !isFrozen;
        if (isFrozen) normalColor = picture.Color;
        picture.Color = (isFrozen ? FrozenColor : normalColor).WithAlpha(picture.Color.A);
    }
}

/// <summary>Lights up the lane in which an object is about to fall.</summary>
internal sealed class GlowingLane : Component
{
    private const float Seconds = 1f;

    // Not in OnStart: an enemy from a wave's template waits above the screen before it falls.
    protected override void OnWake() => Object.Require<EnemyMovement>().onMoveStart.Add(LightUp);

    private void LightUp()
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
