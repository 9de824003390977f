using System.Collections;

namespace Vantoria.Content.Bosses;

/// <summary>
/// Who has lost some of his guns gets them back while he fights a boss, one by one: postmen fall by as long as he needs them. Otherwise a fight that
/// went badly once would take minutes.
/// </summary>
public sealed class GiftPost : Component
{
    private const float Interval = 8f, Reach = 2.4f, FallSpeed = 2.2f;

    public required WaveSpawnerFromListEnemyBattleData spawner;
    public required SceneObject boss;

    /// <summary>Of a postman.</summary>
    public required float hp;

    protected override void OnStart() => StartRoutine(Deliver());

    private IEnumerator Deliver()
    {
        while (true)
        {
            yield return new WaitSeconds(Interval);
            if (!boss.IsAlive()) yield break;
            if (PlayerShipSingleton.GetShipObject(0)?.Require<ObjectAttribute>().ListAttribute.GetFillValueNormalized(AttributeId.BulletLevel) < 1f)
                spawner.SpawnEnemy(Postman());
        }
    }

    private EnemyBattleData Postman() => new()
    {
        moveData = new EnemyMoveDataFallDown
        {
            moveDataType = EnemyMoveDataType.FallDown, appearPosX = Rng.Range(-Reach, Reach), fallSpeed = FallSpeed,
        },
        statData = new EnemyStatData
        {
            id = "postman", hp = hp,
            dropData = new EnemyDropDataClassic { dropDataType = EnemyDropDataType.Classic, isDrop = true, dropBonusEnemy = EnemyGift.BulletLevelUp },
        },
    };
}
