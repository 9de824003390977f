using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>So many particles at once, this long after the start.</summary>
public readonly record struct Burst(float At, int Count);

/// <summary>
/// Particles in bursts and streams. Play, Stop and Clear reach the emitters on the objects below too, so a template of several is one
/// effect.
/// </summary>
public sealed class ParticleEmitter : Renderer
{
    private readonly List<ParticleEmitter> below = [];
    private Particle[] particles = [];
    private int count;
    private float clock;
    private float owed;
    private bool emitting;

    /// <summary>One is picked for each particle.</summary>
    public Sprite[] Sprites { get; set; } = [];

    /// <summary>Shows the sprites one after another over each life instead.</summary>
    public bool Animated { get; set; }

    public bool PlayOnEnable { get; set; } = true;
    public bool Loop { get; set; }

    /// <summary>Seconds until the stream ends, or starts over with its bursts.</summary>
    public float Duration { get; set; } = 1f;

    public float Delay { get; set; }

    /// <summary>Particles a second.</summary>
    public float Rate { get; set; }

    public Burst[] Bursts { get; set; } = [];

    /// <summary>Real time instead of game time.</summary>
    public bool Unscaled { get; set; }

    /// <summary>Particles stay behind in the world when the object moves on.</summary>
    public bool InWorld { get; set; } = true;

    /// <summary>Seconds.</summary>
    public FloatRange Life { get; set; } = 1f;

    /// <summary>Units a second at birth.</summary>
    public FloatRange Speed { get; set; } = 1f;

    /// <summary>Units, the longer side of the sprite.</summary>
    public FloatRange Size { get; set; } = 0.3f;

    /// <summary>Degrees from the object's up axis, counter-clockwise.</summary>
    public float Direction { get; set; }

    /// <summary>The whole angle that directions are spread over; 360 goes everywhere.</summary>
    public float Spread { get; set; } = 360f;

    /// <summary>Particles are born inside this circle, and with a full spread fly away from its middle.</summary>
    public float Radius { get; set; }

    /// <summary>They are born inside this box instead.</summary>
    public Vector2 SpawnArea { get; set; }

    /// <summary>Degrees at birth, and degrees a second.</summary>
    public FloatRange Angle { get; set; }
    public FloatRange Spin { get; set; }

    /// <summary>Turns the sprite's up axis where it flies.</summary>
    public bool FacesVelocity { get; set; }

    /// <summary>Seconds of flight that the sprite is drawn longer by: streaks and sparks.</summary>
    public float Stretch { get; set; }

    public Vector2 Gravity { get; set; }

    /// <summary>The part of its speed that a particle loses in a second, roughly.</summary>
    public float Drag { get; set; }

    public Gradient Color { get; set; } = Gradient.White;
    public Curve SizeOverLife { get; set; } = Curve.One;

    /// <summary>Multiplies every particle now alive.</summary>
    public Color Tint { get; set; } = Engine.Color.White;

    /// <summary>More are not born.</summary>
    public int MaxParticles { get; set; } = 1000;

    /// <summary>It still brings forth particles, or some are alive.</summary>
    public bool IsPlaying => emitting || LiveCount > 0;

    /// <summary>Particles now alive, those of the emitters below included.</summary>
    public int LiveCount
    {
        get
        {
            var all = count;
            foreach (var emitter in below) all += emitter.count;
            return all;
        }
    }

    /// <summary>Starts from the beginning; particles that are alive live on.</summary>
    public void Play()
    {
        FindBelow();
        Start();
        foreach (var emitter in below) emitter.Start();
    }

    /// <summary>Brings forth no more; what is alive lives on.</summary>
    public void Stop()
    {
        emitting = false;
        foreach (var emitter in below) emitter.emitting = false;
    }

    /// <summary>So many at once, now.</summary>
    public void Emit(int particleCount)
    {
        for (var i = 0; i < particleCount; i++) Bear(0f);
    }

    protected internal override void OnEnabled()
    {
        FindBelow();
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
        var world = InWorld ? Matrix3x2.Identity : Transform.World;
        for (var i = 0; i < count; i++)
        {
            ref readonly var p = ref particles[i];
            var part = p.Age / p.Life;
            var sprite = Sprites[Animated ? Math.Min((int)(part * Sprites.Length), Sprites.Length - 1) : p.Sprite];
            var size = sprite.PixelSize * (p.Size * SizeOverLife.At(part) / Math.Max(sprite.PixelSize.X, sprite.PixelSize.Y));
            var angle = p.Angle * (MathF.PI / 180f);
            if (FacesVelocity || Stretch > 0f)
            {
                angle = MathF.Atan2(-p.Velocity.X, p.Velocity.Y);
                size.Y += p.Velocity.Length() * Stretch;
            }
            var (sin, cos) = MathF.SinCos(angle);
            var place = new Matrix3x2(cos, sin, -sin, cos, p.Position.X, p.Position.Y);
            if (!InWorld) place *= world;
            list.Quad(sprite.Texture, Material, place, size * -0.5f, size * 0.5f, sprite.UvMin, sprite.UvMax, Material.Tint(Color.At(part) * Tint));
        }
    }

    private void Start()
    {
        emitting = true;
        clock = -Delay;
        owed = 0f;
    }

    private void FindBelow()
    {
        below.Clear();
        Object.GetAllInChildren(below, includeInactive: true);
        below.Remove(this);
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
                owed += Rate * (until - Math.Max(before, 0f));
                // Spread over the frame, so that a fast emitter leaves no gaps.
                for (; owed >= 1f; owed--) Bear(delta * Rng.Looks.NextSingle());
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

    private void Bear(float age)
    {
        if (count >= MaxParticles) return;
        if (count == particles.Length) Array.Resize(ref particles, Math.Min(MaxParticles, Math.Max(16, count * 2)));

        var turn = Direction + (Rng.Looks.NextSingle() - 0.5f) * Spread;
        var from = new Vector2(Rng.Looks.NextSingle() - 0.5f, Rng.Looks.NextSingle() - 0.5f) * SpawnArea;
        var heading = Vector2.UnitY.Rotated(turn);
        if (Radius > 0f)
        {
            var (s, c) = MathF.SinCos(Rng.Looks.NextSingle() * MathF.Tau);
            var outward = Spread >= 360f ? heading : new Vector2(-s, c);
            from = outward * (Radius * MathF.Sqrt(Rng.Looks.NextSingle()));
        }

        var p = new Particle
        {
            Life = Math.Max(0.001f, Life.Draw()),
            Age = age,
            Size = Size.Draw(),
            Angle = Angle.Draw(),
            Spin = Spin.Draw(),
            Sprite = Sprites.Length > 1 ? Rng.Looks.Next(Sprites.Length) : 0,
            Velocity = heading * Speed.Draw(),
            Position = from,
        };
        if (InWorld)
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
        var slow = Drag > 0f ? MathF.Exp(-Drag * delta) : 1f;
        var fall = Gravity * delta;
        // They close up in order, or overlapping ones would change places.
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            ref var p = ref particles[i];
            p.Age += delta;
            if (p.Age >= p.Life) continue;
            p.Velocity = (p.Velocity + fall) * slow;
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
