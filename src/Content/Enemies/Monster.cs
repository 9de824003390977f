using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>Builds an ordinary enemy: its body, movement and gun, and the warnings before it attacks.</summary>
internal sealed record Monster(string Id)
{
    private const float WindUpSeconds = 0.5f;

    /// <summary>Ids of the enemies with a health bar. Add every enemy with a toughness of 8 or more in "Levels/Enemies.txt".</summary>
    private static readonly HashSet<string> Sturdy =
        ["guard", "turret", "beetle", "shark", "crab", "magician", "coil", "ram", "mushroom", "pendulum", "lancer", "herald"];

    public Attack? Attack { get; init; }
    public float Scale { get; init; } = 0.75f;

    /// <summary>Height of the eyes above the enemy's centre. A light appears there before a shot.</summary>
    public float EyeHeight { get; init; }

    /// <summary>Degrees by which the enemy tilts to each side as it rocks.</summary>
    public float RockingDegrees { get; init; } = 4f;

    /// <summary>Wing-beats per second. Zero if the enemy only breathes.</summary>
    public float FlapsPerSecond { get; init; }

    /// <summary>True if the ship can touch the enemy without being hurt.</summary>
    public bool IsHarmless { get; init; }

    /// <summary>Variant of the enemy that can follow any flight path of a wave.</summary>
    public Template<EnemyInfo> Flies
    {
        get
        {
            // Build the template once for all enemies of this kind. Otherwise, each enemy would get its own pool.
            var mark = EnemyEffects.MarkFor(Id, Scale);
            return Moving(() => new EnemyMovementClassic
            {
                windUp = WindUpSeconds,
                teleVfxTemplate = EnemyEffects.Flash, teleVfxLiteTemplate = EnemyEffects.Glimmer, popMarkTemplate = mark,
                leapMarkTemplate = EnemyEffects.Landing,
            });
        }
    }

    public Template<EnemyInfo> Falls => Moving(() => new EnemyMovementFallDown());

    public Template<EnemyInfo> Chases => Moving(() => new EnemyMovementChase { windUp = WindUpSeconds });

    /// <summary>Variant of the enemy that does not fly past, but stays on the screen and patrols there.</summary>
    public Template<EnemyInfo> Stands => Moving(() => new EnemyMovementListPoint { moveEase = Ease.InOutSine });

    private Template<EnemyInfo> Moving(Func<EnemyMovement> move) => new(() =>
    {
        var movement = move();
        var enemy = Build(TagLibrary.Monster, body => body.Death, movement, out var body);
        var posture = new Posture { body = body.Picture.Transform, rockingDegrees = RockingDegrees, flapsPerSecond = FlapsPerSecond };
        enemy.Add(posture);
        enemy.Add(new FrozenLook { picture = body.Picture.Require<SpriteRenderer>(), movement = movement, posture = posture });
        if (movement is EnemyMovementClassic flight)
        {
            enemy.Add(new FadeWithSize { picture = body.Picture.Require<SpriteRenderer>() });
            body.Damageable.Events.OnTakeDamage.Add(result =>
            {
                if (result.resultType == DamageResultType.Damaged) flight.TakeHit(result.HpLost);
            });
        }
        var telegraph = new Telegraph { posture = posture, movement = movement };
        if (Attack is { } attack)
        {
            var gun = attack.BuildGun(body.Stats);
            var flare = new SpriteRenderer
            {
                Sprite = Art.Sprite("fx/flare"), Material = Material.Additive, Order = BattleOrder.Warning, Color = attack.FlareColor, Alpha = 0f,
            };
            var combat = new EnemyCombatClassic { gun = gun };
            (telegraph.combat, telegraph.flare, telegraph.aimingGun) = (combat, flare, attack.Aims ? gun.Transform : null);
            enemy.With(combat, gun.Object, new SceneObject("flare") { flare }.Placed(0f, EyeHeight));
        }
        enemy.Add(telegraph);
        return enemy;
    });

    /// <summary>Builds a rock, which tumbles as it falls and breaks into pieces.</summary>
    public static Template<EnemyInfo> Rock(string id, float scale = 0.8f) => new(() =>
    {
        var rock = new Monster(id) { Scale = scale }.Build(TagLibrary.Rock, _ => EnemyEffects.Rubble, new EnemyMovementFallDown(), out var body);
        body.Picture.Add(new AutoRotateAdvanced { minSpeed = 25f, maxSpeed = 70f, randomStartRotation = false });
        return rock;
    });

    /// <summary>Builds a burning rock. The path that it will take glows before it falls.</summary>
    public static Template<EnemyInfo> BurningRock(string id) => new(() =>
    {
        var rock = Rock(id).Build();
        rock.Add(new GlowingLane());
        rock.Add(new Trail { Width = 0.8f, Seconds = 0.42f, Color = Glow.Amber.Soft, Order = BattleOrder.Enemy - 1 });
        return rock;
    });

    private SceneObject Build(string tag, Func<EnemyBody, Explosion> death, EnemyMovement movement, out EnemyBody body)
    {
        var stats = new ObjectAttribute { id = Id, listAttributeNormal = new(new Attribute(AttributeId.Hp, 10f)) };
        body = new EnemyBody(stats, Costumes.GetPicture(Id), Scale, tag);
        body.Bar.Enabled = Sturdy.Contains(Id);
        return body.Object.With(
            new EnemyInfo { enemyAttribute = stats },
            new EnemyDeadNormal { damageable = body.Damageable, death = death(body) },
            new EnemyDropClassic { damageable = body.Damageable },
            IsHarmless ? null : new DamageOnTouch { objAttribute = stats },
            new Leader { body = body, species = Id },
            new DrawingOrder { body = body, movement = movement },
            movement);
    }
}
