using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Guns;

/// <summary>What guns are equipped with: muzzle flashes, beams and lightning.</summary>
public static class GunParts
{
    private static readonly Sprite[] Lightnings = Art.Sprites("fx/lightning_", 4);

    [Template("Effect/beam end cyan")]
    public static readonly Template<ParticleEmitter> BeamEndCyan = BeamEnd(Glow.Cyan);

    [Template("Effect/beam end red")]
    public static readonly Template<ParticleEmitter> BeamEndRed = BeamEnd(Glow.Red);

    [Template("Effect/beam end violet")]
    public static readonly Template<ParticleEmitter> BeamEndViolet = BeamEnd(Glow.Violet);

    [Template("Effect/beam end green")]
    public static readonly Template<ParticleEmitter> BeamEndGreen = BeamEnd(Glow.Green);

    [Template("Effect/lightning")]
    public static readonly Template<ThunderLineEffect> Lightning = LightningOf(Glow.Cyan, Color.White);

    [Template("Effect/hostile lightning")]
    public static readonly Template<ThunderLineEffect> HostileLightning = LightningOf(Glow.Red, Glow.Red.Middle);

    public static Template<ParticleEmitter> BeamEndOf(Glow glow) => glow.Name switch
    {
        "cyan" => BeamEndCyan,
        "red" => BeamEndRed,
        "violet" => BeamEndViolet,
        "green" => BeamEndGreen,
        _ => throw new ArgumentException($"There is no end for a beam in {glow.Name}."),
    };

    /// <summary>The fire that leaves a barrel with a shot. Its object stands at the muzzle.</summary>
    public static ParticleEmitter Muzzle(Side side, float size = 1f)
    {
        // A ship fires so often that a large flash would hide its nose for good.
        if (side.IsPlayer) size *= 0.65f;
        var glow = side.Glow;
        var flame = Light(glow, 0.85f * size, 0.07f, $"fx/muzzle_{glow.Name}");
        flame.Angle = 0f;
        flame.Color = new Gradient(Color.White, Color.White, Color.Clear);
        flame.SizeOverLife = new Curve(1f, 1.15f, 0.8f);
        var light = Shine(glow, 1.5f * size, 0.11f);
        foreach (var part in (ParticleEmitter[])[flame, light])
        {
            part.PlayOnEnable = part.InWorld = false;
            part.Order = BattleOrder.Effect;
        }
        _ = new SceneObject("muzzle") { flame, light }.Placed(0f, side.MuzzleDistance);
        return flame;
    }

    /// <summary>A beam that shows for a moment after each tick of its gun.</summary>
    public static LaserVisual Beam(Side side, Glow glow, bool through = false)
    {
        var line = BeamLine(side, glow);
        var muzzle = BeamMuzzle(glow);
        var beam = new LaserVisual
        {
            lineRenderer = line,
            muzzleVfx = muzzle,
            hitPointVfxModel = BeamEndOf(glow),
            targetLayerMask = side.TargetMask,
            throughTarget = through,
            sizeCore = 0.3f,
            lineRendererSize = new SizeData(SizeType.RelativeWithCore, 1.6f),
            muzzleSize = new SizeData(SizeType.RelativeWithCore, 1.9f),
            hitPointSize = new SizeData(SizeType.RelativeWithCore, 1.8f),
        };
        _ = new SceneObject("beam") { beam, line.Object, muzzle.Object };
        return beam;
    }

    /// <summary>A line on an object of its own.</summary>
    public static LineRenderer BeamLine(Side side, Glow glow)
    {
        var line = new LineRenderer
        {
            Width = 1f,
            // The sprite is uniform along the beam, so its middle third is stretched. The GPU draws a thin beam from a small mipmap, which blends the
            // sprite's ends with its neighbours in the atlas: tiled, the beam would have a dark seam every few pixels.
            Sprite = Art.Sprite($"fx/laser_{glow.Name}").Slice(1, 3)[1],
            Material = side.Light,
            // A ship may have several beams, all on one boss, which has to be seen through them. Hostile ones are brighter than white, for a red
            // halo.
            Color = side.IsPlayer ? Color.White.WithAlpha(0.6f) : new Color(1.3f, 1f, 1f),
            Order = side.IsPlayer ? BattleOrder.PlayerBeam : BattleOrder.EnemyBeam,
        };
        _ = new SceneObject("line") { line };
        return line;
    }

    public static ParticleEmitter BeamMuzzle(Glow glow)
    {
        var light = Burning(glow, 1.1f);
        var muzzle = new SceneObject("muzzle") { light };
        if (glow == Glow.Red) muzzle.Add(BehindHostileMuzzle());
        return light;
    }

    /// <summary>Covers the sky, to which the muzzle's light is added.</summary>
    private static SpriteRenderer BehindHostileMuzzle() => new()
    {
        Sprite = Art.Sprite("fx/soft_circle"), Size = new Vector2(1.2f), Color = Glow.Red.Edge, Order = BattleOrder.EnemyBeam - 1,
    };

    /// <summary>Burns for as long as it is switched on. Where the player's beams end, an enemy has to be seen.</summary>
    private static Template<ParticleEmitter> BeamEnd(Glow glow) =>
        glow == Glow.Red ? BeamEnd(glow, 1f) : BeamEnd(glow with { Core = glow.Middle }, 0.5f);

    private static Template<ParticleEmitter> BeamEnd(Glow glow, float size) => new(() => new SceneObject("beam end")
    {
        Burning(glow, 1.3f * size),
        new SceneObject("sparks")
        {
            new ParticleEmitter
            {
                Sprites = [Art.Sprite("fx/spark")],
                Material = Material.Additive,
                Order = BattleOrder.Effect,
                Loop = true,
                FacesVelocity = true,
                Rate = 60f * size,
                Life = (0.1f, 0.3f),
                Speed = (3f, 9f),
                Drag = 5f,
                Size = (0.3f * size, 0.7f * size),
                Color = glow.Fading,
            },
        },
    });

    private static ParticleEmitter Burning(Glow glow, float size) => new()
    {
        Sprites = [Art.Sprite($"fx/laser_end_{glow.Name}")],
        Material = Material.Additive,
        // Hostile beams, the only red ones, would cover their own ends.
        Order = glow == Glow.Red ? BattleOrder.EnemyShot : BattleOrder.Effect,
        InWorld = false,
        Loop = true,
        Rate = 32f,
        Life = (0.05f, 0.12f),
        Speed = 0f,
        Size = (0.65f * size, size),
        Angle = (0f, 360f),
        // Several burn over each other, and whatever is hostile has to outshine them.
        Color = new Gradient(Color.White.WithAlpha(0.3f), Color.White.WithAlpha(0.08f)),
    };

    private static Template<ThunderLineEffect> LightningOf(Glow glow, Color color) => new(() =>
    {
        var line = new LineRenderer
        {
            Width = 1f,
            Sprite = Lightnings[0],
            Material = Material.Additive,
            Order = BattleOrder.Effect,
            Color = color.WithAlpha(0.7f),
        };
        var (start, end) = (LightningEnd(glow, 0.9f), LightningEnd(glow, 1.4f));
        return new SceneObject("lightning")
        {
            line,
            new ThunderLineEffect
            {
                lineRenderer = line,
                listLineTexture = [.. Lightnings],
                changeTextureSpeed = 24f,
                lineSizeMulti = 0.55f,
                startVfx = start,
                endVfx = end,
                startVfxSizeMulti = 0.7f,
                endVfxSizeMulti = 0.7f,
            },
            new SceneObject("start") { start },
            new SceneObject("end") { end },
        };
    });

    private static ParticleEmitter LightningEnd(Glow glow, float size) => new()
    {
        Sprites = [Art.Sprite("fx/flash"), Art.Sprite("fx/glow")],
        Material = Material.Additive,
        Order = BattleOrder.Effect,
        InWorld = false,
        Loop = true,
        Rate = 20f,
        Life = (0.05f, 0.1f),
        Speed = 0f,
        Size = (size * 0.6f, size),
        Angle = (0f, 360f),
        // Many strike one boss, who must still be seen.
        Color = new Gradient(glow.Middle.WithAlpha(0.5f), glow.Edge.WithAlpha(0f)),
    };
}

/// <summary>Makes beams as wide as the gun's first row says.</summary>
internal sealed class WidthOfRow : Component
{
    private IReadOnlyList<BulletData>? seen;

    public required GunUseBulletData gun;
    public required List<LaserVisual> beams;

    protected override void OnUpdate()
    {
        if (ReferenceEquals(seen, gun.listBulletData)) return;
        seen = gun.listBulletData;
        if (seen.Count == 0 || seen[0].size <= 0f) return;
        foreach (var beam in beams) beam.sizeCore = seen[0].size;
    }
}

/// <summary>For guns without a flash or a sound of their own: gives them one whenever they fire.</summary>
internal sealed class AnswerToFire : Component
{
    private float seen = ObjectEngine.Never;

    public required Gun gun;
    public ParticleEmitter? flash;
    public SoundData? sound;

    protected override void OnUpdate()
    {
        if (gun.lastTimeStartFire == seen) return;
        seen = gun.lastTimeStartFire;
        flash?.Play();
        sound?.PlayIfNotInFrame(Transform.Position);
    }
}

/// <summary>Hums for as long as the ticks of a beam gun keep coming.</summary>
internal sealed class BeamSound : Component
{
    private const float Lasts = 0.3f;
    private static readonly SoundData Start = new("Battle", "Laser Start"), Hum = new("Battle", "Laser Loop"), End = new("Battle", "Laser End");

    private SoundController? humming;

    public required Gun gun;
    public float volume = 0.6f;

    protected override void OnUpdate()
    {
        var fires = Time.Now - gun.lastTimeStartFire < Lasts;
        if (fires == humming is not null) return;
        if (fires)
        {
            Start.PlayIfNotInFrame(Transform.Position);
            humming = Hum.PlayLoop();
            if (humming?.AudioSource is not { } source) return;
            source.Volume *= volume;
            source.PlaceAt(Transform.Position);
        }
        else
        {
            Hush();
            End.PlayIfNotInFrame(Transform.Position);
        }
    }

    protected override void OnDisabled() => Hush();

    private void Hush()
    {
        humming?.Stop();
        humming = null;
    }
}
