using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page with a stress test of 5,000 bullets.</summary>
public static class BulletsPage
{
    private const int BulletCount = 5000;
    private const int TargetCount = 60;

    /// <summary>Centre of the area between the top and the bottom bar, in world units.</summary>
    private static readonly Vector2 Middle = new(0f, 0.25f);

    [Scene("Gallery/5,000 bullets"), Tile("bullet/enemy_star", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var sparks = Sparks();
        var flower = new Flower { Sparks = sparks };
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "5,000 bullets against 60 targets. Touch the sky to move the source of the bullets.",
                    Steps = [new("count hits and garbage", () => Measure(flower))],
                },
            },
            new SceneObject("camera") { new Camera() },
            Sky.Build("space_indigo"),
            new SceneObject("flower") { flower },
            new SceneObject("sparks") { sparks },
            new SceneObject("screen") { new Canvas(), Readings(flower) },
        ];
    });

    private static SceneObject Readings(Flower flower)
    {
        var row = Kit.Group("readings", UiRect.Fill(18f, 20f, 18f, 14f), new HorizontalLayout { ChildWidth = ChildSize.Expand });
        Label Reading(string name)
        {
            row.Add(Shelf.Reading(name, out var number));
            return number;
        }
        var meter = new Meter
        {
            Flower = flower,
            Frame = Reading("ms a frame"), Work = Reading("ms of work"), Bullets = Reading("bullets"), Hits = Reading("hits a second"),
            Garbage = Reading("bytes of garbage"),
        };
        return Kit.Panel("panel", UiRect.Along(Align.Bottom, 124f, inset: 12f, margin: 12f), meter, row);
    }

    private static IEnumerator Measure(Flower flower)
    {
        yield return new WaitUntil(() => flower.InAir > BulletCount * 0.9f);
        yield return new WaitSeconds(2f);
        var hits = flower.Hits;
        yield return null;
        var before = GC.GetAllocatedBytesForCurrentThread();
        yield return null;
        var garbage = GC.GetAllocatedBytesForCurrentThread() - before;
        yield return new WaitSeconds(0.5f);
        Expect.That(flower.Hits - hits > 200, "more than 200 hits in half a second");
        // The limit allows for an update of the displayed values, which allocates strings.
        Expect.That(garbage < 8192, $"less than 8192 bytes of garbage in a frame, not {garbage}");
    }

    /// <summary>Keeps firing bullets in a spiral. Bullets that hit something or leave the screen are reused.</summary>
    private sealed class Flower : Component
    {
        private const float GoldenAngle = 2.3999632f;
        private const float BulletSpeed = 1.75f;
        private const float MaxBulletsPerSecond = 3400f;
        private readonly Sprite[] sprites = [Art.Sprite("bullet/player_orb"), Art.Sprite("bullet/enemy_small"),
            Art.Sprite("bullet/enemy_small")];
        private readonly Bullet[] bullets = new Bullet[BulletCount];
        private readonly Queue<Bullet> idleBullets = new(BulletCount);
        private Vector2 center = Middle;
        private float angle;
        private float bulletsDue;

        public required ParticleEmitter Sparks;

        public int Hits { get; private set; }

        public int InAir => BulletCount - idleBullets.Count;

        public void End(Bullet bullet, Collider? hit)
        {
            bullet.Object.Active = false;
            idleBullets.Enqueue(bullet);
            if (hit is null) return;
            Hits++;
            Sparks.Transform.Position = bullet.Transform.Position;
            Sparks.Emit(1);
        }

        protected override void OnWake()
        {
            for (var i = 0; i < BulletCount; i++)
            {
                var bullet = bullets[i] = new Bullet { Flower = this };
                var made = new SceneObject("bullet", LayerLibrary.PlayerBullet)
                {
                    new Body(), new CircleCollider { Radius = 0.06f }, bullet,
                    new SpriteRenderer { Size = new Vector2(0.17f) },
                };
                made.Active = false;
                Object.Add(made);
                idleBullets.Enqueue(bullet);
            }
            string[] pictures = ["enemy/gnat", "enemy/wasp", "enemy/scout", "enemy/beetle"];
            for (var i = 0; i < TargetCount; i++)
            {
                Object.Add(new SceneObject("target", LayerLibrary.Enemy)
                {
                    new Body(), new CircleCollider { Radius = 0.24f }, new Target { Number = i },
                    new SpriteRenderer { Sprite = Art.Sprite(pictures[i % pictures.Length]), Size = new Vector2(0.6f), Order = 5 },
                });
            }
        }

        protected override void OnUpdate()
        {
            var goal = Middle + new Vector2(MathF.Sin(Time.Now * 0.31f) * 0.5f, MathF.Sin(Time.Now * 0.23f) * 0.8f);
            if (Input.TouchCount > 0 && Camera.Main is { } camera) goal = camera.ScreenToWorld(Input.Touches[0].Position);
            center = Vector2.Lerp(center, goal, 1f - MathF.Exp(-3f * Time.Delta));

            foreach (var bullet in bullets)
                if (bullet.Object.Active && bullet.IsOut) End(bullet, hit: null);

            bulletsDue = MathF.Min(bulletsDue + MaxBulletsPerSecond * Time.Delta, idleBullets.Count);
            // The angle between two bullets changes slowly, so that the spiral's arms twist back and forth.
            var angleStep = GoldenAngle + 0.006f * MathF.Sin(Time.Now * 0.4f);
            var sprite = sprites[(int)(Time.Now / 0.45f) % sprites.Length];
            var shots = (int)bulletsDue;
            bulletsDue -= shots;
            for (var i = 0; i < shots; i++)
            {
                angle = (angle + angleStep) % MathF.Tau;
                var (sin, cos) = MathF.SinCos(angle);
                var heading = new Vector2(cos, sin);
                // Bullets fired in the same frame start at different distances. Otherwise they would form visible rings.
                idleBullets.Dequeue().Fire(center + heading * (0.3f + BulletSpeed * Time.Delta * i / shots), heading * BulletSpeed, sprite);
            }
        }
    }

    private sealed class Bullet : Component
    {
        private Body body = null!;
        private SpriteRenderer renderer = null!;

        public required Flower Flower;

        public bool IsOut => MathF.Abs(Transform.Position.X) > 3.8f || MathF.Abs(Transform.Position.Y) > 6.6f;

        public void Fire(Vector2 from, Vector2 velocity, Sprite sprite)
        {
            Object.Active = true;
            Transform.Position = from;
            body.Velocity = velocity;
            renderer.Sprite = sprite;
        }

        protected override void OnWake()
        {
            body = Get<Body>()!;
            renderer = Get<SpriteRenderer>()!;
        }

        protected override void OnTriggerEnter(Collider other)
        {
            other.Get<Target>()?.Flash();
            Flower.End(this, other);
        }
    }

    /// <summary>A target for the bullets. Circles the centre on one of two orbits.</summary>
    private sealed class Target : Component
    {
        private SpriteRenderer renderer = null!;
        private float glow;

        public required int Number;

        public void Flash() => glow = MathF.Min(glow + 0.3f, 1f);

        protected override void OnWake() => renderer = Get<SpriteRenderer>()!;

        protected override void OnUpdate()
        {
            var inner = Number % 2 == 0;
            var angle = MathF.Tau * Number / TargetCount + Time.Now * (inner ? 0.22f : -0.16f);
            var breath = 1f + 0.03f * MathF.Sin(Time.Now * 1.3f + Number * 0.4f);
            var (sin, cos) = MathF.SinCos(angle);
            Transform.Position = Middle + new Vector2(cos, sin) * (inner ? new Vector2(2.75f, 4.1f) : new Vector2(3.2f, 4.7f)) * breath;
            glow = MathF.Max(0f, glow - Time.Delta * 6f);
            renderer.Color = new Color(1f + glow * 0.5f, 1f + glow * 0.4f, 1f + glow * 0.4f);
        }
    }

    /// <summary>Shows the average performance figures, and updates them twice a second.</summary>
    private sealed class Meter : Component
    {
        private int frames, hitsBefore;
        private float seconds, work;
        private long allocated, garbage;

        public required Flower Flower;
        public required Label Frame, Work, Bullets, Hits, Garbage;

        protected override void OnUpdate()
        {
            var now = GC.GetAllocatedBytesForCurrentThread();
            // The first frame is excluded, because the labels have just allocated their new texts.
            if (frames > 0) garbage += now - allocated;
            allocated = now;
            frames++;
            seconds += Time.UnscaledDelta;
            work += Time.LogicSeconds;
            if (seconds < 0.5f) return;
            Frame.Text = $"{seconds / frames * 1000f:0.0}";
            Work.Text = $"{work / frames * 1000f:0.0}";
            Bullets.Text = $"{Flower.InAir:N0}";
            Hits.Text = $"{(Flower.Hits - hitsBefore) / seconds:N0}";
            Garbage.Text = frames > 1 ? $"{garbage / (frames - 1):N0}" : "–";
            (frames, seconds, work, garbage, hitsBefore) = (0, 0f, 0f, 0, Flower.Hits);
        }
    }

    private static ParticleEmitter Sparks() => new()
    {
        Sprites = [Art.Sprite("fx/glow")], Material = Material.Additive, PlayOnEnable = false, Order = 6, MaxParticles = 800,
        Life = (0.12f, 0.3f), Speed = (0.3f, 1.2f), Size = (0.2f, 0.42f),
        Color = new Gradient(Color.Hex("#ffe0a0"), Color.Hex("#ff9a30"), Color.Hex("#ff301000")),
    };
}
