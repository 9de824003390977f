namespace Vantoria.Battle;

/// <summary>Bomb that destroys all ordinary enemies on the screen and damages mini bosses and bosses.</summary>
public sealed class BoomItem : PickupItem
{
    private const float BossDamageFraction = 0.05f;

    public static void Explosion(SceneObject user)
    {
        var colliders = new List<Collider>();
        ScreenInWorld.Instance.OverlapInScreenAll(LayerLibrary.EnemyMask, colliders);
        foreach (var collider in colliders)
            if (collider.Object.GetInParents<EnemyInfo>() is { } enemy) HitEnemy(collider, enemy, user);
        GlobalStream.Battle.onBomb.Emit(user);
        // After all explosions, because each of them replaces the camera's current shake with its own.
        CameraController.Instance?.Shake(0.5f);
    }

    protected override bool Use(SceneObject collector)
    {
        Explosion(collector);
        return true;
    }

    private static void HitEnemy(Collider collider, EnemyInfo enemy, SceneObject user)
    {
        switch (EnemyTable.GetEnemyType(enemy.Id))
        {
            case EnemyType.Monster or EnemyType.Rock:
                if (collider.Object.GetInParents<EnemyDead>() is { } dead) dead.Dead(user);
                else Log.Error("Enemy lại không có component EnemyDead -> check lại", enemy);
                break;
            case EnemyType.MiniBoss or EnemyType.Boss:
                if (collider.Object.GetInParents<Damageable>() is not { } damageable) return;
                if (user.Get<ObjectAttribute>() is not { } stats) Log.Error("Collector Boom không có objectAttribute -> check lại: " + user.Name);
                else damageable.TakeDamage(DamageMessageCreator.CreateForBoom(stats,
                    enemy.enemyAttribute.ListAttribute.GetValue(AttributeId.Hp) * BossDamageFraction));
                break;
            default:
                Log.Error("EnemyType là null -> check lại!", enemy);
                break;
        }
    }
}
