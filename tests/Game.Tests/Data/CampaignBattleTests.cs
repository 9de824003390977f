namespace Game.Tests.Data;

public class CampaignBattleTests
{
    private const string TwoMoves =
        """[{"moveDataType": 0, "durationMove": 2, "totalPaths": [{"x": 1, "y": 2}, {"x": 3, "y": 4}]}, {"moveDataType": 1, "fallSpeed": 3}]""";

    [Fact]
    public void A_wave_combines_a_movement_file_a_stats_file_and_a_combat_file()
    {
        using var host = new Host();
        using var files = new TestFiles(
            ("BattleData/MoveData/w", TwoMoves),
            ("BattleData/StatData/w", """[{"id": "e1", "hp": 30}, {"id": "e2", "dropData": {"isDrop": true, "percentDrop": 20}}]"""),
            ("BattleData/CombatData/w", """[{"combatDataType": 0, "isFire": true, "delayStart": 1.5}]"""));
        var wave = new CampaignBattleRow { MoveData = "w", StatData = "w", CombatData = "w" }.ListEnemy;

        var path = Assert.IsType<EnemyMoveDataClassic>(wave[0].moveData);
        Assert.Equal([new Vector2(1f, 2f), new Vector2(3f, 4f)], path.totalPaths!);
        Assert.Equal(3f, Assert.IsType<EnemyMoveDataFallDown>(wave[1].moveData).fallSpeed);
        Assert.Equal(("e1", 30f, typeof(EnemyDropData)), (wave[0].statData!.id, wave[0].statData!.hp, wave[0].statData!.dropData!.GetType()));
        Assert.Equal(20f, Assert.IsType<EnemyDropDataClassic>(wave[1].statData!.dropData).percentDrop);
        Assert.Equal(1.5f, Assert.IsType<EnemyCombatDataClassic>(wave[0].combatData).delayStart);
        Assert.Null(wave[1].combatData);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_wave_is_empty_if_its_movement_and_stats_files_list_different_numbers_of_enemies()
    {
        using var host = new Host();
        using var files = new TestFiles(("BattleData/MoveData/w", TwoMoves), ("BattleData/StatData/w", """[{"id": "e1"}]"""));
        var row = new CampaignBattleRow { MoveData = "w", StatData = "w", CombatData = "none" };
        Assert.Empty(row.ListEnemy);
        Assert.Same(row.ListEnemy, row.ListEnemy);
        Assert.Equal(["Enemy Battle Data Error: MoveData và StatData không có số lượng bằng nhau!"], host.Errors);
    }

    [Fact]
    public void Enemy_data_of_an_unknown_type_is_read_as_null()
    {
        using var host = new Host();
        var moves = EnemyMoveDataParser.CreateListMoveDataFromJson("""[{"moveDataType": 4}, {"fallSpeed": 1}, {"moveDataType": 1}]""");
        Assert.Equal([null, typeof(EnemyMoveDataFallDown)], moves.Select(x => x?.GetType()));
        Assert.Equal(["Chưa code loại moveDataType này: SimplePoint", "Không có field moveDataType trong json"], host.Errors);
        host.ClearLogs();

        var stats = EnemyStatDataParser.CreateListStatDataFromJson("""[{"dropData": {"dropDataType": 1}}, {"dropData": {"dropDataType": -1}}]""");
        Assert.Equal([typeof(EnemyDropDataBossClassic), null], stats.Select(x => x.dropData?.GetType()));
        Assert.Equal(["DropDataType null: {\"dropDataType\": -1}"], host.Errors);
    }
}
