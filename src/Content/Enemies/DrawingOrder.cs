using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>
/// Sets the sorting order of an enemy once, when it appears, so that overlapping enemies do not flicker. Leaders are in front,
/// then enemies that shoot, then all others. Of these, enemies that will rest lower on the screen are in front of higher ones.
/// </summary>
internal sealed class DrawingOrder : Component
{
    /// <summary>Leaves one order free behind the leaders, for their rims.</summary>
    public const int ForLeaders = BattleOrder.Enemy + 2 * Rows + 1, ForCrowns = ForLeaders + 1;

    private const int Rows = 8;
    private const float RowHeight = 0.7f, HighestRow = 5.8f;

    public required EnemyBody body;
    public required EnemyMovement movement;
    public required bool shoots;

    protected override void OnStart()
    {
        var row = Math.Clamp((int)((HighestRow - GetRestingHeight()) / RowHeight), 0, Rows - 1);
        var order = Leader.IsLeader(Object) ? ForLeaders : BattleOrder.Enemy + row + (shoots ? Rows : 0);
        body.Picture.Require<SpriteRenderer>().Order = body.Picture.Require<HitFlash>().Order = order;
    }

    /// <summary>Returns the height at which the enemy comes to rest. Falling enemies count as low, circling ones as high.</summary>
    private float GetRestingHeight() => movement.moveDataOriginal switch
    {
        EnemyMoveDataClassic { loopPath: false, totalPaths: [.., var end] } => end.Y,
        EnemyMoveDataChase { appearPath: [.., var end] } => end.Y,
        EnemyMoveDataListPoint { listPoint: [var first, ..] } => first.position.Y,
        EnemyMoveDataFallDown => 0f,
        _ => HighestRow,
    };
}
