using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Guns;

/// <summary>Muzzle flashes, beams and lightning for guns.</summary>
public static class GunParts
{
    private static readonly Sprite[] Lightnings = Art.Sprites("fx/lightning_", 4);

    /// <summary>Materials of the player's beams, by colour name. Sharing them saves draw calls.</summary>
    private static readonly Dictionary<string, Material> FlowingLights =
        new[] { Glow.Cyan, Glow.Violet, Glow.Green }.ToDictionary(glow => glow.Name, BuildFlowingLight);

    /// <summary>Material of sprites in front of a beam. Of two renderers with the same order, the one with the newer material is in front.</summary>
    private static readonly Material InFrontOfBeam = new();

    [Template("Effect/beam end cyan")]
    public static readonly Template<ParticleEmitter> BeamEndCyan = BeamEnd(Glow.Cyan);

    [Template("Effect/beam end red")]
    public static readonly Template<ParticleEmitter> BeamEndRed = BeamEnd(Glow.Red);

    [Template("Effect/beam end violet")]
    public static readonly Template<ParticleEmitter> BeamEndViolet = BeamEnd(Glow.Violet);

    [Template("Effect/beam end green")]
    public static readonly Template<ParticleEmitter> BeamEndGreen = BeamEnd(Glow.Green);

    [Template("Effect/lightning")]
    public static readonly Template<ThunderLineEffect> Lightning = LightningOf(Glow.Cyan, Glow.Cyan.Middle);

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

    /// <summary>Builds a muzzle flash. The caller must add the flash's object to the gun.</summary>
    public static ParticleEmitter Muzzle(Side side, float size = 1f)
    {
        // A ship fires so often that a large flash would hide its nose permanently.
        if (side.IsPlayer) size *= 0.65f;
        // Amber for enemies, because a red flash would look like a bullet.
        var glow = side.IsPlayer ? side.Glow : Glow.Amber;
        var flame = Light(glow, 0.85f * size, 0.07f, $"fx/muzzle_{glow.Name}");
        (flame.Angle, flame.Material) = (0f, Material.Default);
        flame.Color = Color.White;
        flame.SizeOverLife = new Curve(0.8f, 1.15f, 0.4f);
        var light = Shine(glow, 1.5f * size, 0.11f);
        foreach (var part in (ParticleEmitter[])[flame, light])
        {
            part.PlayOnEnable = part.UsesWorldSpace = false;
            part.Order = BattleOrder.Effect;
        }
        _ = new SceneObject("muzzle") { flame, light }.Placed(0f, side.MuzzleDistance);
        return flame;
    }

    /// <summary>Builds a beam that is visible for a moment each time its gun fires.</summary>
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

    /// <summary>Builds the visible line of a beam, on a separate scene object.</summary>
    public static LineRenderer BeamLine(Side side, Glow glow)
    {
        var line = new LineRenderer
        {
            Width = 1f,
            Sprite = GetBeamSprite(glow),
            Material = side.IsPlayer ? FlowingLights[glow.Name] : side.LightMaterial,
            // The player's beams are translucent, so that they do not hide a boss. Values above 1 add a halo, here a red one for enemies.
            Color = side.IsPlayer ? new Gradient(Color.White.WithAlpha(0.45f), Color.White.WithAlpha(0.22f)) : new Color(1.3f, 1f, 1f),
            Order = side.IsPlayer ? BattleOrder.PlayerBeam : BattleOrder.EnemyBeam,
        };
        _ = new SceneObject("line") { line };
        return line;
    }

    /// <summary>Returns the uniform middle of a beam's sprite, for stretching to any length. Tiling the sprite would show dark seams.</summary>
    private static Sprite GetBeamSprite(Glow glow) => Art.Sprite($"fx/laser_{glow.Name}").Slice(1, 3)[1];

    private static Material BuildFlowingLight(Glow glow)
    {
        var material = new Material { Shader = "beam", Blend = BlendMode.Additive };
        material.SetArea("_Area", GetBeamSprite(glow));
        material.Set("_Color", Color.Lerp(glow.Middle, glow.Edge, 0.3f));
        return material;
    }

    public static ParticleEmitter BeamMuzzle(Glow glow)
    {
        var light = BuildBeamFlare(glow, 1.1f);
        var muzzle = new SceneObject("muzzle") { light };
        if (glow == Glow.Red) muzzle.With(BuildBeamSource(), BuildBeamLight());
        else muzzle.Add(BuildMuzzleGlow(glow));
        return light;
    }

    /// <summary>Builds the turning star that covers the blunt end of an enemy's beam.</summary>
    private static SceneObject BuildBeamSource() => new("source")
    {
        new AutoRotateAdvanced { minSpeed = 140f, maxSpeed = 140f },
        new Pulse { amount = 0.09f, rate = 7f },
        new SpriteRenderer
        {
            Sprite = Art.Sprite("fx/beam_source"), Size = new Vector2(1.4f), Order = BattleOrder.EnemyBeam, Material = InFrontOfBeam,
        },
    };

    /// <summary>Returns the red light that an enemy's beam casts on the enemy.</summary>
    private static SpriteRenderer BuildBeamLight() => new()
    {
        Sprite = Art.Sprite("fx/glow"), Size = new Vector2(7f), Color = Glow.Red.Edge.WithAlpha(0.42f), Material = Material.Additive,
        Order = BattleOrder.PlayerFlash - 1,
    };

    /// <summary>Returns a steady round light that covers the blunt end of a player's beam.</summary>
    private static SpriteRenderer BuildMuzzleGlow(Glow glow) => new()
    {
        Sprite = Art.Sprite($"fx/laser_end_{glow.Name}"), Size = new Vector2(1.3f), Material = Material.Additive, Order = BattleOrder.PlayerBeam + 1,
    };

    /// <summary>Builds the light at the end of a beam.</summary>
    private static Template<ParticleEmitter> BeamEnd(Glow glow) =>
        // Red means an enemy's beam. The light is smaller for the player's beams, so that enemies stay visible.
        glow == Glow.Red ? BeamEnd(glow, 1f) : BeamEnd(glow with { Core = glow.Middle }, 0.5f);

    private static Template<ParticleEmitter> BeamEnd(Glow glow, float size) => new(() => new SceneObject("beam end")
    {
        BuildBeamFlare(glow, 1.3f * size),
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

    private static ParticleEmitter BuildBeamFlare(Glow glow, float size) => new()
    {
        Sprites = [Art.Sprite($"fx/laser_end_{glow.Name}")],
        Material = Material.Additive,
        // Enemy beams (red) are drawn in front of other effects, and so is the light at their end.
        Order = glow == Glow.Red ? BattleOrder.EnemyShot : BattleOrder.Effect,
        UsesWorldSpace = false,
        Loop = true,
        Rate = 32f,
        Life = (0.05f, 0.12f),
        Speed = 0f,
        Size = (0.65f * size, size),
        Angle = (0f, 360f),
        // Nearly transparent, because overlapping particles must not outshine enemy bullets.
        Color = new Gradient(Color.White.WithAlpha(0.3f), Color.White.WithAlpha(0.08f)),
    };

    private static Template<ThunderLineEffect> LightningOf(Glow glow, Color color) => new(() =>
    {
        var line = new LineRenderer
        {
            Width = 1f,
            Sprite = Lightnings[0],
            Material = Material.Additive,
            Order = glow == Glow.Red ? BattleOrder.Effect : BattleOrder.PlayerBeam,
            Color = color.WithAlpha(glow == Glow.Red ? 0.7f : 0.5f),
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
        UsesWorldSpace = false,
        Loop = true,
        Rate = 20f,
        Life = (0.05f, 0.1f),
        Speed = 0f,
        Size = (size * 0.6f, size),
        Angle = (0f, 360f),
        // Half transparent, because many bolts may strike the same boss and would hide it.
        Color = new Gradient(glow.Middle.WithAlpha(0.5f), glow.Edge.WithAlpha(0f)),
    };
}

/// <summary>Sets the width of a gun's beams to the size in its bullet data.</summary>
internal sealed class BeamWidthFromRow : Component
{
    private IReadOnlyList<BulletData>? lastRows;

    public required GunUseBulletData gun;
    public required List<LaserVisual> beams;

    protected override void OnUpdate()
    {
        if (ReferenceEquals(lastRows, gun.listBulletData)) return;
        lastRows = gun.listBulletData;
        if (lastRows.Count == 0 || lastRows[0].size <= 0f) return;
        foreach (var beam in beams) beam.sizeCore = lastRows[0].size;
    }
}

/// <summary>Adds a muzzle flash or a sound to guns that have none of their own.</summary>
internal sealed class FireFeedback : Component
{
    private float lastShot = ObjectEngine.Never;

    public required Gun gun;
    public ParticleEmitter? flash;
    public SoundData? sound;

    protected override void OnUpdate()
    {
        if (gun.lastTimeStartFire == lastShot) return;
        lastShot = gun.lastTimeStartFire;
        flash?.Play();
        sound?.PlayIfNotInFrame(Transform.Position);
    }
}

/// <summary>Plays a hum while a beam gun fires.</summary>
internal sealed class BeamSound : Component
{
    private const float StopDelay = 0.3f;
    private static readonly SoundData Start = new("Battle", "Laser Start"), Hum = new("Battle", "Laser Loop"), End = new("Battle", "Laser End");

    private SoundController? humming;

    public required Gun gun;
    public float volume = 0.6f;

    protected override void OnUpdate()
    {
        // An aimed laser without a target has no visible beam.
        var isFiring = Time.Now - gun.lastTimeStartFire < StopDelay && gun is not GunLaserAim { currentTarget: null };
        if (isFiring == humming is not null) return;
        if (isFiring)
        {
            Start.PlayIfNotInFrame(Transform.Position);
            humming = Hum.PlayLoop();
            if (humming?.AudioSource is not { } source) return;
            source.Volume *= volume;
            source.PanTo(Transform.Position);
        }
        else
        {
            StopHum();
            End.PlayIfNotInFrame(Transform.Position);
        }
    }

    protected override void OnDisabled()
    {
        var wasHumming = humming is not null;
        StopHum();
        // Most ships end a beam by deactivating its gun. If the ship itself was deactivated, only the hum ends.
        if (wasHumming && LifetimeSounds.HasEnded(Object)) End.PlayIfNotInFrame(Transform.Position);
    }

    private void StopHum()
    {
        humming?.Stop();
        humming = null;
    }
}
