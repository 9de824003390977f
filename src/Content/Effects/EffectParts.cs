namespace Vantoria.Content.Effects;

/// <summary>Particle emitters for muzzle flashes, hits and explosions. Sizes are in units, times in seconds.</summary>
public static class EffectParts
{
    private static readonly Sprite[] Smokes = Art.Sprites("fx/smoke_", 3);
    private static readonly Sprite[] FireballFrames = Art.Sprites("fx/explosion_", 9);

    /// <summary>Returns an effect that plays several emitters together. <paramref name="parts"/> is called for each new instance.</summary>
    public static Template<ParticleEmitter> Effect(string name, Func<ParticleEmitter[]> parts) => new(() =>
    {
        var all = parts();
        foreach (var part in all)
        {
            part.PlayOnEnable = false;
            part.Order += BattleOrder.Effect;
        }
        return new SceneObject(name) { all[0] }.With([.. all.Skip(1).Select(part => new SceneObject("part") { part })]);
    });

    /// <summary>Sets the sorting order of an emitter. Call this before <see cref="Effect"/>.</summary>
    public static ParticleEmitter DrawnAt(this ParticleEmitter part, int order)
    {
        // Effect() adds BattleOrder.Effect, so subtract it here.
        part.Order = order - BattleOrder.Effect;
        return part;
    }

    /// <summary>Returns an emitter of a soft light that flares up and disappears.</summary>
    public static ParticleEmitter Light(Glow glow, float size, float seconds = 0.12f, string art = "fx/glow") => new()
    {
        Sprites = [Art.Sprite(art)], Material = Material.Additive, Bursts = [new Burst(0f, 1)], Duration = 0.05f, MaxParticles = 4,
        Life = seconds, Speed = 0f, Size = size, Angle = (0f, 360f), SizeOverLife = new Curve(0.7f, 1f, 0.6f), Color = glow.Fading,
    };

    /// <summary>Returns an emitter of a wide light without a white core.</summary>
    public static ParticleEmitter Shine(Glow glow, float size, float seconds = 0.25f)
    {
        var light = Light(glow, size, seconds);
        light.Color = glow.Soft;
        return light;
    }

    /// <summary>Returns an emitter that lights up the sky behind an explosion.</summary>
    public static ParticleEmitter SkyLight(float size, float seconds)
    {
        var light = Light(Glow.Amber, size, seconds);
        light.Color = new Gradient(Glow.Amber.Middle.WithAlpha(0.42f), Glow.Amber.Edge.WithAlpha(0f));
        return light.DrawnAt(BattleOrder.SkyLight);
    }

    /// <summary>Returns an emitter of falling embers.</summary>
    public static ParticleEmitter Embers(int count) => new()
    {
        Sprites = [Art.Sprite("fx/soft_circle")], Material = Material.Additive, Bursts = [new Burst(0f, count)], Duration = 0.05f,
        Life = (0.5f, 1.1f), Speed = (1f, 5f), Drag = 1.5f, Gravity = new(0f, -4f), Size = (0.07f, 0.17f),
        SizeOverLife = new Curve(1f, 0.9f, 0.2f), Color = Glow.Amber.Soft,
    };

    /// <summary>Returns an emitter of streaks of light that fly off and slow down.</summary>
    public static ParticleEmitter Sparks(Glow glow, int count, float size = 0.3f, float speed = 7f, float life = 0.26f) => new()
    {
        Sprites = [Art.Sprite("fx/spark")], Material = Material.Additive, Bursts = [new Burst(0f, count)], Duration = 0.05f, FacesVelocity = true,
        Life = (life * 0.4f, life), Speed = (speed * 0.3f, speed), Drag = 5f, Size = (size * 0.5f, size), Color = glow.Fading,
    };

    /// <summary>Returns an emitter of blobs, stars or other bright bits that shrink until they vanish.</summary>
    public static ParticleEmitter Bits(Glow glow, int count, string art = "fx/soft_circle", float size = 0.26f, float speed = 4f) => new()
    {
        Sprites = [Art.Sprite(art)], Material = Material.Additive, Bursts = [new Burst(0f, count)], Duration = 0.05f,
        Life = (0.16f, 0.4f), Speed = (speed * 0.2f, speed), Drag = 4.5f, Size = (size * 0.4f, size), Angle = (0f, 360f), Spin = (-260f, 260f),
        SizeOverLife = new Curve(1f, 0.8f, 0f), Color = glow.Fading,
    };

    public static ParticleEmitter Ring(Glow glow, float size, float seconds = 0.25f, string art = "fx/ring_thin") => new()
    {
        Sprites = [Art.Sprite(art)], Material = Material.Additive, Bursts = [new Burst(0f, 1)], Duration = 0.05f, MaxParticles = 4,
        // Wide rings are softer, because several at once would be blinding.
        Life = seconds, Speed = 0f, Size = size, SizeOverLife = new Curve(0.15f, 0.65f, 0.88f, 1f), Color = size > 2f ? glow.Soft : glow.Fading,
    };

    /// <summary>Returns an emitter of solid pieces that tumble away.</summary>
    public static ParticleEmitter Debris(int count, string art = "fx/shard_", float size = 0.32f, float speed = 5f, float life = 0.8f) => new()
    {
        Sprites = Art.Sprites(art, 4), Bursts = [new Burst(0f, count)], Duration = 0.05f,
        Life = (life * 0.5f, life), Speed = (speed * 0.3f, speed), Drag = 2.2f, Gravity = new(0f, -2.5f),
        Size = (size * 0.5f, size), Angle = (0f, 360f), Spin = (-600f, 600f),
        Color = new Gradient(Color.White, Color.White, Color.White, Color.Clear),
    };

    public static ParticleEmitter Smoke(int count, float size, float life = 0.9f) => new()
    {
        Sprites = Smokes, Bursts = [new Burst(0f, count)], Duration = 0.05f, Order = BattleOrder.Smoke - BattleOrder.Effect,
        Life = (life * 0.6f, life), Speed = (0.2f, size), Drag = 2f, Radius = size * 0.3f,
        Size = (size * 0.5f, size), Angle = (0f, 360f), Spin = (-50f, 50f),
        SizeOverLife = new Curve(0.6f, 1f, 1.25f), Color = new Gradient(Color.Hex("#6a4a8a90"), Color.Hex("#3a2c6470"), Color.Hex("#20204800")),
    };

    /// <summary>Returns an emitter of fireballs. They darken quickly, so that enemy bullets stand out.</summary>
    public static ParticleEmitter Fireball(float size, int count = 1, float spread = 0f, float within = 0f) => new()
    {
        Sprites = FireballFrames, Animated = true, Order = -1,
        Bursts = [.. Enumerable.Range(0, count).Select(i => new Burst(within * i / count, 1))], Duration = within + 0.05f,
        Life = (0.28f, 0.38f), Speed = 0f, Radius = spread, Size = (size * 0.6f, size), Angle = (0f, 360f),
        Color = new Gradient(Color.Hex("#fff0dc"), Color.Hex("#ffd8b8"), Color.Hex("#e0a898f0"), Color.Hex("#8c6c8470"), Color.Hex("#6c5c8428"),
            Color.Hex("#40406000")),
    };
}
