using Vantoria.Content.Effects;
using Vantoria.Content.UI;

namespace Vantoria.Content.Bosses;

/// <summary>Everything about a boss except its attacks.</summary>
/// <param name="Level">Campaign level on which the boss first appears.</param>
/// <param name="Seconds">Seconds that a mini boss survives an average player's fire on early levels. 0 for other bosses.</param>
public sealed record BossPlan(string Id, Template<Skeleton> Look, int Level, float Seconds = 0f)
{
    /// <summary>Measured damage per second that a typical player's ship deals to a mini boss while dodging.</summary>
    private static readonly (int Level, float Damage)[] MeasuredDamage =
    [
        // BossHitPoints.cs says when to measure this again. Run "campaign 7,19,31 --tries 16" in tests/Pilot.
        // See the column "damage per second to mini or earlier boss".
        (7, 420f), (19, 530f), (31, 980f), (43, 1500f), (55, 1850f), (67, 2300f), (79, 3000f), (91, 2700f), (100, 3200f), (107, 4500f), (118, 4200f),
    ];

    /// <summary>Fraction by which the fight with a mini boss gets longer with each campaign level.</summary>
    private const float LongerFightsPerLevel = 0.005f;

    /// <summary>Side and upper limits for a boss's sprites, in units from the centre of the screen. Recoil may exceed them.</summary>
    private const float SideEdge = 3.52f, TopEdge = 5.15f;

    /// <summary>Highest Y position that a mini boss's sprites may reach. Its health bar and name are above them.</summary>
    private const float MiniTopEdge = 4.65f;

    /// <summary>Mini bosses that are expected to survive for at least this many seconds get a large bar with their name.</summary>
    private const float MinNamedSeconds = 5f;

    public float Scale { get; init; } = 0.5f;

    /// <summary>Radius of a circular hitbox.</summary>
    public float Radius { get; init; } = 0.75f;

    /// <summary>Size of a rectangular hitbox, before scaling. Null for a circular one.</summary>
    public Vector2? Box { get; init; }

    /// <summary>Multiplier for <see cref="Scale"/> in battle. Ignored for mini bosses.</summary>
    public float Growth { get; init; } = 1.5f;

    public float ScaleInBattle => IsMini ? Scale : Scale * Growth;

    /// <summary>Radius of the hitbox in battle. It leaves out decoration such as horns and ribbons.</summary>
    public float RadiusInBattle => IsMini ? Radius : Radius * Growth * 0.88f;

    public Collider BuildCollider() =>
        Box is { } box ? new BoxCollider { Size = box * ScaleInBattle } : new CircleCollider { Radius = RadiusInBattle };

    /// <summary>Music of the boss. Null for the tune that all bosses at this position in a chapter share.</summary>
    public string? Tune { get; init; }

    /// <summary>Multiplier for the hit points. Ignored for mini bosses.</summary>
    public float HpFactor { get; init; } = 1f;

    /// <summary>Multiplier for the speed of the boss's bullets. Boss mode uses its own values.</summary>
    public float Pace { get; init; } = 1f;

    /// <summary>Positions that the boss visits in a loop. It arrives at the first one.</summary>
    public Vector2[] Patrol { get; init; } = [new(0f, 3.4f), new(-1.5f, 3.7f), new(0f, 3f), new(1.5f, 3.7f)];

    /// <summary>True if the attacks come in a fixed order on every difficulty, not only the lowest.</summary>
    public bool KeepsOrder { get; init; }

    /// <summary>Names of the parts that break off when the second and when the last phase begins.</summary>
    public string[][] BreakOffParts { get; init; } = [];

    public bool IsMini => Seconds > 0f;

    /// <summary>True for mini bosses that show their name. Short-lived ones come in large groups, whose names would hide the fight.</summary>
    public bool HasName => Seconds >= MinNamedSeconds;

    /// <summary>Bullet that <see cref="BossBody.Ring"/> and <see cref="BossBody.Rings"/> use. Null for the default.</summary>
    public Template<Bullet>? RingBullet { get; init; }
    /// <summary>Bullet for the streams of <see cref="BossBody.Hose"/>. Null for the default.</summary>
    public Template<Bullet>? StreamBullet { get; init; }
    /// <summary>Bullet that <see cref="BossBody.Wall"/> uses. Null for the default.</summary>
    public Template<Bullet>? WallBullet { get; init; }

    /// <summary>Distances in units from the boss's centre to its right and upper edges in battle.</summary>
    public Vector2 Extent
    {
        get
        {
            var corner = Vector2.Zero;
            foreach (var part in Look.PrototypeObject.GetAllInChildren<SpriteRenderer>(includeInactive: true))
            {
                if (part.Sprite is not { } sprite) continue;
                corner = Vector2.Max(corner, part.Transform.TransformPoint((Vector2.One - GetPivot(part, sprite)) * sprite.Size));
            }
            return corner * ScaleInBattle;
        }
    }

    /// <summary>Largest distance in units from the boss's centre to its left or right edge while it moves its parts on patrol.</summary>
    private float Reach
    {
        get
        {
            const int StepsPerClip = 24;
            var (reach, look) = (0f, Look.Build().Require<Skeleton>());
            foreach (var clip in look.Clips.Where(x => x.Name is BossClips.Idle or BossClips.Angry))
                for (var i = 0; i < StepsPerClip; i++)
                {
                    look.Play(clip.Name, i / (float)StepsPerClip);
                    look.ApplyPose();
                    foreach (var part in look.Object.GetAllInChildren<SpriteRenderer>()) reach = MathF.Max(reach, GetReach(part));
                }
            look.Object.Destroy();
            return reach * ScaleInBattle;
        }
    }

    /// <summary>Returns a copy whose patrol keeps the whole boss visible.</summary>
    /// <param name="halfDistance">Half the distance between the two bosses of a pair.</param>
    public BossPlan WithPatrolInView(float halfDistance = 0f)
    {
        var (side, top) = (MathF.Max(SideEdge - halfDistance - Reach, 0f), (IsMini ? MiniTopEdge : TopEdge) - Extent.Y);
        return this with { Patrol = Array.ConvertAll(Patrol, point => new Vector2(Math.Clamp(point.X, -side, side), MathF.Min(point.Y, top))) };
    }

    /// <summary>Returns the boss's hit points on a campaign level. For mini bosses, the difficulty is ignored.</summary>
    public float HpAt(int level, DifficultType difficult)
    {
        if (!IsMini) return MathF.Round(BossHitPoints.At(level, difficult) * HpFactor);
        var above = Array.FindIndex(MeasuredDamage, 1, x => x.Level >= level);
        var seconds = Seconds * (1f + LongerFightsPerLevel * level);
        if (above < 0) return MathF.Round(MeasuredDamage[^1].Damage * seconds);
        var ((from, less), (to, more)) = (MeasuredDamage[above - 1], MeasuredDamage[above]);
        return MathF.Round(float.Lerp(less, more, (level - from) / (float)(to - from)) * seconds);
    }

    /// <summary>Returns the horizontal distance from the origin to a part's far edge.</summary>
    private static float GetReach(SpriteRenderer part)
    {
        if (part.Sprite is not { } sprite) return 0f;
        // The corners of a sprite are empty, so it is measured as an ellipse.
        var (world, half) = (part.Transform.World, 0.5f * sprite.Size);
        var centre = Vector2.Transform((new Vector2(0.5f) - GetPivot(part, sprite)) * sprite.Size, world).X;
        return MathF.Abs(centre) + new Vector2(world.M11 * half.X, world.M21 * half.Y).Length();
    }

    private static Vector2 GetPivot(SpriteRenderer part, Sprite sprite) =>
        part.FlipX ? new Vector2(1f - sprite.Pivot.X, sprite.Pivot.Y) : sprite.Pivot;
}

/// <summary>A boss in a battle. README.md in this folder explains how to add one.</summary>
public sealed partial class BossBody
{
    /// <summary>Seconds from the first sign of an attack to its first bullet.</summary>
    public const float WindUpSeconds = 0.7f;

    /// <summary>Height at which a boss waits off screen. Far up, because an arriving boss is nearly twice its normal size.</summary>
    public const float WaitingHeight = 10.5f;

    /// <summary>Seconds from the last shot of an attack until the first sign of the next attack.</summary>
    private const float Rest = 0.8f;

    /// <summary>First campaign level on which bosses announce their attacks for a shorter time.</summary>
    private const int FirstRestlessLevel = 88;

    /// <summary>Music of the three bosses of each chapter, in their order. Each track has a more intense version, such as "Boss 2 Fury".</summary>
    /// <remarks>In each chapter, a track starts at the next of its start bars, so that ten fights do not all begin with the same melody.</remarks>
    private static readonly (string Name, int[] StartBars)[] Tunes =
        [("Boss", [0, 16, 28, 36]), ("Boss 2", [0, 16, 40]), ("Boss 3", [0, 16, 32, 48])];

    /// <summary>Start bars of the three more intense versions.</summary>
    private static readonly int[] FuryStartBars = [0, 16];

    private const float ArrivalSeconds = 1.8f, PatrolSpeed = 1.1f, FirstAttackDelay = 2.5f;

    /// <summary>Settings of the current <see cref="BuildFor"/> call. Null for the defaults.</summary>
    private static (DifficultType? Difficult, int? Level, float? Hp, float? Pace) overrides;

    private readonly BossPlan plan;
    private readonly float pace;
    private readonly SceneObject root;
    private readonly Skeleton look;
    private readonly ObjectDamageable damageable;
    private readonly EnemyMovementListPoint movement;
    private readonly BossBehaviour behaviour;
    private readonly List<SceneObject> unattached = [];
    private readonly EnemyCombatDispatcher dispatcher = new();
    private readonly BossPair? pair;
    private EnemyCombat? combat;
    private Gun? secondGun;

    /// <param name="pair">The pair that this boss belongs to. Null for a single boss.</param>
    private BossBody(BossPlan plan, BossPair? pair = null, float side = 1f)
    {
        (this.plan, this.pair, Side) = (plan, pair, side);
        pace = overrides.Pace ?? plan.Pace;
        Difficult = overrides.Difficult ?? GlobalVariable.Battle.difficult;
        Level = overrides.Level ?? plan.Level;
        var hp = (overrides.Hp is { } given ? MathF.Round(given * plan.HpFactor) : plan.HpAt(Level, Difficult)) / (pair is null ? 1f : 2f);
        Stats = new ObjectAttribute
        {
            id = plan.Id,
            listAttributeNormal = new(new Attribute(AttributeId.Hp, hp), new Attribute(AttributeId.PhysicDefenseRatio, 0f)),
        };
        damageable = new ObjectDamageable { objectAttribute = Stats };
        look = plan.Look.Build().Require<Skeleton>();
        look.Transform.LocalScale = new Vector2(side, 1f) * plan.ScaleInBattle;
        var flash = new HitFlash { OnlyBrightens = true };
        look.Object.Add(flash);
        var wounds = new BossWounds { flash = flash, extent = plan.Extent / plan.ScaleInBattle };
        look.Object.Add(wounds);
        var (shakenRoot, recoilRoot) = (new SceneObject("given") { look.Object }, new SceneObject("kicked"));
        recoilRoot.Add(shakenRoot);
        movement = pair?.Movement ?? new EnemyMovementListPoint { moveEase = Ease.InOutSine, moveData = BuildPatrol(plan) };
        var death = BuildDeath();
        behaviour = new BossBehaviour
        {
            plan = plan, look = look, wounds = wounds, recoilRoot = recoilRoot.Transform, damageable = damageable, death = death, movement = movement,
        };
        root = new SceneObject(plan.Id, LayerLibrary.Enemy, plan.IsMini ? TagLibrary.MiniBoss : TagLibrary.Boss)
        {
            Stats, damageable, plan.BuildCollider(),
            new EnemyInfo { enemyAttribute = Stats, statData = new EnemyStatData { id = plan.Id, hp = hp } },
            // Added before the death component, so that it runs first and does not remove the bullets that the boss fires as it dies.
            new DestroyAllBulletOnDead(),
            death, BuildDrops(),
            new DamageOnTouch { objAttribute = Stats },
            new HitReaction { damageable = damageable, flash = flash, body = shakenRoot.Transform, maxOffset = 0.05f },
            behaviour, recoilRoot,
        };
        // Preloads the sprite of the whole boss, which the boss warning shows.
        if (!plan.IsMini) Art.Sprite($"boss/{plan.Id}");
        if (pair is not null) return;
        root.Add(movement);
        // A mini boss has its own health bar. Other bosses have their own music, and the battle screen shows their hit points.
        if (plan.IsMini) root.With(MiniBossBar.Build(plan, damageable), plan.HasName ? new OpponentWarning(plan.Id) : null);
        else root.Add(BuildMusic(damageable));
    }

    public ObjectAttribute Stats { get; }

    /// <summary>-1 for the left boss of a pair, otherwise 1. Multiply angles by it to mirror the left boss's attacks.</summary>
    public float Side { get; }

    public DifficultType Difficult { get; }

    /// <summary>Campaign level for which the boss is built.</summary>
    public int Level { get; }

    /// <summary>
    /// Layers on which a gun or script can find the ship. They include its collector, because the ship's own collider is disabled while the ship
    /// recovers from a hit.
    /// </summary>
    public static int ShipMask => LayerLibrary.PlayerMask | 1 << LayerLibrary.Collector;

    /// <summary>Finds the player's ship.</summary>
    public TargetSensor Sensor { get; } = new ShipSensor();

    /// <summary>Movement component of the boss, for attacks that take over the boss's movement.</summary>
    public EnemyMovement Movement => movement;

    /// <summary>The component that handles the boss's death.</summary>
    public EnemyDead Death => behaviour.death;

    public Transform Transform => root.Transform;

    /// <summary>Called when the other boss of the pair has died.</summary>
    public Action? WhenAlone { get; set; }

    /// <summary>Transform of the boss's sprites, for attacks that shake them.</summary>
    public Transform Look => look.Transform;

    /// <summary>Number of extra bullets in each pattern, from 0 to 2 by difficulty.</summary>
    public int ExtraBullets => (int)Difficult;

    /// <summary>Seconds for which the muzzles glow before the wind-up, to warn the player.</summary>
    private float GatherSeconds => (IsRestless ? 0.5f : 1.2f - 0.3f * ExtraBullets) / pace;

    private bool IsRestless => !plan.IsMini && plan.Level >= FirstRestlessLevel;

    /// <summary>Returns the template of a boss. The caller registers it as "Enemy/ID".</summary>
    public static Template<EnemyInfo> Fighter(BossPlan plan, Action<BossBody> addAttacks) => new(() =>
    {
        var boss = new BossBody(plan.WithPatrolInView());
        addAttacks(boss);
        return boss.Finish();
    });

    /// <summary>Returns the template of two bosses that fight as one. The left one is mirrored.</summary>
    /// <param name="halfDistance">Half the distance between the two bosses.</param>
    public static Template<BossPair> Pair(BossPlan plan, float halfDistance, Action<BossBody> addAttacks) => new(() =>
    {
        var inView = plan.WithPatrolInView(halfDistance);
        var pair = new BossPair { Movement = new EnemyMovementListPoint { moveEase = Ease.InOutSine, moveData = BuildPatrol(inView) } };
        foreach (var side in (float[])[1f, -1f])
        {
            var body = new BossBody(inView, pair, side);
            addAttacks(body);
            pair.Bodies.Add(body);
        }
        var bodies = pair.Bodies.ConvertAll(x => x.Finish().Placed(x.Side * halfDistance, 0f));
        return new SceneObject(plan.Id, LayerLibrary.Enemy, TagLibrary.Boss)
        {
            pair, pair.Movement, pair.Bodies[0].BuildMusic([.. pair.Bodies.Select(x => x.damageable)]),
            new EnemyCombatDispatcherLinker { listCombatDispatcher = pair.Bodies.ConvertAll(x => x.dispatcher) },
        }.With([.. bodies]);
    });

    /// <summary>Returns a boss's hit points on Easy. The battle scales them to the difficulty.</summary>
    internal static float GetHp(BossPlan plan) => plan.HpAt(overrides.Level ?? plan.Level, DifficultType.Easy);

    /// <summary>Returns the movement data of a boss's patrol, beginning with its arrival from above.</summary>
    internal static EnemyMoveDataListPoint BuildPatrol(BossPlan plan)
    {
        var points = plan.Patrol.Select((position, i) =>
        {
            var previous = plan.Patrol[(i + plan.Patrol.Length - 1) % plan.Patrol.Length];
            var seconds = MathF.Max(ArrivalSeconds, Vector2.Distance(previous, position) / PatrolSpeed);
            return new EnemyMoveDataListPoint.PointData { position = position, moveDuration = seconds, restTime = 0.6f };
        });
        return new EnemyMoveDataListPoint { moveDataType = EnemyMoveDataType.ListPoint, loopCount = -1, listPoint = [.. points] };
    }

    /// <summary>Builds a boss for the given campaign level.</summary>
    /// <param name="difficult">Null for the selected difficulty.</param>
    /// <param name="hp">Hit points, before <see cref="BossPlan.HpFactor"/>. Null for those of the campaign level.</param>
    /// <param name="pace">Multiplier for the speed of the bullets. Null for <see cref="BossPlan.Pace"/>.</param>
    public static SceneObject BuildFor(int level, Template boss, DifficultType? difficult = null, float? hp = null, float? pace = null)
    {
        overrides = (difficult, level, hp, pace);
        try
        {
            return boss.Build();
        }
        finally
        {
            overrides = default;
        }
    }

    /// <summary>Builds a boss for each difficulty. <see cref="ChooseBossByDifficult"/> keeps only one of them.</summary>
    public static SceneObject BuildForEachDifficulty(
        int level, Template boss, Vector2 position, Func<DifficultType, float>? hp = null, float? pace = null)
    {
        SceneObject Build(DifficultType difficult)
        {
            var built = BuildFor(level, boss, difficult, hp?.Invoke(difficult), pace);
            (built.At, built.Active) = (position, false);
            return built;
        }
        var (easy, medium, hard) = (Build(DifficultType.Easy), Build(DifficultType.Medium), Build(DifficultType.Hard));
        return new SceneObject("boss") { new ChooseBossByDifficult { bossEasy = easy, bossMedium = medium, bossHard = hard }, easy, medium, hard };
    }

    /// <summary>Adds an attack to the cycle. It uses all guns that were built since the previous attack was added.</summary>
    public T Attack<T>(T attack, string clip = BossClips.Attack) where T : EnemyCombat_UseOriginalData
    {
        Prepare(attack, clip);
        attack.combatData!.delayStart += GatherSeconds;
        var secondsAfterLastShot = attack is BossCombat timeline ? timeline.SecondsAfterLastShot : 0f;
        dispatcher.listCombat.Add(new CombatInfo { combat = attack, restTime = MathF.Max(0f, Rest - secondsAfterLastShot) });
        return attack;
    }

    /// <summary>Adds an attack that has no animation and repeats in parallel with the attack cycle.</summary>
    public T AddParallelAttack<T>(T attack, float first, float rest) where T : EnemyCombat_UseOriginalData
    {
        Prepare(attack, null);
        dispatcher.listCombatParallel.Add(new CombatParallelInfo { combat = attack, delayStartFirst = first, restTime = rest });
        return attack;
    }

    /// <summary>Adds an attack that starts itself, independently of the attack cycle.</summary>
    public T AddSelfStartingAttack<T>(Func<EnemyCombatDispatcher, T> make) where T : EnemyCombat_UseOriginalData
    {
        var attack = make(dispatcher);
        Prepare(attack, BossClips.Attack);
        return attack;
    }

    /// <summary>Replaces the attack cycle with the boss's own script.</summary>
    public void UseScript(EnemyCombat_UseOriginalData script)
    {
        script.combatData = new EnemyCombatData { delayStart = FirstAttackDelay };
        combat = script;
    }

    /// <summary>Plays the attack animation. For scripts that decide themselves when the boss attacks.</summary>
    public void Strike() => look.Play(BossClips.Attack, mix: 0.1f);

    /// <summary>Replaces the attack cycle with a script that starts the given attacks.</summary>
    public void UseScript(MiniBoss7_Combat script, params ReadOnlySpan<EnemyCombat> parts)
    {
        script.combatData.delayStart = FirstAttackDelay;
        combat = script;
        foreach (var part in parts) root.Add(new SceneObject(part.GetType().Name) { part });
    }

    /// <summary>Called when the other boss of a pair has died. Moves this boss to the centre.</summary>
    internal void FightAlone()
    {
        const float Seconds = 1.2f;
        foreach (var attack in dispatcher.listCombat)
        {
            // Deactivating the object interrupts the attack and its guns.
            attack.combat!.Object.Active = false;
            attack.combat.Object.Active = true;
        }
        var tween = root.Transform.DoLocalMoveX(0f, Seconds).SetEase(Ease.InOutSine);
        Death.onDead.Add(_ => tween.Kill());
        behaviour.GetAngry();
        WhenAlone?.Invoke();
    }

    private BossDead BuildDeath()
    {
        if (pair is not null)
            return new BossCoupleDead
            {
                damageable = damageable, lastHit = BossEffects.LastHit, deadVfxTemplate = BossEffects.Chain, death = BossEffects.FinalExplosion,
                shortDeath = Explosions.Big, deadVfxDuration = BossClips.BreaksAt, smallExplosionSfx = BattleSounds.SmallExplosion,
            };
        return new BossDead
        {
            damageable = damageable,
            lastHit = plan.IsMini ? BossEffects.MiniLastHit : BossEffects.LastHit,
            deadVfxTemplate = plan.IsMini ? BossEffects.ShortChain : BossEffects.Chain,
            death = plan.IsMini ? Explosions.Medium with { Shake = null } : BossEffects.FinalExplosion,
            deadVfxDuration = plan.IsMini ? BossClips.MiniBreaksAt : BossClips.BreaksAt,
            smallExplosionSfx = BattleSounds.SmallExplosion,
        };
    }

    private EnemyDropBossClassic BuildDrops() => new()
    {
        damageable = damageable, restTimeDrop = pair is null ? 5f : 10f,
        dropData = new EnemyDropDataBossClassic
        {
            dropDataType = EnemyDropDataType.BossClassic, isDrop = !plan.IsMini,
            percentDrop = Level > EnemyGift.LastLevelWithShips ? 0f : 10f,
        },
    };

    private BossMusic BuildMusic(params List<ObjectDamageable> bodies)
    {
        if (plan.Tune is { } own) return Build(own, 0, 0);
        var chapter = Chapters.GetChapter(plan.Level) - 1;
        var (tune, startBars) = Tunes[(plan.Level - 1) % Chapters.Levels * Tunes.Length / Chapters.Levels];
        return Build(tune, startBars[chapter % startBars.Length], FuryStartBars[chapter % FuryStartBars.Length]);

        BossMusic Build(string name, int startBar, int furyStartBar) => new()
        {
            bodies = bodies, mainTrack = new SoundData("Music", name), intenseTrack = new SoundData("Music", $"{name} Fury"),
            mainStartBar = startBar, intenseStartBar = furyStartBar, lowHpFraction = BossBehaviour.PhasesBelowHp[^1],
        };
    }

    private void Prepare(EnemyCombat_UseOriginalData attack, string? clip)
    {
        attack.combatData = new EnemyCombatData { delayStart = WindUpSeconds };
        attack.autoStart = false;
        if (attack is BossAimingCombat aiming) aiming.sensor ??= Sensor;
        if (attack is BossTrackingCombat tracking) tracking.listAimLine.AddRange(tracking.listGun.Select(gun => AddAimLine(gun, tracking.intoTime)));
        root.Add(new SceneObject(attack.GetType().Name) { attack }.With([.. unattached]));
        unattached.Clear();
        behaviour.Watch(attack, clip);
    }

    private SceneObject Finish()
    {
        dispatcher.dispatchMode = plan.KeepsOrder || Difficult == DifficultType.Easy ? DispatchMode.Sequence : DispatchMode.RandomNoCoincide;
        dispatcher.combatData = new EnemyCombatData { delayStart = FirstAttackDelay };
        root.Add(combat ?? dispatcher);
        root.Add(Sensor);
        foreach (var gun in unattached) root.Add(gun);
        return root;
    }
}
