using System.Collections;

namespace Vantoria.Content.Bosses;

/// <summary>Spawns postmen during a boss fight. They carry gun upgrades for players with weak guns.</summary>
public sealed class PostmanSpawner : Component
{
    private const float IntervalSeconds = 8f, MaxX = 2.4f, FallSpeed = 2.2f;

    public required WaveSpawnerFromListEnemyBattleData spawner;
    public required SceneObject boss;

    public required float postmanHp;

    protected override void OnStart() => StartRoutine(SpawnPostmen());

    private IEnumerator SpawnPostmen()
    {
        while (true)
        {
            yield return new WaitSeconds(IntervalSeconds);
            if (!boss.IsAlive()) yield break;
            if (PlayerShipSingleton.GetShipObject(0)?.Require<ObjectAttribute>().ListAttribute.GetFillValueNormalized(AttributeId.BulletLevel) < 1f)
                spawner.SpawnEnemy(BuildPostman());
        }
    }

    private EnemyBattleData BuildPostman() => new()
    {
        moveData = new EnemyMoveDataFallDown
        {
            moveDataType = EnemyMoveDataType.FallDown, appearPosX = Rng.Range(-MaxX, MaxX), fallSpeed = FallSpeed,
        },
        statData = new EnemyStatData
        {
            id = "postman", hp = postmanHp,
            dropData = new EnemyDropDataClassic { dropDataType = EnemyDropDataType.Classic, isDrop = true, dropBonusEnemy = EnemyGift.BulletLevelUp },
        },
    };
}
