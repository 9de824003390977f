namespace Game.Tests.Data;

/// <summary>The levels say what an enemy does, and its template must be able to: otherwise it stands still, never fires or brings nothing.</summary>
public sealed class ContentEnemyTests : ContentCheck
{
    [Fact]
    public void Every_enemy_can_do_what_the_levels_ask_of_it() => Run(() =>
    {
        var waves = CampaignBattleTable.Rows.SelectMany(x => x.ListEnemy).ToList();
        foreach (var asked in waves.DistinctBy(x => (x.statData?.id, x.moveData?.GetType(), Fires(x))))
        {
            var id = asked.statData?.id ?? "";
            if (EnemyTable.GetTemplate(id)?.Build() is not { } enemy) continue;
            if (enemy.GetInChildren<EnemyMovement>()?.SetMoveData(asked.moveData) != true)
                Faults.Add($"assets/Levels/Enemies.txt, {id}: its template in src/Content/Enemies moves in another way (Flies, Falls, Chases, Stands).");
            if (Fires(asked) && enemy.GetInChildren<EnemyCombat>() is null)
                Faults.Add($"assets/Levels/Enemies.txt, {id}: fires, but its template in src/Content/Enemies has no Attack.");
        }

        Host.Add(new SceneObject("battle").With(BattleRules.Build()));
        foreach (var asked in waves.Where(x => GiftOf(x) > 0).DistinctBy(GiftOf))
        {
            var enemy = EnemyTable.GetTemplate(asked.statData!.id!)!.CreateObject();
            enemy.Require<EnemyInfo>().SetStatData(asked.statData);
            enemy.Require<EnemyDrop>().SetDropData(asked.statData.dropData);
            enemy.Require<ObjectDamageable>().TakeDamage(new DamageMessage { trueDamage = 1e9f });
            if (Scenes.FindAll<PickupItem>() is not [var pickup])
                Faults.Add($"{asked.statData.id} carries the gift {GiftOf(asked)}, but leaves nothing: EnemyDrop.DropOwn has to drop it.");
            else pickup.Object.DestroyNow();
        }
    });

    private static bool Fires(EnemyBattleData asked) => asked.combatData is EnemyCombatDataClassic { isFire: true };

    private static int GiftOf(EnemyBattleData asked) => (asked.statData?.dropData as EnemyDropDataClassic)?.dropBonusEnemy ?? 0;
}
