namespace Game.Tests.Battle;

/// <summary>Scene with a play area and a shooter at its centre. Records the bullets that are fired.</summary>
public sealed class FiringRange : IDisposable
{
    public sealed record Shot(float Time, Vector2 Position, Vector2 Direction, float Speed, float Damage, SceneObject? Target)
    {
        /// <summary>Direction of the bullet in degrees, counter-clockwise from straight up.</summary>
        public float Angle => MathF.Round(Vector2.UnitY.AngleTo(Direction), 1) + 0f;
    }

    public FiringRange(float framesPerSecond = 60f)
    {
        Host = new Host { FramesPerSecond = framesPerSecond }.StartGame();
        var camera = new Camera();
        Host.Add(new SceneObject("camera") { camera, new ScreenInWorld { camera = camera } });
        Host.Add(new SceneObject("shooter", LayerLibrary.Player) { Stats });
        BulletTemplate = NewBullet(body => new RecordedBullet { rigidbody2D = body, Fired = Shots.Add });
    }

    public Host Host { get; }

    public ObjectAttribute Stats { get; } = new()
    {
        listAttributeNormal = new(
            new Attribute(AttributeId.Hp, 100f), new Attribute(AttributeId.PhysicDamage, 7f), new Attribute(AttributeId.BulletLevel, 15f)),
    };

    /// <summary>All shots fired with <see cref="BulletTemplate"/>.</summary>
    public List<Shot> Shots { get; } = [];

    public Template<Bullet> BulletTemplate { get; }

    public static Template<Bullet> NewBullet(Func<Body, Bullet> make) => new(() =>
    {
        var body = new Body();
        return new SceneObject("bullet", LayerLibrary.PlayerBullet) { body, new CircleCollider { Radius = 0.05f }, make(body) };
    });

    public static BulletData Row(float angle = 0f, float damage = 1f, float speed = 10f, float x = 0f) =>
        new() { angleZ = angle, physicDamage = damage, speed = speed, posX = x, size = 0.5f, fireDuration = 1f, fireRate = 0.2f };

    public T Add<T>(T gun, params ReadOnlySpan<SceneObject> children) where T : Gun
    {
        var carrier = new SceneObject("gun") { gun };
        foreach (var child in children) carrier.Add(child);
        Host.Add(carrier);
        return gun;
    }

    public ObjectDamageable AddTarget(Vector2 position, Vector2? size = null)
    {
        var stats = new ObjectAttribute { listAttributeNormal = new(new Attribute(AttributeId.Hp, 1e6f)) };
        var target = new ObjectDamageable { objectAttribute = stats };
        Host.Add(new SceneObject("target", LayerLibrary.Enemy) { stats, target, new BoxCollider { Size = size ?? Vector2.One } })
            .Transform.Position = position;
        target.ResetDamage();
        return target;
    }

    public static float GetDamageTaken(ObjectDamageable target) => target.MaxHp - target.CurrentHp;

    public void Dispose() => Host.Dispose();

    private sealed class RecordedBullet : BulletNormal
    {
        public required Action<Shot> Fired;

        public override void Fire(Vector2 direction)
        {
            Fired(new Shot(Time.Now, Transform.Position, direction, bulletSpeed, damageMessage!.physicDamage, target));
            base.Fire(direction);
        }
    }
}
