using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>Chooses once which enemies are drawn in front of others, so that overlapping enemies never flicker.</summary>
/// <remarks>Leaders are in front, then enemies that shoot, then the others. Of these, enemies that rest lower on the screen are in front.</remarks>
internal sealed class DrawingOrder : Component
{
    public const int Leader = BattleOrder.Enemy + 16, Crown = Leader + 1;

    /// <summary>Number of rows that are told apart, and by how many rows shooting enemies are moved to the front.</summary>
    private const int Rows = 11, RowsForShooters = 4;

    private const float RowHeight = 0.5f, HighestRow = 5.8f;

    public required EnemyBody body;
    public required EnemyMovement movement;
    public required bool shoots;

    protected override void OnStart()
    {
        var row = Math.Clamp((int)((HighestRow - GetRestingHeight()) / RowHeight), 0, Rows - 1);
        var order = Enemies.Leader.IsLeader(Object) ? Leader : BattleOrder.Enemy + row + (shoots ? RowsForShooters : 0);
        body.Picture.Require<SpriteRenderer>().Order = body.Picture.Require<HitFlash>().Order = order;
    }

    /// <summary>Returns the height at which the enemy stops. Enemies that fall are in front, and those that circle are behind.</summary>
    private float GetRestingHeight() => movement.moveDataOriginal switch
    {
        EnemyMoveDataClassic { loopPath: false, totalPaths: [.., var end] } => end.Y,
        EnemyMoveDataChase { appearPath: [.., var end] } => end.Y,
        EnemyMoveDataListPoint { listPoint: [var first, ..] } => first.position.Y,
        EnemyMoveDataFallDown => 0f,
        _ => HighestRow,
    };
}
