using Vantoria.Content.Effects;

namespace Vantoria.Content.Drones;

/// <summary>How a drone moves its wings.</summary>
/// <param name="Rate">Beats per second.</param>
/// <param name="Fold">Fraction of its width by which a wing folds in.</param>
/// <param name="Swing">Degrees by which the wings swing.</param>
internal readonly record struct Wingbeat(float Rate, float Fold, float Swing);

/// <summary>How a drone hovers around its position.</summary>
/// <param name="Wide">Units by which the drone swings to each side.</param>
/// <param name="WideRate">Sideways swings per second.</param>
/// <param name="High">Units by which the drone swings up and down.</param>
/// <param name="HighRate">Vertical swings per second.</param>
internal readonly record struct Hover(float Wide, float WideRate, float High, float HighRate);

/// <summary>The sprites of a drone, and how it flies.</summary>
/// <param name="Joint">Position at which the right wing is attached to the body.</param>
internal sealed record DroneLook(string Id, Vector2 Joint, Wingbeat Wings, Hover Hover, Glow Glow)
{
    /// <summary>Scale of the sprites in battle. The hangar shows them unscaled.</summary>
    public const float Scale = 1.05f;

    /// <summary>Sorting order of a drone's wings: behind the ship, so that drones do not cover it.</summary>
    private const int Order = BattleOrder.Player - 6;

    public SceneObject Build()
    {
        var (right, left) = (Wing("wing right", flipped: false), Wing("wing left", flipped: true));
        var flame = new SceneObject("flame").Placed(0f, -0.3f).With(new SpriteRenderer
        {
            Sprite = Art.Sprite($"fx/flame_{FlameOf(Glow)}"),
            Material = Material.Additive,
            Order = Order - 1,
        });
        var look = new SceneObject("look")
        {
            // Without this light, the drone would be hard to see behind its own bullets.
            new SceneObject("rim")
            {
                new SpriteRenderer
                {
                    Sprite = Art.Sprite("fx/glow"), Size = new Vector2(1.35f), Color = Glow.Middle.WithAlpha(0.45f),
                    Material = Material.Additive, Order = Order - 1,
                },
            },
            flame, right, left,
            new SceneObject("body") { new SpriteRenderer { Sprite = Art.Sprite($"drone/{Id}_body"), Order = Order + 1 } },
        };
        look.Transform.LocalScale = new Vector2(Scale);
        var motion = new DroneMotion { look = this, flame = flame.Transform, right = right.Transform, left = left.Transform };
        look.Add(motion);
        look.Add(new DroneArrival { id = Id, motion = motion });
        return look;
    }

    private SceneObject Wing(string name, bool flipped) =>
        new SceneObject(name) { new SpriteRenderer { Sprite = Art.Sprite($"drone/{Id}_wing"), Order = Order, FlipX = flipped } }
            .Placed(flipped ? -Joint.X : Joint.X, Joint.Y);

    private static string FlameOf(Glow glow) => glow.Name switch
    {
        "amber" => "orange",
        var name => name,
    };
}

/// <summary>Animates a drone: it beats its wings, hovers, leans into turns, and occasionally rolls over.</summary>
internal sealed class DroneMotion : Component
{
    private const float MaxLean = 24f, LeanPerSpeed = 4f, RollSeconds = 0.55f;

    /// <summary>Scale of the flame in the hangar, where a panel below the drone would cover the tip of a longer one.</summary>
    private static readonly Vector2 FlameScaleInHangar = new(0.6f, 0.45f);

    /// <summary>Height of the short flame's root in the hangar. It is lower than in battle, so that the body does not cover the flame.</summary>
    private const float FlameYInHangar = -0.4f;

    /// <summary>Factor for the vertical hover in the hangar, which keeps the drone above the panel.</summary>
    private const float HoverInHangar = 0.4f;

    private Vector2 lastPosition;
    private float age, lean, thrust, nextRoll, roll;

    /// <summary>Scale of the flame compared with that in battle.</summary>
    private Vector2 flameScale = Vector2.One;

    /// <summary>Factor for the vertical hover.</summary>
    private float hoverScale = 1f;

    /// <summary>Additional scale while the drone arrives or leaves, so that it looks closer.</summary>
    public float extraScale;

    public required DroneLook look;
    public required Transform flame;
    public required Transform right;
    public required Transform left;

    protected override void OnEnabled()
    {
        lastPosition = BasePosition;
        // A random phase, so that two drones of the same kind do not move in sync.
        age = 7f * Rng.ForEffects.NextSingle();
        (lean, thrust, roll) = (0f, 0f, 0f);
        nextRoll = 2f + 3f * Rng.ForEffects.NextSingle();
        if (Object.GetInParents<DronePreviewer>() is not null) FitIntoHangar();
    }

    private void FitIntoHangar()
    {
        (flameScale, hoverScale) = (FlameScaleInHangar, HoverInHangar);
        flame.LocalPosition = new Vector2(0f, FlameYInHangar);
        // The hangar shows the flame so large that its white core would hide its colour.
        flame.Object.Require<SpriteRenderer>().Color = Color.Lerp(Color.White, look.Glow.Middle, 0.85f);
    }

    private Vector2 BasePosition => Object.Parent!.Transform.Position;

    protected override void OnUpdate()
    {
        if (Time.Delta <= 0f) return;
        age += Time.Delta;
        var speed = (BasePosition - lastPosition) / Time.Delta;
        lastPosition = BasePosition;
        var smoothing = 1f - MathF.Exp(-9f * Time.Delta);
        lean += (Math.Clamp(-speed.X * LeanPerSpeed, -MaxLean, MaxLean) - lean) * smoothing;
        thrust += (Math.Clamp(speed.Y * 0.12f, -0.4f, 1f) - thrust) * smoothing;
        BeatWings();
        var hover = look.Hover;
        Transform.LocalPosition = new Vector2(hover.Wide * Wave(hover.WideRate), hoverScale * hover.High * Wave(hover.HighRate));
        Transform.LocalRotation = lean + hover.Wide * 60f * Wave(hover.WideRate, 0.25f);
        var scale = DroneLook.Scale * (1f + extraScale);
        Transform.LocalScale = new Vector2(scale * GetRollScale(), scale);
        flame.LocalScale = flameScale * new Vector2(0.75f, 0.62f + thrust * 0.5f + 0.12f * Wave(11f));
    }

    private void BeatWings()
    {
        var (fold, swing) = (1f - look.Wings.Fold * (0.5f + 0.5f * Wave(look.Wings.Rate)), look.Wings.Swing * Wave(look.Wings.Rate, 0.25f));
        right.LocalScale = left.LocalScale = new Vector2(fold, 1f);
        (right.LocalRotation, left.LocalRotation) = (swing, -swing);
    }

    /// <summary>Advances the drone's occasional roll. Returns the horizontal scale that makes the sprite look rolled.</summary>
    private float GetRollScale()
    {
        nextRoll -= Time.Delta;
        if (nextRoll > 0f) return 1f;
        roll += Time.Delta / RollSeconds;
        if (roll < 1f) return MathF.Cos(MathF.Tau * roll);
        (roll, nextRoll) = (0f, 4f + 5f * Rng.ForEffects.NextSingle());
        return 1f;
    }

    private float Wave(float rate, float ahead = 0f) => MathF.Sin(MathF.Tau * (age * rate + ahead));
}
