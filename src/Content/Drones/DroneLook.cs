using Vantoria.Content.Effects;

namespace Vantoria.Content.Drones;

/// <summary>How a drone moves its wings: times a second, how far they fold, and how many degrees they swing.</summary>
internal readonly record struct Wingbeat(float Rate, float Fold, float Swing);

/// <summary>How a drone hovers: how far and how often it strays from its place to the sides and up and down.</summary>
internal readonly record struct Hover(float Wide, float WideRate, float High, float HighRate);

/// <summary>What a drone looks like, and the temper that shows in how it flies.</summary>
/// <param name="Joint">Of the right wing, in units; the left one mirrors it.</param>
internal sealed record DroneLook(string Id, Vector2 Joint, Wingbeat Wings, Hover Hover, Glow Glow)
{
    /// <summary>Of the pictures, which are drawn for the hangar.</summary>
    public const float Scale = 1.05f;

    /// <summary>Below the ship: one has to see where that is hit.</summary>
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
            // A rim of light, or the drone would disappear beside its own shots.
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
        var temper = new DroneTemper { look = this, flame = flame.Transform, right = right.Transform, left = left.Transform };
        look.Add(temper);
        look.Add(new DroneVisit { id = Id, temper = temper });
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

/// <summary>Beats the wings, strays around its place, leans into its way, and now and then makes a little turn for joy.</summary>
internal sealed class DroneTemper : Component
{
    private const float MaxLean = 24f, LeanPerSpeed = 4f, RollSeconds = 0.55f;

    private Vector2 lastPlace;
    private float age, lean, thrust, nextRoll, roll;

    /// <summary>How much larger than at its place it is seen.</summary>
    public float nearness;

    public required DroneLook look;
    public required Transform flame;
    public required Transform right;
    public required Transform left;

    protected override void OnEnabled()
    {
        lastPlace = Place;
        // No two of a kind beat as one.
        age = 7f * Rng.Looks.NextSingle();
        (lean, thrust, roll) = (0f, 0f, 0f);
        nextRoll = 2f + 3f * Rng.Looks.NextSingle();
    }

    private Vector2 Place => Object.Parent!.Transform.Position;

    protected override void OnUpdate()
    {
        if (Time.Delta <= 0f) return;
        age += Time.Delta;
        var speed = (Place - lastPlace) / Time.Delta;
        lastPlace = Place;
        var calm = 1f - MathF.Exp(-9f * Time.Delta);
        lean += (Math.Clamp(-speed.X * LeanPerSpeed, -MaxLean, MaxLean) - lean) * calm;
        thrust += (Math.Clamp(speed.Y * 0.12f, -0.4f, 1f) - thrust) * calm;
        BeatWings();
        var hover = look.Hover;
        Transform.LocalPosition = new Vector2(hover.Wide * Wave(hover.WideRate), hover.High * Wave(hover.HighRate));
        Transform.LocalRotation = lean + hover.Wide * 60f * Wave(hover.WideRate, 0.25f);
        var scale = DroneLook.Scale * (1f + nearness);
        Transform.LocalScale = new Vector2(scale * Roll(), scale);
        flame.LocalScale = new Vector2(0.75f, 0.62f + thrust * 0.5f + 0.12f * Wave(11f));
    }

    private void BeatWings()
    {
        var (fold, swing) = (1f - look.Wings.Fold * (0.5f + 0.5f * Wave(look.Wings.Rate)), look.Wings.Swing * Wave(look.Wings.Rate, 0.25f));
        right.LocalScale = left.LocalScale = new Vector2(fold, 1f);
        (right.LocalRotation, left.LocalRotation) = (swing, -swing);
    }

    /// <summary>The width that is seen of it: all of it, but for a roll around its own axis every few seconds.</summary>
    private float Roll()
    {
        nextRoll -= Time.Delta;
        if (nextRoll > 0f) return 1f;
        roll += Time.Delta / RollSeconds;
        if (roll < 1f) return MathF.Cos(MathF.Tau * roll);
        (roll, nextRoll) = (0f, 4f + 5f * Rng.Looks.NextSingle());
        return 1f;
    }

    private float Wave(float rate, float ahead = 0f) => MathF.Sin(MathF.Tau * (age * rate + ahead));
}
