namespace Vantoria.Content.Effects;

/// <summary>Particle emitters for muzzle flashes, hits and explosions. Sizes are in units, times in seconds.</summary>
public static class EffectParts
{
    private const float FlashSeconds = 0.075f;

    private static readonly Sprite[] PuffSprites = Art.Sprites("fx/puff_", 4), PuffOutlines = Art.Sprites("fx/puff_ink_", 4);
    private static readonly Sprite[] BurstSprites = Art.Sprites("fx/burst_", 3);
    private static readonly Sprite[] BlastFrames = Art.Sprites("fx/blast_", 8);

    /// <summary>Returns an effect that plays several emitters together. <paramref name="parts"/> is called for each new instance.</summary>
    public static Template<ParticleEmitter> Effect(string name, Func<ParticleEmitter[]> parts) => new(() =>
    {
        var all = parts();
        foreach (var part in all)
        {
            part.PlayOnEnable = false;
            part.Order += BattleOrder.Effect;
        }
        var others = all.Skip(1).Select(part => part.HasObject ? part.Object : new SceneObject("part") { part });
        return new SceneObject(name) { all[0] }.With([.. others]);
    });

    /// <summary>Delays emitters and moves them away from the effect's centre. They must not be the first of an effect.</summary>
    public static ParticleEmitter[] Shifted(this ParticleEmitter[] parts, Vector2 offset, float delay)
    {
        foreach (var part in parts)
        {
            part.Delay = delay;
            new SceneObject("part") { part }.At = offset;
        }
        return parts;
    }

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

    /// <summary>Returns an emitter of a light that falls on everything behind an explosion.</summary>
    /// <param name="size">Diameter of the explosion.</param>
    public static ParticleEmitter Glare(float size, Flame? flame = null)
    {
        var deep = (flame ?? Flame.Fire).Deep;
        // Only the inner two thirds of the sprite are bright enough to be noticed.
        var light = Light(Glow.Amber, size * 2.3f, 0.3f);
        (light.Order, light.Color) = (-3, new Gradient(deep.WithAlpha(0.75f), deep.WithAlpha(0.5f), deep.WithAlpha(0f)));
        return light;
    }

    /// <summary>
    /// Returns the emitters of a fireball: a flash, then puffs of fire that fly apart, turn to smoke and shrink. They are white in the centre and
    /// dark at the edge, and only the outermost ones have an outline.
    /// </summary>
    /// <param name="size">Diameter in units before the puffs fly apart.</param>
    /// <param name="puffs">Number of puffs at the edge.</param>
    /// <param name="delay">Seconds from the flash to the puffs. The flash lasts longer by this time.</param>
    public static ParticleEmitter[] Fireball(float size, int puffs = 6, float seconds = 0.5f, Flame? flame = null, float delay = 0f)
    {
        flame ??= Flame.Fire;
        var outer = Layer(puffs, 0.76f, 0.24f, 2.2f, 1f, flame.Outer);
        (outer.Order, outer.Outlines) = (-1, PuffOutlines);
        var flash = Flash(size);
        flash.Life = FlashSeconds + delay;
        return
        [
            flash, outer, Layer((2 * puffs + 2) / 3, 0.7f, 0.22f, 1.8f, 0.88f, flame.Middle),
            Layer((puffs + 2) / 3, 0.6f, 0.16f, 1.2f, 0.75f, flame.Inner), Layer(3, 0.5f, 0.08f, 0.4f, 0.6f, flame.Core),
        ];

        // All measures are fractions of the fireball's size and duration.
        ParticleEmitter Layer(int count, float puffSize, float radius, float speed, float life, Gradient color)
        {
            var layer = Puffs(count, size * puffSize, seconds * life);
            (layer.Outlines, layer.Size, layer.Color) = ([], (size * puffSize * 0.4f, size * puffSize * 1.2f), color);
            (layer.Delay, layer.Radius, layer.Speed) = (delay, size * radius, (size * speed * 0.2f, size * speed));
            return layer;
        }
    }

    /// <summary>Returns an emitter of a star-shaped flash that lasts a few frames. Its size varies.</summary>
    /// <param name="art">Name of the sprite. Null for a random star in the colours of fire.</param>
    public static ParticleEmitter Flash(float size, string? art = null) => new()
    {
        Sprites = art is null ? BurstSprites : [Art.Sprite(art)], Order = 1, Bursts = [new Burst(0f, 1)], Duration = 0.05f,
        Life = FlashSeconds, Speed = 0f, Size = (0.7f * size, 1.2f * size), Angle = (0f, 360f), SizeOverLife = new Curve(0.75f, 1f, 0.85f),
    };

    /// <summary>Returns an emitter of outlined puffs of smoke. They are opaque and shrink until they vanish.</summary>
    public static ParticleEmitter Puffs(int count, float size, float seconds) => new()
    {
        Sprites = PuffSprites, Outlines = PuffOutlines, Bursts = [new Burst(0f, count)], Duration = 0.05f,
        // Puffs hardly rotate, because they are lit from above.
        Life = (seconds * 0.6f, seconds), Drag = 6f, Size = (size * 0.6f, size), Angle = (-25f, 25f), Spin = (-40f, 40f),
        SizeOverLife = new Curve(0.7f, 1f, 0.9f, 0.7f, 0.4f, 0f), Color = Flame.Soot, SpreadsEvenly = true,
    };

    /// <summary>Returns an emitter of a ring that grows, gets thinner and fades.</summary>
    public static ParticleEmitter Blast(float size, float seconds, Color color) => new()
    {
        Sprites = BlastFrames, Animated = true, Order = -2, Bursts = [new Burst(0f, 1)], Duration = 0.05f, Life = seconds, Speed = 0f,
        Size = size, SizeOverLife = new Curve(0.3f, 0.68f, 0.86f, 0.95f, 1f), Color = new Gradient(color, color, color.WithAlpha(0f)),
    };

    /// <summary>Returns an emitter of small burning drops that fall.</summary>
    public static ParticleEmitter Embers(int count)
    {
        var embers = Puffs(count, 0.2f, 1f);
        (embers.Speed, embers.Drag, embers.Gravity) = ((1f, 6f), 1.5f, new Vector2(0f, -4f));
        (embers.Color, embers.Order) = (Flame.Fire.Cooling, -2);
        return embers;
    }

    /// <summary>Returns an emitter of outlined splinters of light that fly off and shrink.</summary>
    /// <param name="color">Final colour of the splinters, which start almost white. Null for fire.</param>
    public static ParticleEmitter Spikes(int count, float size, float speed, float seconds, Color? color = null) => new()
    {
        Sprites = [Art.Sprite("fx/spike")], Bursts = [new Burst(0f, count)], Duration = 0.05f, FacesVelocity = true, Order = -2,
        Life = (seconds * 0.5f, seconds), Speed = (speed * 0.5f, speed), Drag = 5f, Size = (size * 0.5f, size),
        SizeOverLife = new Curve(1f, 0.9f, 0.6f, 0f), SpreadsEvenly = true,
        Color = FromWhite(color ?? Flame.Fire.Bright),
    };

    /// <summary>Returns an emitter of small outlined stars that fly off, rotate and shrink.</summary>
    public static ParticleEmitter Twinkles(int count, float size, float speed, Color color) => new()
    {
        Sprites = [Art.Sprite("fx/twinkle")], Bursts = [new Burst(0f, count)], Duration = 0.05f, SpreadsEvenly = true,
        Life = (0.25f, 0.5f), Speed = (speed * 0.3f, speed), Drag = 4.5f, Size = (size * 0.5f, size), Spin = (-200f, 200f),
        SizeOverLife = new Curve(0.6f, 1f, 0.8f, 0f), Color = FromWhite(color),
    };

    /// <summary>Returns an emitter of solid pieces that tumble away.</summary>
    public static ParticleEmitter Debris(int count, string art = "fx/shard_", float size = 0.32f, float speed = 5f, float life = 0.8f) => new()
    {
        // Drawn behind the fire that hurls it out.
        Sprites = Art.Sprites(art, 4), Order = -2, Bursts = [new Burst(0f, count)], Duration = 0.05f,
        Life = (life * 0.5f, life), Speed = (speed * 0.3f, speed), Drag = 2.2f, Gravity = new(0f, -2.5f),
        Size = (size * 0.5f, size), Angle = (0f, 360f), Spin = (-600f, 600f), SizeOverLife = new Curve(1f, 1f, 0.8f, 0f),
    };

    /// <summary>Returns an emitter of smoke that spreads behind the enemies.</summary>
    public static ParticleEmitter Smoke(int count, float size, float seconds = 0.9f)
    {
        var smoke = Puffs(count, size * 0.45f, seconds);
        (smoke.Order, smoke.Radius, smoke.Speed) = (BattleOrder.Smoke - BattleOrder.Effect, size * 0.3f, (size * 0.5f, size * 2f));
        smoke.Color = new Gradient(Color.Hex("#7a6294"), Color.Hex("#4a3c70"));
        return smoke;
    }

    private static Gradient FromWhite(Color color) => new(Color.Lerp(color, Color.White, 0.75f), color);
}
