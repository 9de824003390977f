namespace Game.Tests.Data;

/// <summary>Checks that enemies can move, attack and drop items as the levels require.</summary>
public sealed class ContentEnemyTests : ContentCheck
{
    [Fact]
    public void Enemy_templates_support_all_movements_attacks_and_drops_used_in_levels() => Run(() =>
    {
        var waves = CampaignBattleTable.Rows.SelectMany(x => x.ListEnemy).ToList();
        foreach (var enemyData in waves.DistinctBy(x => (x.statData?.id, x.moveData?.GetType(), Fires(x))))
        {
            var id = enemyData.statData?.id ?? "";
            if (EnemyTable.GetTemplate(id)?.Build() is not { } enemy) continue;
            if (enemy.GetInChildren<EnemyMovement>()?.SetMoveData(enemyData.moveData) != true)
                Faults.Add(
                    $"assets/Levels/Enemies.txt, {id}: the template in src/Content/Enemies has another movement (Flies, Falls, Chases, Stands).");
            if (Fires(enemyData) && enemy.GetInChildren<EnemyCombat>() is null)
                Faults.Add($"assets/Levels/Enemies.txt, {id}: fires, but its template in src/Content/Enemies has no Attack.");
        }

        Host.Add(new SceneObject("battle").With(BattleRules.Build(BattleRules.SharedTunes)));
        foreach (var enemyData in waves.Where(x => GetPickup(x) > 0).DistinctBy(GetPickup))
        {
            var enemy = EnemyTable.GetTemplate(enemyData.statData!.id!)!.CreateObject();
            enemy.Require<EnemyInfo>().SetStatData(enemyData.statData);
            enemy.Require<EnemyDrop>().SetDropData(enemyData.statData.dropData);
            enemy.Require<ObjectDamageable>().TakeDamage(new DamageMessage { trueDamage = 1e9f });
            if (Scenes.FindAll<PickupItem>() is not [var pickup])
                Faults.Add($"{enemyData.statData.id} carries the pickup {GetPickup(enemyData)}, but drops nothing: EnemyDrop.DropOwn must drop it.");
            else pickup.Object.DestroyNow();
        }
    });

    [Fact]
    public void No_looping_enemy_stays_behind_another_one() => Run(() =>
    {
        const float MinDistance = 0.2f, MaxPathOffset = 0.25f;
        foreach (var row in CampaignBattleTable.Rows)
        {
            var loops = row.ListEnemy.Select(x => x.moveData).OfType<EnemyMoveDataClassic>().Where(x => x.loopPath).ToList();
            if (loops.Exists(x => loops.Exists(y => x != y && Hides(x, y))))
                Faults.Add($"assets/Levels, level {row.Level}, wave {row.Wave}: two enemies loop in the same place. Start one of them later.");
        }

        static bool Hides(EnemyMoveDataClassic one, EnemyMoveDataClassic other)
        {
            var (path, otherPath, lap) = (one.totalPaths!, other.totalPaths!, one.durationMove);
            if (lap != other.durationMove || path.Length != otherPath.Length) return false;
            var seconds = MathF.Abs(one.delayStart - other.delayStart) % lap;
            var speed = path.Zip(path.Skip(1), Vector2.Distance).Sum() / lap;
            // The paths of large enemies extend farther beyond the screen.
            return MathF.Min(seconds, lap - seconds) * speed < MinDistance && path.Zip(otherPath, Vector2.Distance).All(x => x < MaxPathOffset);
        }
    });

    [Fact]
    public void Enemies_use_the_sprites_of_the_current_chapter()
    {
        static string? GetPicture() => EnemyTable.GetTemplate("gnat")!.Build().GetInChildren<SpriteRenderer>()?.Sprite?.Name;
        Assert.Equal("enemy/gnat", GetPicture());
        Host.Add(new SceneObject("battle").With(Skies.BuildBattle(level: 49)));
        Assert.Equal("enemy_winter/gnat", GetPicture());
    }

    private static bool Fires(EnemyBattleData enemyData) => enemyData.combatData is EnemyCombatDataClassic { isFire: true };

    private static int GetPickup(EnemyBattleData enemyData) => (enemyData.statData?.dropData as EnemyDropDataClassic)?.dropBonusEnemy ?? 0;
}
