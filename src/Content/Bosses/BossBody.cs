using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Who a boss is, before he has any attacks.</summary>
/// <param name="Level">The campaign level where he first appears.</param>
/// <param name="Seconds">Makes him a mini boss, who stands the fire of an average player there for so long; see Lasts for bosses.</param>
public sealed record BossPlan(string Id, Template<Skeleton> Look, int Level, float Seconds = 0f)
{
    /// <summary>What the ship of a typical player deals to a mini boss in a second while it dodges, as measured.</summary>
    private static readonly (int Level, float Damage)[] FirePower =
    [
        (1, 140f), (7, 200f), (19, 430f), (31, 550f), (43, 900f), (55, 1080f), (67, 1250f), (79, 2100f), (91, 2500f), (107, 2800f), (120, 3000f),
    ];

    /// <summary>Edges of the area that a boss's picture keeps to: the sides of the screen, and the life bar.</summary>
    private const float SideEdge = 3.6f, TopEdge = 5.15f;

    /// <summary>Top edge for a mini boss, whose bar and name are above its picture.</summary>
    private const float MiniTopEdge = 4.65f;

    public float Scale { get; init; } = 0.5f;

    /// <summary>Of the circle that shots meet.</summary>
    public float Radius { get; init; } = 0.75f;

    /// <summary>Size of the box that shots meet, in the units of the look. Null for a boss with a circle.</summary>
    public Vector2? Box { get; init; }

    /// <summary>Factor by which a boss is larger in battle than Scale says. Mini bosses ignore it.</summary>
    public float Growth { get; init; } = 1.5f;

    public float ScaleInBattle => IsMini ? Scale : Scale * Growth;

    /// <summary>Grows less than the picture, whose edges are horns, hooks and ribbons.</summary>
    public float RadiusInBattle => IsMini ? Radius : Radius * Growth * 0.88f;

    /// <summary>Shape that shots meet.</summary>
    public Collider BuildCollider() =>
        Box is { } box ? new BoxCollider { Size = box * ScaleInBattle } : new CircleCollider { Radius = RadiusInBattle };

    /// <summary>So many times as long as other bosses.</summary>
    public float Lasts { get; init; } = 1f;

    /// <summary>Where he goes, over and over; the first place is where he arrives.</summary>
    public Vector2[] Patrol { get; init; } = [new(0f, 3.4f), new(-1.5f, 3.7f), new(0f, 3f), new(1.5f, 3.7f)];

    /// <summary>The attacks always come in the order in which they were added; otherwise only on the lowest difficulty.</summary>
    public bool KeepsOrder { get; init; }

    /// <summary>Parts of him that break off when little of him is left.</summary>
    public string[] Loses { get; init; } = [];

    public bool IsMini => Seconds > 0f;

    /// <summary>What his rings, his streams and his walls are made of, where he has something of his own.</summary>
    public Template<Bullet>? Ball { get; init; }
    public Template<Bullet>? Stream { get; init; }
    public Template<Bullet>? Brick { get; init; }

    /// <summary>Distances from the middle of the boss to the right and upper edges of its picture in battle.</summary>
    public Vector2 Reach
    {
        get
        {
            var corner = Vector2.Zero;
            foreach (var part in Look.PrototypeObject.GetAllInChildren<SpriteRenderer>(includeInactive: true))
            {
                if (part.Sprite is not { } sprite) continue;
                var pivot = part.FlipX ? new Vector2(1f - sprite.Pivot.X, sprite.Pivot.Y) : sprite.Pivot;
                corner = Vector2.Max(corner, part.Transform.TransformPoint((Vector2.One - pivot) * sprite.Size));
            }
            return corner * ScaleInBattle;
        }
    }

    /// <summary>Returns the plan with a patrol on which no part of the boss leaves the screen or is hidden by the life bar.</summary>
    /// <param name="apart">Distance of each boss of a pair from the middle between them.</param>
    public BossPlan KeptInView(float apart = 0f)
    {
        var reach = Reach;
        var (side, top) = (SideEdge - apart - reach.X, (IsMini ? MiniTopEdge : TopEdge) - reach.Y);
        return this with { Patrol = Array.ConvertAll(Patrol, place => new Vector2(Math.Clamp(place.X, -side, side), MathF.Min(place.Y, top))) };
    }

    /// <summary>A battle itself makes minis tougher on the higher difficulties; after the last measured level they grow no more.</summary>
    public float HpAt(int level, DifficultType difficult)
    {
        if (!IsMini) return MathF.Round(BossHitPoints.At(level, difficult) * Lasts);
        var above = Array.FindIndex(FirePower, 1, x => x.Level >= level);
        if (above < 0) return MathF.Round(FirePower[^1].Damage * Seconds);
        var ((from, less), (to, more)) = (FirePower[above - 1], FirePower[above]);
        return MathF.Round(float.Lerp(less, more, (level - from) / (float)(to - from)) * Seconds);
    }
}

/// <summary>
/// Makes a fighter of a boss's look. A boss needs a plan and a function that adds his attacks, each with the guns of its figure; everything else
/// he gets here: stats, patrol, wind-up, recoil, flinching, anger, drops and his end. How to write one stands in README.md beside this file.
/// </summary>
public sealed partial class BossBody
{
    /// <summary>From the first sign of an attack to its first ball.</summary>
    public const float WindUp = 0.7f;

    /// <summary>Height at which a boss waits for its release: above the screen, although its picture is larger until it lands.</summary>
    public const float WaitingHeight = 10.5f;

    /// <summary>Later a strange ship would be a trap: the player has one good ship and many poor ones. Levels follow the same rule, in Extras.cs.</summary>
    private const int LastLevelWithShips = 24;

    /// <summary>Campaign level from which bosses rest half as long between attacks.</summary>
    private const int FirstRestlessLevel = 88;

    /// <summary>Campaign level from which an angry boss shortens its rests, so that it shows its last attacks before it falls.</summary>
    private const int FirstHastyLevel = 28;

    /// <summary>Factor for the rests of an angry boss.</summary>
    private const float AngryRest = 0.4f;

    /// <summary>Where the sixth chapter begins, and another march for the bosses.</summary>
    private const int FirstDarkLevel = 61;

    private const float ArrivalSeconds = 1.8f, PatrolSpeed = 1.1f, FirstAttackAfter = 2.5f;

    /// <summary>What the boss that is being built now is built for, when that was asked.</summary>
    private static (DifficultType? Difficult, int? Level, float? Hp, float? Pace) order;

    private readonly BossPlan plan;
    private readonly float pace = order.Pace ?? 1f;
    private readonly SceneObject root;
    private readonly Skeleton look;
    private readonly ObjectDamageable damageable;
    private readonly EnemyMovementListPoint movement;
    private readonly BossManner manner;
    private readonly List<SceneObject> loose = [];
    private readonly EnemyCombatDispatcher dispatcher = new();
    private readonly BossPair? pair;
    private EnemyCombat? combat;

    /// <param name="pair">Which he is one half of.</param>
    private BossBody(BossPlan plan, BossPair? pair = null, float side = 1f)
    {
        (this.plan, this.pair, Side) = (plan, pair, side);
        Difficult = order.Difficult ?? GlobalVariable.Battle.difficult;
        Level = order.Level ?? plan.Level;
        var hp = (order.Hp ?? plan.HpAt(Level, Difficult)) / (pair is null ? 1f : 2f);
        Stats = new ObjectAttribute
        {
            id = plan.Id,
            listAttributeNormal = new(new Attribute(AttributeId.Hp, hp), new Attribute(AttributeId.PhysicDefenseRatio, 0f)),
        };
        damageable = new ObjectDamageable { objectAttribute = Stats };
        look = plan.Look.Build().Require<Skeleton>();
        look.Transform.LocalScale = new Vector2(side, 1f) * plan.ScaleInBattle;
        var flash = new HitFlash { Strength = 0.25f };
        look.Object.Add(flash);
        var (given, kicked) = (new SceneObject("given") { look.Object }, new SceneObject("kicked"));
        kicked.Add(given);
        movement = pair?.Movement ?? new EnemyMovementListPoint { moveEase = Ease.InOutSine, moveData = WayOf(plan) };
        var death = End();
        manner = new BossManner { plan = plan, look = look, kicked = kicked.Transform, damageable = damageable, death = death, movement = movement };
        if (!plan.IsMini && plan.Level >= FirstHastyLevel) manner.onAngry = () => ShortenRests(AngryRest);
        root = new SceneObject(plan.Id, LayerLibrary.Enemy, plan.IsMini ? TagLibrary.MiniBoss : TagLibrary.Boss)
        {
            Stats, damageable, plan.BuildCollider(),
            new EnemyInfo { enemyAttribute = Stats, statData = new EnemyStatData { id = plan.Id, hp = hp } },
            // Hears of his death before he does: what he fires with his last breath stays in the air.
            new DestroyAllBulletOnDead(),
            death, Drops(),
            new DamageOnTouch { objAttribute = Stats },
            new HitReaction { damageable = damageable, flash = flash, body = given.Transform, give = 0.05f },
            manner, kicked,
        };
        // Loads the page ahead of the boss's warning, which shows the whole picture.
        if (!plan.IsMini) Art.Sprite($"boss/{plan.Id}");
        if (pair is not null) return;
        root.Add(movement);
        // A boss has his bar at the top of the screen, and music of his own.
        if (plan.IsMini) root.Add(MiniBossBar.Build(plan, damageable));
        else root.Add(Music(damageable));
    }

    public ObjectAttribute Stats { get; }

    /// <summary>-1 for the left one of a pair, who is the mirror image of the other; his guns stand mirrored by themselves.</summary>
    public float Side { get; }

    public DifficultType Difficult { get; }

    /// <summary>Where he appears now; some know more on their second visit.</summary>
    public int Level { get; }

    /// <summary>Finds the ship.</summary>
    public TargetSensorOnScreen Sensor { get; } = new() { targetLayer = LayerLibrary.PlayerMask };

    /// <summary>How he moves, for attacks that lead him elsewhere.</summary>
    public EnemyMovement Movement => movement;

    /// <summary>Tells when he falls.</summary>
    public EnemyDead Death => manner.death;

    public Transform Transform => root.Transform;

    /// <summary>For attacks of a pair that change when only one of them is left.</summary>
    public Action? WhenAlone { get; set; }

    /// <summary>His picture, for attacks that shake it.</summary>
    public Transform Look => look.Transform;

    /// <summary>On harder difficulties every figure gets this many balls more.</summary>
    public int More => (int)Difficult;

    /// <summary>Seconds between two attacks.</summary>
    public float Rest => (IsRestless ? 1.5f - 0.25f * More : 3f - 0.5f * More) / pace;

    private bool IsRestless => !plan.IsMini && plan.Level >= FirstRestlessLevel;

    /// <summary>Stands as "Enemy/ID": waves and the enemy table find it there.</summary>
    public static Template<EnemyInfo> Fighter(BossPlan plan, Action<BossBody> arm) => new(() =>
    {
        var boss = new BossBody(plan.KeptInView());
        arm(boss);
        return boss.Finish();
    });

    /// <summary>Two who fight as one boss: the plan and the attacks are those of the one on the right, the other does all of it mirrored.</summary>
    /// <param name="apart">Of each from the middle between them.</param>
    public static Template<BossPair> Pair(BossPlan plan, float apart, Action<BossBody> arm) => new(() =>
    {
        var inView = plan.KeptInView(apart);
        var pair = new BossPair { Movement = new EnemyMovementListPoint { moveEase = Ease.InOutSine, moveData = WayOf(inView) } };
        foreach (var side in (float[])[1f, -1f])
        {
            var one = new BossBody(inView, pair, side);
            arm(one);
            pair.Bodies.Add(one);
        }
        var bodies = pair.Bodies.ConvertAll(x => x.Finish().Placed(x.Side * apart, 0f));
        return new SceneObject(plan.Id, LayerLibrary.Enemy, TagLibrary.Boss)
        {
            pair, pair.Movement, pair.Bodies[0].Music([.. pair.Bodies.Select(x => x.damageable)]),
            new EnemyCombatDispatcherLinker { listCombatDispatcher = pair.Bodies.ConvertAll(x => x.dispatcher) },
        }.With([.. bodies]);
    });

    /// <summary>For the level that asks for him now.</summary>
    internal static float HpOf(BossPlan plan) => plan.HpAt(order.Level ?? plan.Level, DifficultType.Easy);

    /// <summary>His patrol, beginning with his arrival from above.</summary>
    internal static EnemyMoveDataListPoint WayOf(BossPlan plan)
    {
        var points = plan.Patrol.Select((place, i) =>
        {
            var before = plan.Patrol[(i + plan.Patrol.Length - 1) % plan.Patrol.Length];
            var seconds = MathF.Max(ArrivalSeconds, Vector2.Distance(before, place) / PatrolSpeed);
            return new EnemyMoveDataListPoint.PointData { position = place, moveDuration = seconds, restTime = 0.6f };
        });
        return new EnemyMoveDataListPoint { moveDataType = EnemyMoveDataType.ListPoint, loopCount = -1, listPoint = [.. points] };
    }

    /// <summary>As tough as a level needs, for those who come back later in the journey.</summary>
    /// <param name="difficult">None for the chosen one.</param>
    /// <param name="hp">His hit points, where the campaign's do not fit.</param>
    /// <param name="pace">Factor for the speed of the boss's bullets; its rests are longer by as much.</param>
    public static SceneObject BuildFor(int level, Template boss, DifficultType? difficult = null, float? hp = null, float pace = 1f)
    {
        order = (difficult, level, hp, pace);
        try
        {
            return boss.Build();
        }
        finally
        {
            order = default;
        }
    }

    /// <summary>A boss as he stands in a wave: one of him for each difficulty, of whom the right one stays.</summary>
    public static SceneObject Choice(int level, Template boss, Vector2 place, Func<DifficultType, float>? hp = null, float pace = 1f)
    {
        SceneObject For(DifficultType difficult)
        {
            var one = BuildFor(level, boss, difficult, hp?.Invoke(difficult), pace);
            (one.At, one.Active) = (place, false);
            return one;
        }
        var (easy, medium, hard) = (For(DifficultType.Easy), For(DifficultType.Medium), For(DifficultType.Hard));
        return new SceneObject("boss") { new ChooseBossByDifficult { bossEasy = easy, bossMedium = medium, bossHard = hard }, easy, medium, hard };
    }

    /// <summary>Adds an attack to his rotation. The guns that were made for it come to hang below it, and glow while he winds up.</summary>
    /// <param name="clip">What he does meanwhile.</param>
    public T Attack<T>(T attack, string clip = BossClips.Attack) where T : EnemyCombat_UseOriginalData
    {
        Prepare(attack, clip);
        dispatcher.listCombat.Add(new CombatInfo { combat = attack, restTime = Rest });
        return attack;
    }

    /// <summary>Adds an attack that comes again and again beside the others, and leaves his clips to them.</summary>
    public T Beside<T>(T attack, float first, float rest) where T : EnemyCombat_UseOriginalData
    {
        Prepare(attack, null);
        dispatcher.listCombatParallel.Add(new CombatParallelInfo { combat = attack, delayStartFirst = first, restTime = rest });
        return attack;
    }

    /// <summary>Adds an attack that knows itself when to come.</summary>
    public T Own<T>(Func<EnemyCombatDispatcher, T> make) where T : EnemyCombat_UseOriginalData
    {
        var attack = make(dispatcher);
        Prepare(attack, BossClips.Attack);
        return attack;
    }

    /// <summary>Fights by a script or a rotation of his own.</summary>
    public void FightBy(EnemyCombat_UseOriginalData script)
    {
        script.combatData = new EnemyCombatData { delayStart = FirstAttackAfter };
        combat = script;
    }

    /// <summary>For scripts that say themselves when he strikes.</summary>
    public void Strike() => look.Play(BossClips.Attack, mix: 0.1f);

    /// <summary>Fights by a script that starts others.</summary>
    public void FightBy(MiniBoss7_Combat script, params ReadOnlySpan<EnemyCombat> parts)
    {
        script.combatData.delayStart = FirstAttackAfter;
        combat = script;
        foreach (var part in parts) root.Add(new SceneObject(part.GetType().Name) { part });
    }

    /// <summary>His partner has fallen: he breaks off what he was doing, takes the middle, and attacks twice as often.</summary>
    internal void FightOnAlone()
    {
        const float Seconds = 1.2f;
        ShortenRests(0.5f);
        foreach (var turn in dispatcher.listCombat)
        {
            // Whatever is switched off in the middle of an attack ends it, guns and all.
            turn.combat!.Object.Active = false;
            turn.combat.Object.Active = true;
        }
        var way = root.Transform.DoLocalMoveX(0f, Seconds).SetEase(Ease.InOutSine);
        Death.onDead.Add(_ => way.Kill());
        manner.GetAngry();
        WhenAlone?.Invoke();
    }

    private void ShortenRests(float part)
    {
        foreach (var turn in dispatcher.listCombat) turn.restTime *= part;
    }

    private BossDead End()
    {
        if (pair is not null)
            return new BossCoupleDead
            {
                damageable = damageable, lastHit = BossEffects.LastHit, deadVfxTemplate = BossEffects.Chain, death = BossEffects.End,
                shortDeath = Explosions.Big, deadVfxDuration = BossClips.BreaksAt, smallExplosionSfx = BattleSounds.SmallExplosion,
            };
        return new BossDead
        {
            damageable = damageable,
            lastHit = plan.IsMini ? BossEffects.MiniLastHit : BossEffects.LastHit,
            deadVfxTemplate = plan.IsMini ? BossEffects.ShortChain : BossEffects.Chain,
            death = plan.IsMini ? Explosions.Medium : BossEffects.End,
            deadVfxDuration = plan.IsMini ? BossClips.MiniBreaksAt : BossClips.BreaksAt,
            smallExplosionSfx = BattleSounds.SmallExplosion,
        };
    }

    private EnemyDropBossClassic Drops() => new()
    {
        damageable = damageable, restTimeDrop = pair is null ? 5f : 10f,
        dropData = new EnemyDropDataBossClassic
        {
            dropDataType = EnemyDropDataType.BossClassic, isDrop = !plan.IsMini,
            percentDrop = Level > LastLevelWithShips || Difficult != DifficultType.Easy ? 0f : 10f,
        },
    };

    private BossMusic Music(params List<ObjectDamageable> bodies)
    {
        var music = new BossMusic { bodies = bodies };
        if (Level >= FirstDarkLevel) music.march = new SoundData("Music", "Boss 2");
        return music;
    }

    private void Prepare(EnemyCombat_UseOriginalData attack, string? clip)
    {
        attack.combatData = new EnemyCombatData { delayStart = WindUp };
        attack.autoStart = false;
        if (attack is BossAimingCombat aiming) aiming.sensor ??= Sensor;
        if (attack is BossTrackingCombat tracking) tracking.listAimLine.AddRange(tracking.listGun.Select(AimLine));
        root.Add(new SceneObject(attack.GetType().Name) { attack }.With([.. loose]));
        loose.Clear();
        manner.Watch(attack, clip);
    }

    private SceneObject Finish()
    {
        dispatcher.dispatchMode = plan.KeepsOrder || Difficult == DifficultType.Easy ? DispatchMode.Sequence : DispatchMode.RandomNoCoincide;
        dispatcher.combatData = new EnemyCombatData { delayStart = FirstAttackAfter };
        root.Add(combat ?? dispatcher);
        root.Add(Sensor);
        foreach (var gun in loose) root.Add(gun);
        return root;
    }
}
