using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A number of particles emitted at the same time, <see cref="At"/> seconds after the emitter has started.</summary>
public readonly record struct Burst(float At, int Count);

/// <summary>Emits particles. Play and Stop also apply to the emitters on descendants.</summary>
public sealed class ParticleEmitter : Renderer
{
    private const float GoldenRatio = 0.618034f;

    private readonly List<ParticleEmitter> childEmitters = [];
    private Particle[] particles = [];
    private int count;
    private int spawnedCount;
    private float clock;
    private float pendingCount;
    private bool emitting;

    /// <summary>Sprites of the particles. <see cref="Animated"/> decides how they are used.</summary>
    public Sprite[] Sprites { get; set; } = [];

    /// <summary>True if each particle plays the sprites as an animation. Otherwise, it shows a random one.</summary>
    public bool Animated { get; set; }

    /// <summary>
    /// Sprites drawn behind all particles, one for each of <see cref="Sprites"/>. Overlapping particles share one outline this way.
    /// Particles tint the outline only with their opacity. Empty to draw none.
    /// </summary>
    public Sprite[] Outlines { get; set; } = [];

    public bool PlayOnEnable { get; set; } = true;
    public bool Loop { get; set; }

    /// <summary>Seconds after which emission stops or, if the emitter loops, starts again with all its bursts.</summary>
    public float Duration { get; set; } = 1f;

    public float Delay { get; set; }

    /// <summary>Number of particles emitted per second.</summary>
    public float Rate { get; set; }

    public Burst[] Bursts { get; set; } = [];

    /// <summary>True to use real time instead of game time.</summary>
    public bool Unscaled { get; set; }

    /// <summary>True if emitted particles stay behind when the object moves.</summary>
    public bool UsesWorldSpace { get; set; } = true;

    /// <summary>Lifetime of a particle in seconds.</summary>
    public FloatRange Life { get; set; } = 1f;

    /// <summary>Initial speed in units per second.</summary>
    public FloatRange Speed { get; set; } = 1f;

    /// <summary>Length of the sprite's longer side in units.</summary>
    public FloatRange Size { get; set; } = 0.3f;

    /// <summary>Emission angle in degrees, counter-clockwise from the object's up axis.</summary>
    public float Direction { get; set; }

    /// <summary>Total angle in degrees over which directions are spread. 360 emits in all directions.</summary>
    public float Spread { get; set; } = 360f;

    /// <summary>True to distribute directions evenly over <see cref="Spread"/>. Otherwise, they are random and may leave gaps.</summary>
    public bool SpreadsEvenly { get; set; }

    /// <summary>Radius of the circle in which particles spawn.</summary>
    public float Radius { get; set; }

    /// <summary>Size of the box in which particles spawn. Ignored if <see cref="Radius"/> is set.</summary>
    public Vector2 SpawnArea { get; set; }

    /// <summary>Initial rotation in degrees.</summary>
    public FloatRange Angle { get; set; }

    /// <summary>Rotation speed in degrees per second.</summary>
    public FloatRange Spin { get; set; }

    /// <summary>True to rotate the sprite so that its up axis points in the direction of flight.</summary>
    public bool FacesVelocity { get; set; }

    /// <summary>Length added to the sprite per unit of speed, for streaks and sparks.</summary>
    public float Stretch { get; set; }

    public Vector2 Gravity { get; set; }

    /// <summary>Approximate fraction of its speed that a particle loses per second.</summary>
    public float Drag { get; set; }

    public Gradient Color { get; set; } = Gradient.White;
    public Curve SizeOverLife { get; set; } = Curve.One;

    /// <summary>Colour that tints all live particles.</summary>
    public Color Tint { get; set; } = Engine.Color.White;

    public int MaxParticles { get; set; } = 1000;

    /// <summary>True while particles are emitted or still alive.</summary>
    public bool IsPlaying => emitting || LiveCount > 0;

    /// <summary>Number of live particles, including those of emitters on descendants.</summary>
    public int LiveCount
    {
        get
        {
            var all = count;
            foreach (var emitter in childEmitters) all += emitter.count;
            return all;
        }
    }

    /// <summary>Starts emitting from the beginning. The first burst is visible in the same frame. Live particles are kept.</summary>
    public void Play()
    {
        FindChildEmitters();
        Start();
        EmitFirstBurst();
        foreach (var emitter in childEmitters)
        {
            emitter.Start();
            emitter.EmitFirstBurst();
        }
    }

    /// <summary>Stops emitting. Live particles are kept.</summary>
    public void Stop()
    {
        emitting = false;
        foreach (var emitter in childEmitters) emitter.emitting = false;
    }

    public void Emit(int particleCount)
    {
        for (var i = 0; i < particleCount; i++) Spawn(0f);
    }

    protected internal override void OnEnabled()
    {
        FindChildEmitters();
        count = 0;
        if (PlayOnEnable) Start();
    }

    protected internal override void OnDisabled()
    {
        count = 0;
        emitting = false;
    }

    protected internal override void OnUpdate()
    {
        var delta = Unscaled ? Time.UnscaledDelta : Time.Delta;
        if (delta <= 0f) return;
        Move(delta);
        if (emitting) Emit(delta);
    }

    protected internal override void Draw(DrawList list)
    {
        if (count == 0 || Sprites.Length == 0) return;
        if (Outlines.Length > 0) Draw(list, Outlines, areOutlines: true);
        Draw(list, Sprites, areOutlines: false);
    }

    private void Draw(DrawList list, Sprite[] sprites, bool areOutlines)
    {
        var world = UsesWorldSpace ? Matrix3x2.Identity : Transform.World;
        for (var i = 0; i < count; i++)
        {
            ref readonly var p = ref particles[i];
            var fraction = p.Age / p.Life;
            var sprite = sprites[Animated ? Math.Min((int)(fraction * sprites.Length), sprites.Length - 1) : p.Sprite];
            var size = sprite.PixelSize * (p.Size * SizeOverLife.At(fraction) / Math.Max(sprite.PixelSize.X, sprite.PixelSize.Y));
            var angle = p.Angle * (MathF.PI / 180f);
            if (FacesVelocity || Stretch > 0f)
            {
                angle = MathF.Atan2(-p.Velocity.X, p.Velocity.Y);
                size.Y += p.Velocity.Length() * Stretch;
            }
            var (sin, cos) = MathF.SinCos(angle);
            var matrix = new Matrix3x2(cos, sin, -sin, cos, p.Position.X, p.Position.Y);
            if (!UsesWorldSpace) matrix *= world;
            var color = Color.At(fraction) * Tint;
            // Outline sprites are filled, so they must fade first: they would darken a translucent particle.
            if (areOutlines) color = Engine.Color.White.WithAlpha(color.A * color.A * color.A);
            list.Quad(sprite.Texture, Material, matrix, size * -0.5f, size * 0.5f, sprite.UvMin, sprite.UvMax, Material.Tint(color));
        }
    }

    private void Start()
    {
        emitting = true;
        clock = -Delay;
        pendingCount = 0f;
        spawnedCount = Rng.ForEffects.Next(100);
    }

    private void EmitFirstBurst()
    {
        if (clock < 0f || !IsActiveAndEnabled) return;
        foreach (var burst in Bursts)
            if (burst.At == 0f) Emit(burst.Count);
        // Just past the start, so that the next update does not repeat the burst.
        clock = float.Epsilon;
    }

    private void FindChildEmitters()
    {
        childEmitters.Clear();
        Object.GetAllInChildren(childEmitters, includeInactive: true);
        childEmitters.Remove(this);
    }

    private void Emit(float delta)
    {
        var before = clock;
        clock += delta;
        while (true)
        {
            var until = Math.Min(clock, Duration);
            foreach (var burst in Bursts)
                if (burst.At >= before && burst.At < until || burst.At == 0f && before < 0f && clock >= 0f) Emit(burst.Count);
            if (Rate > 0f && until > Math.Max(before, 0f))
            {
                pendingCount += Rate * (until - Math.Max(before, 0f));
                // Particles of one frame get different ages. Otherwise, they would fly in visible clumps.
                for (; pendingCount >= 1f; pendingCount--) Spawn(delta * Rng.ForEffects.NextSingle());
            }
            if (clock < Duration) return;
            if (!Loop || Duration <= 0f)
            {
                emitting = false;
                return;
            }
            clock -= Duration;
            before = 0f;
        }
    }

    private void Spawn(float age)
    {
        if (count >= MaxParticles) return;
        if (count == particles.Length) Array.Resize(ref particles, Math.Min(MaxParticles, Math.Max(16, count * 2)));

        // Multiples of the golden ratio never cluster, for any number of particles.
        var turn = SpreadsEvenly ? spawnedCount++ * GoldenRatio % 1f : Rng.ForEffects.NextSingle();
        var angle = Direction + (turn - 0.5f) * Spread;
        var from = new Vector2(Rng.ForEffects.NextSingle() - 0.5f, Rng.ForEffects.NextSingle() - 0.5f) * SpawnArea;
        var heading = Vector2.UnitY.Rotated(angle);
        if (Radius > 0f)
        {
            var (s, c) = MathF.SinCos(Rng.ForEffects.NextSingle() * MathF.Tau);
            // Without a preferred direction, particles fly away from the centre.
            var outward = Spread >= 360f ? heading : new Vector2(-s, c);
            from = outward * (Radius * MathF.Sqrt(Rng.ForEffects.NextSingle()));
        }

        var p = new Particle
        {
            Life = Math.Max(0.001f, Life.Draw()),
            Age = age,
            Size = Size.Draw(),
            Angle = Angle.Draw(),
            Spin = Spin.Draw(),
            Sprite = Sprites.Length > 1 ? Rng.ForEffects.Next(Sprites.Length) : 0,
            Velocity = heading * Speed.Draw(),
            Position = from,
        };
        if (UsesWorldSpace)
        {
            ref readonly var world = ref Transform.World;
            p.Position = Vector2.Transform(from, world);
            p.Velocity = Vector2.TransformNormal(p.Velocity, world);
            p.Size *= MathF.Sqrt(MathF.Abs(world.GetDeterminant()));
            p.Angle += Transform.Rotation;
        }
        p.Position += p.Velocity * age;
        particles[count++] = p;
    }

    private void Move(float delta)
    {
        var damping = Drag > 0f ? MathF.Exp(-Drag * delta) : 1f;
        var gravityStep = Gravity * delta;
        // Keep the particles in order, because overlapping ones would otherwise visibly swap.
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            ref var p = ref particles[i];
            p.Age += delta;
            if (p.Age >= p.Life) continue;
            p.Velocity = (p.Velocity + gravityStep) * damping;
            p.Position += p.Velocity * delta;
            p.Angle += p.Spin * delta;
            if (kept != i) particles[kept] = p;
            kept++;
        }
        count = kept;
    }

    private struct Particle
    {
        public Vector2 Position;
        public Vector2 Velocity;
        public float Age;
        public float Life;
        public float Size;
        public float Angle;
        public float Spin;
        public int Sprite;
    }
}
