using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Shows how badly a boss is damaged, with cracks, burning eyes and smoke. Add it to the object that holds the boss's sprites.</summary>
internal sealed class BossWounds : Component
{
    private const int BehindBoss = BattleOrder.Enemy - 8, InFrontOfBoss = BattleOrder.Enemy + 9;

    private static readonly (Material Usual, Material Brighter)[] Cracks = [BuildCracks(0.5f), BuildCracks(0.9f)];

    private static readonly Color[] EyeColors = [Glow.Amber.Edge.WithAlpha(0.45f), Glow.Red.Edge.WithAlpha(0.6f)];

    // Not red, because red bullets must stand out from the light behind the boss.
    private static readonly Color[] AuraColors = [Glow.Amber.Edge.WithAlpha(0.4f), Glow.Violet.Edge.WithAlpha(0.6f)];

    private static readonly Material EyeMaterial = new();

    private readonly SpriteRenderer aura = new()
    {
        Sprite = Art.Sprite("fx/glow"), Material = Material.Additive, Order = BehindBoss, Alpha = 0f,
    };

    private readonly List<SpriteRenderer> eyes = [];
    private ParticleEmitter? smoke;

    public required HitFlash flash;

    /// <summary>Distances from the boss's centre to its right and upper edges, before scaling.</summary>
    public required Vector2 extent;

    /// <param name="phase">1 for the second phase, 2 for the third. The first has no wounds.</param>
    public void Show(int phase)
    {
        var (usual, brighter) = Cracks[phase - 1];
        flash.ChangeMaterials(usual, brighter);
        aura.Color = AuraColors[phase - 1];
        foreach (var eye in eyes) eye.Color = EyeColors[phase - 1];
        smoke!.Rate = 7f * phase;
        smoke.Play();
    }

    /// <summary>Makes a part of the boss fall off.</summary>
    public void BreakOff(SpriteRenderer part)
    {
        if (!part.Object.Active) return;
        var outwards = MathF.Sign(part.Transform.Position.X - Transform.Position.X);
        var piece = new SceneObject("broken part")
        {
            // With the part's colour, because a part that the boss has thrown is invisible.
            new SpriteRenderer { Sprite = part.Sprite, Color = part.Color, FlipX = part.FlipX, Order = part.Order },
            new BrokenPart { velocity = new Vector2(outwards * Rng.Range(1.2f, 2.4f), 3.5f), spin = -outwards * 260f },
        };
        part.Object.Parent!.Add(piece);
        (piece.At, piece.Transform.LocalRotation, piece.Transform.LocalScale) =
            (part.Object.At, part.Transform.LocalRotation, part.Transform.LocalScale);
        piece.SetParent(null);
        part.Object.Active = false;
        Explosions.Small.SetOff(part.Transform.Position);
    }

    /// <summary>Makes rays of light burst from the dying boss until it breaks apart.</summary>
    public void Burst(float seconds, bool scattersParts)
    {
        smoke!.Stop();
        foreach (var eye in eyes) eye.Alpha = 0f;
        if (seconds <= 0f)
        {
            aura.Alpha = 0f;
            return;
        }
        var burst = new SceneObject("rays")
        {
            new SpriteRenderer
            {
                Sprite = Art.Sprite("fx/rays"), Material = Material.Additive, Order = BehindBoss, Color = Flame.Hot.WithAlpha(0.4f),
            },
        };
        Object.Add(burst);
        burst.Transform.LocalScale = Vector2.Zero;
        burst.Transform.DoRotate(60f, seconds).SetEase(Ease.Linear);
        burst.Transform.DoScale(2.2f * MathF.Max(extent.X, extent.Y), seconds).SetEase(Ease.InQuad).OnComplete(() =>
        {
            burst.Active = false;
            aura.Alpha = 0f;
            if (scattersParts) ScatterParts();
        });
    }

    /// <summary>Scatters small copies of the boss's parts, and makes a large one tumble past the camera.</summary>
    private void ScatterParts()
    {
        // Transparent parts are left out: they only light up during attacks. Parts that broke off earlier are used again.
        var visible = Object.GetAllInChildren<SpriteRenderer>(includeInactive: true)
            .FindAll(x => x.Material.Blend != BlendMode.Additive && x.Sprite is not null && x.Alpha > 0f);
        var eyesByFace = visible.FindAll(IsEye).ToLookup(eye => FindFace(eye, visible));
        var parts = visible.Where(x => !IsEye(x)).OrderByDescending(x => x.Sprite!.Size.X * x.Sprite.Size.Y)
            .DistinctBy(x => x.Sprite).Skip(1).ToArray();
        if (parts.Length == 0) return;
        ThrowPastCamera(parts[0], eyesByFace[parts[0]]);

        // Particles are single sprites, and a face without its eyes would look hollow.
        var small = parts.Where(x => !eyesByFace.Contains(x)).Select(x => x.Sprite!).ToArray();
        if (small.Length == 0) return;
        var wreckage = BossEffects.Wreckage(12, size: 0.95f, speed: 8f);
        (wreckage.Sprites, wreckage.Order) = (small, BattleOrder.Effect - 3);
        var scattered = new SceneObject("wreckage") { wreckage };
        Scenes.Current.Add(scattered);
        scattered.At = Transform.Position;
        scattered.Destroy(BossEffects.AfterglowSeconds);
    }

    /// <summary>Makes a copy of a part grow and tumble past the ship, on the side that has more space.</summary>
    public void ThrowPastCamera(SpriteRenderer part, IEnumerable<SpriteRenderer> eyesOnPart)
    {
        const float Seconds = 2.2f, SecondsToShip = 1.6f, PassingX = 2.2f, FinalScale = 2.2f;
        var shipX = PlayerShipSingleton.GetShipObject(0)?.Transform.Position.X ?? 0f;
        var sideways = shipX > 0f ? -1f : 1f;
        var large = new SceneObject("large part")
        {
            new SpriteRenderer { Sprite = part.Sprite, FlipX = part.FlipX, Order = BattleOrder.Player - 10 },
            new BrokenPart
            {
                velocity = new Vector2((sideways * PassingX - Transform.Position.X) / SecondsToShip, 3.5f),
                spin = -sideways * 130f, seconds = Seconds,
            },
        };
        foreach (var eye in eyesOnPart)
        {
            var dazed = new SpriteRenderer
            {
                Sprite = Art.Sprite("ui/eye_dazed"), Size = new Vector2(0.8f * MathF.Max(eye.Sprite!.Size.X, eye.Sprite.Size.Y)),
                Order = BattleOrder.Player - 9,
            };
            var position = part.Transform.InverseTransformPoint(eye.Transform.Position);
            large.Add(new SceneObject("dazed eye") { dazed }.Placed(position.X, position.Y));
        }
        Scenes.Current.Add(large);
        large.At = Transform.Position;
        large.Transform.LocalScale = Transform.WorldScale;
        large.Transform.DoScale(FinalScale, Seconds).SetEase(Ease.InQuad);
    }

    private static bool IsEye(SpriteRenderer part) => part.Name.Contains("eye");

    /// <summary>Returns the part that is directly behind an eye. Null if there is none.</summary>
    private static SpriteRenderer? FindFace(SpriteRenderer eye, List<SpriteRenderer> parts) =>
        parts.Where(x => x.Order < eye.Order && !IsEye(x) && Covers(x, eye.Transform.Position)).MaxBy(x => x.Order);

    private static bool Covers(SpriteRenderer part, Vector2 position)
    {
        var sprite = part.Sprite!;
        var offset = part.Transform.InverseTransformPoint(position) / sprite.Size;
        var pivot = part.FlipX ? new Vector2(1f - sprite.Pivot.X, sprite.Pivot.Y) : sprite.Pivot;
        return new Rect(-pivot, Vector2.One - pivot).Contains(offset);
    }

    protected override void OnWake()
    {
        foreach (var part in Object.GetAllInChildren<SpriteRenderer>(includeInactive: true))
        {
            if (!IsEye(part) || part.Sprite is not { } sprite) continue;
            var light = new SpriteRenderer
            {
                Sprite = aura.Sprite, Material = Material.Additive, Order = part.Order + 1, Alpha = 0f,
                Size = new Vector2(1.1f * MathF.Max(sprite.Size.X, sprite.Size.Y)),
            };
            eyes.Add(light);
            // A material of their own keeps the eyes free of cracks.
            part.Material = EyeMaterial;
            part.Object.Add(new SceneObject("burning") { light });
        }
        aura.Size = 5f * extent;
        smoke = EffectParts.Puffs(0, 0.5f, 1.2f);
        (smoke.PlayOnEnable, smoke.Loop, smoke.Duration, smoke.Order, smoke.SpawnArea) = (false, true, 1f, InFrontOfBoss, extent);
        (smoke.Speed, smoke.Spread, smoke.Drag, smoke.Color) = ((0.8f, 1.8f), 40f, 0f, new Gradient(Color.Hex("#b8a4c4"), Flame.Soot));
        Object.Add(new SceneObject("aura") { new Pulse { amount = 0.08f, rate = 1.2f }, aura });
        Object.Add(new SceneObject("smoke") { smoke });
    }

    private static (Material Usual, Material Brighter) BuildCracks(float cracked)
    {
        return (Build(1f), Build(1.3f));

        Material Build(float light)
        {
            var material = new Material { Shader = "cracks" };
            material.Set("_Cracked", cracked);
            material.Set("_Light", light);
            return material;
        }
    }
}

/// <summary>A part that has broken off a boss. It flies up, tumbles down and fades at the end.</summary>
internal sealed class BrokenPart : Component
{
    private const float Gravity = 9f, FadeSeconds = 0.2f;

    public float seconds = 1.5f;

    public Vector2 velocity;

    /// <summary>Degrees per second, counter-clockwise.</summary>
    public float spin;

    protected override void OnStart()
    {
        foreach (var picture in Object.GetAllInChildren<SpriteRenderer>()) picture.DoFade(0f, FadeSeconds).SetDelay(seconds - FadeSeconds);
        Object.Destroy(seconds);
    }

    protected override void OnUpdate()
    {
        velocity.Y -= Gravity * Time.Delta;
        Transform.Position += velocity * Time.Delta;
        Transform.LocalRotation += spin * Time.Delta;
    }
}
