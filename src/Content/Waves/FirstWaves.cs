/*
 * Registers an enemy and the three waves of level 1 as templates under the paths in their
 * attributes. Wave and Of run once, when the static fields are initialised. They only return
 * templates, whose lambdas build the objects later from the captured wave number or id.
 */
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using Vantoria.Content.Enemies;
using Vantoria.Content.Guns;

namespace Vantoria.Content.Waves;

/// <summary>The first level's enemies and waves.</summary>
public static class FirstWaves
{
    [Template("Enemy/scout")]
    public static readonly Template<EnemyInfo> Scout = Of("scout");

    [Template("BattleData/WaveTemplate/campaign_1_1")]
    public static readonly Template<WaveSpawner> First = Wave(1);

    [Template("BattleData/WaveTemplate/campaign_1_2")]
    public static readonly Template<WaveSpawner> Second = Wave(2);

    [Template("BattleData/WaveTemplate/campaign_1_3")]
    public static readonly Template<WaveSpawner> Third = Wave(3);

    private static Template<WaveSpawner> Wave(int wave) => new(() =>
    {
        // The same spawner goes into the object and into the WaveEnder, which ties the ender to
        // its own wave.
        var spawner = new WaveSpawnerByCampaignLevel { level = 1, wave = wave };
        return new SceneObject($"wave {wave}") { spawner, new WaveEnder { waveSpawner = spawner } };
    });

    private static Template<EnemyInfo> Of(string id) => new(() =>
    {
        // Body, gun, touch damage and EnemyInfo all receive this one instance, so they work from
        // the same stats.
        var stats = new ObjectAttribute { id = id };
        var body = new EnemyBody(stats, $"enemy/{id}");
        var gun = GunKinds.Enemy.Normal(stats);
        // Each movement is used twice: as a component under "movements" and, by its type, in the
        // factory's list. Both places need the same instance.
        var (classic, fall) = (new EnemyMovementClassic(), new EnemyMovementFallDown());
        return body.Object.With(
            new EnemyInfo { enemyAttribute = stats },
            new EnemyDeadNormal { damageable = body.Damageable, death = body.Death },
            new EnemyDropClassic { damageable = body.Damageable },
            new DamageOnTouch { objAttribute = stats },
            new EnemyMovementFactory { listMovement = [new(EnemyMoveDataType.Classic, classic), new(EnemyMoveDataType.FallDown, fall)] },
            new SceneObject("movements") { classic, fall },
            new EnemyCombatClassic { gun = gun },
            gun.Object);
    });
}
