using Vantoria.Content.Effects;

namespace Vantoria.Content.Ships;

/// <summary>Where a part is joined to the right side of a ship, in units; the left side mirrors it.</summary>
internal readonly record struct Joint(float X, float Y);

/// <summary>One of the plumes that a ship grows: its root, how far it leans out from straight ahead, and its size.</summary>
internal readonly record struct Plume(float X, float Y, float Lean, float Size);

/// <summary>What a ship is put together from. Each picture stands for a pair but the body's.</summary>
internal sealed record ShipLook(string Id, Joint Wing, Joint? Tail, Joint Engine, string Flame, Plume[] Plumes)
{
    public const int Stances = 6;
    private const int Below = BattleOrder.Player - 4;
    private static readonly string[] Sides = ["right", "left"];

    /// <summary>The ship as it is drawn, in the colours of a dye. It stands in its first stance until it is told another.</summary>
    public SceneObject Build(string name, Material? dye = null)
    {
        var skeleton = new Skeleton { Clips = Clips(), PlayFirst = "idle_1" };
        var ship = new SceneObject(name) { skeleton, new ShipSkin { skeletonAnimation = skeleton } };
        for (var i = 0; i < Plumes.Length; i++)
        {
            var (x, y, lean, size) = Plumes[i];
            AddPair(ship, $"plume {i}", "plume", new Joint(x, y), Below + 1, dye, lean, size);
        }
        if (Tail is { } tail) AddPair(ship, "tail", "tail", tail, Below + 2, dye);
        AddPair(ship, "wing", "wing", Wing, Below + 3, dye);
        ship.Add(Part("body", "body", Below + 4, dye));
        // A longer flame still begins at the nozzle: the engines are scaled around their own height.
        var engines = new SceneObject("engines").Placed(0f, Engine.Y);
        foreach (var side in Sides)
        {
            var flame = new SpriteRenderer { Sprite = Art.Sprite($"fx/flame_{Flame}"), Material = Material.Additive, Order = Below };
            engines.Add(new SceneObject($"flame {side}") { flame }.Placed(side == "left" ? -Engine.X : Engine.X, 0f));
        }
        ship.Add(engines);
        return ship;
    }

    private void AddPair(SceneObject ship, string name, string art, Joint joint, int order, Material? dye, float lean = 0f, float size = 1f)
    {
        foreach (var side in Sides)
        {
            var way = side == "left" ? -1f : 1f;
            var part = Part($"{name} {side}", art, order, dye, flipped: way < 0f).Placed(joint.X * way, joint.Y);
            part.Transform.LocalRotation = -lean * way;
            part.Transform.LocalScale = new Vector2(size);
            ship.Add(part);
        }
    }

    private SceneObject Part(string name, string art, int order, Material? dye, bool flipped = false) => new(name)
    {
        new SpriteRenderer { Sprite = Art.Sprite($"ship/{Id}_{art}"), Order = order, FlipX = flipped, Material = dye ?? Material.Default },
    };

    /// <summary>A stance for each evolution: with each, another pair of plumes unfolds, the wings open wider and the engines burn longer.</summary>
    private List<Clip> Clips()
    {
        var clips = new List<Clip>();
        for (var stance = 1; stance <= Stances; stance++)
        {
            var grown = stance - 1;
            var clip = new Clip($"idle_{stance}", 1.6f);
            foreach (var side in Sides)
            {
                var way = side == "left" ? -1f : 1f;
                clip.Add($"wing {side}", Pose.Rotation, (0f, way * 1.5f * grown), (0.8f, way * (1.5f * grown + 2f)), (1.6f, way * 1.5f * grown));
                if (Tail is not null) clip.Add($"tail {side}", Pose.Rotation, (0f, 0f), (0.8f, -way * (1.5f + grown)), (1.6f, 0f));
                clip.Add($"flame {side}", Pose.ScaleX, (0f, 0.8f + 0.08f * grown));
                clip.Add($"flame {side}", Pose.ScaleY, Flicker(0.6f + 0.13f * grown));
                for (var i = 0; i < Plumes.Length; i++)
                {
                    var size = i < grown ? 0.9f + 0.05f * (grown - i) : 0f;
                    clip.Add($"plume {i} {side}", Pose.Scale, (0f, size), (0.8f, size * 1.04f), (1.6f, size));
                    clip.Add($"plume {i} {side}", Pose.Rotation, (0f, 0f), (0.5f + 0.1f * i, way * 3f), (1.6f, 0f));
                }
            }
            clip.Add("body", Pose.Scale, (0f, 1f + 0.015f * grown));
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
