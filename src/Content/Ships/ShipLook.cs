using Vantoria.Content.Effects;

namespace Vantoria.Content.Ships;

/// <summary>Position of a part on the right side of a ship. The left side mirrors it.</summary>
internal readonly record struct Joint(float X, float Y);

/// <summary>A feather-like ornament that a ship gets when it evolves.</summary>
/// <param name="Lean">Angle in degrees from the ship's longitudinal axis.</param>
internal readonly record struct Plume(float X, float Y, float Lean, float Size);

/// <summary>The parts of a ship. Every sprite except the body is used twice, mirrored on the left.</summary>
internal sealed record ShipLook(string Id, Joint Wing, Joint? Tail, Joint Engine, string Flame, Plume[] Plumes)
{
    public const int Stances = 6;
    private const int LowestOrder = BattleOrder.Player - 4;
    private static readonly string[] Sides = ["right", "left"];

    /// <summary>Builds the ship in its first evolution stage.</summary>
    /// <param name="dye">Material that recolours the ship.</param>
    public SceneObject Build(string name, Material? dye = null)
    {
        var skeleton = new Skeleton { Clips = Clips(), InitialClip = "idle_1" };
        var ship = new SceneObject(name) { skeleton, new ShipSkin { skeletonAnimation = skeleton } };
        for (var i = 0; i < Plumes.Length; i++)
        {
            var (x, y, lean, size) = Plumes[i];
            AddPair(ship, $"plume {i}", "plume", new Joint(x, y), LowestOrder + 1, dye, lean, size);
        }
        if (Tail is { } tail) AddPair(ship, "tail", "tail", tail, LowestOrder + 2, dye);
        AddPair(ship, "wing", "wing", Wing, LowestOrder + 3, dye);
        ship.Add(Part("body", "body", LowestOrder + 4, dye));
        // The flames grow from this object's origin, so place it at the nozzles.
        var engines = new SceneObject("engines").Placed(0f, Engine.Y);
        foreach (var side in Sides)
        {
            var flame = new SpriteRenderer { Sprite = Art.Sprite($"fx/flame_{Flame}"), Material = Material.Additive, Order = LowestOrder };
            engines.Add(new SceneObject($"flame {side}") { flame }.Placed(side == "left" ? -Engine.X : Engine.X, 0f));
        }
        ship.Add(engines);
        return ship;
    }

    private void AddPair(SceneObject ship, string name, string art, Joint joint, int order, Material? dye, float lean = 0f, float size = 1f)
    {
        foreach (var side in Sides)
        {
            var mirror = side == "left" ? -1f : 1f;
            var part = Part($"{name} {side}", art, order, dye, flipped: mirror < 0f).Placed(joint.X * mirror, joint.Y);
            part.Transform.LocalRotation = -lean * mirror;
            part.Transform.LocalScale = new Vector2(size);
            ship.Add(part);
        }
    }

    private SceneObject Part(string name, string art, int order, Material? dye, bool flipped = false) => new(name)
    {
        new SpriteRenderer { Sprite = Art.Sprite($"ship/{Id}_{art}"), Order = order, FlipX = flipped, Material = dye ?? Material.Default },
    };

    /// <summary>Builds an idle animation for each evolution stage.</summary>
    private List<Clip> Clips()
    {
        var clips = new List<Clip>();
        for (var stance = 1; stance <= Stances; stance++)
        {
            var plumeCount = stance - 1;
            var clip = new Clip($"idle_{stance}", 1.6f);
            foreach (var side in Sides)
            {
                var mirror = side == "left" ? -1f : 1f;
                clip.Add($"wing {side}", Pose.Rotation,
                    (0f, mirror * 1.5f * plumeCount), (0.8f, mirror * (1.5f * plumeCount + 2f)), (1.6f, mirror * 1.5f * plumeCount));
                if (Tail is not null) clip.Add($"tail {side}", Pose.Rotation, (0f, 0f), (0.8f, -mirror * (1.5f + plumeCount)), (1.6f, 0f));
                clip.Add($"flame {side}", Pose.ScaleX, (0f, 0.8f + 0.08f * plumeCount));
                clip.Add($"flame {side}", Pose.ScaleY, Flicker(0.6f + 0.13f * plumeCount));
                for (var i = 0; i < Plumes.Length; i++)
                {
                    var size = i < plumeCount ? 0.9f + 0.05f * (plumeCount - i) : 0f;
                    clip.Add($"plume {i} {side}", Pose.Scale, (0f, size), (0.8f, size * 1.04f), (1.6f, size));
                    clip.Add($"plume {i} {side}", Pose.Rotation, (0f, 0f), (0.5f + 0.1f * i, mirror * 3f), (1.6f, 0f));
                }
            }
            clip.Add("body", Pose.Scale, (0f, 1f + 0.015f * plumeCount));
            clips.Add(clip);
        }
        return clips;
    }

    private static Key[] Flicker(float length)
    {
        var keys = new Key[17];
        for (var i = 0; i < keys.Length; i++) keys[i] = (i * 0.1f, length * (i % 2 == 0 ? 1f : 1.22f));
        return keys;
    }
}
