using Vantoria.Content.Effects;

namespace Vantoria.Content.Enemies;

/// <summary>
/// Sets the sorting order of an enemy once, when it appears, so that overlapping enemies do not flicker. Leaders are in front,
/// then enemies that shoot, then all others. Of these, enemies that will rest lower on the screen are in front of higher ones.
/// </summary>
internal sealed class DrawingOrder : Component
{
    public const int ForLeaders = BattleOrder.Enemy + 2 * Rows, ForRims = ForLeaders + 1, ForCrowns = ForRims + 1;

    private const int Rows = 8;
    private const float RowHeight = 0.7f, HighestRow = 5.8f;

    /// <summary>Brightness of the enemies in the highest row. Lower ones are brighter, so that a crowd does not merge.</summary>
    private const float HighestRowBrightness = 0.8f;

    public required EnemyBody body;
    public required EnemyMovement movement;

    protected override void OnStart()
    {
        var row = Math.Clamp((int)((HighestRow - GetRestingHeight()) / RowHeight), 0, Rows - 1);
        var isLeader = Leader.IsLeader(Object);
        // Some enemies have a gun, but never fire in this wave.
        var shoots = Object.Get<EnemyCombatClassic>() is { combatData.isFire: true };
        var order = isLeader ? ForLeaders : BattleOrder.Enemy + row + (shoots ? Rows : 0);
        var picture = body.Picture.Require<SpriteRenderer>();
        body.Shadow.Order = picture.Order = body.Picture.Require<HitFlash>().Order = order;
        if (isLeader) return;
        var brightness = float.Lerp(HighestRowBrightness, 1f, MathF.Min(row / 4f, 1f));
        picture.Color *= new Color(brightness, brightness, brightness);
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
