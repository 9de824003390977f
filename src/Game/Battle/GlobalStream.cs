namespace Vantoria;

/// <summary>An enemy's end, killed or gone. Nobody is the killer of one that left.</summary>
public sealed class EnemyDeadInfo
{
    public required SceneObject enemy;
    public SceneObject? killer;

    /// <summary>Somebody killed it; it neither flew away nor burst by itself.</summary>
    public bool IsKill => killer is not null && killer != enemy;
}

public readonly record struct ShipInstallDroneData(SceneObject ship, SceneObject drone);

/// <summary>A battle's turning points, for those who keep records of them.</summary>
/// <param name="level">The campaign or boss level, or the endless stage.</param>
/// <param name="status">Of a battle that was won.</param>
public readonly record struct BattleReport(BattleTurn turn, GameModeType mode, int level, DifficultType difficult, BattleStatus? status = null);

public enum BattleTurn { Start, Win, Lose, Leave }

public static partial class GlobalStream
{
    public static partial class Battle
    {
        /// <summary>An enemy was made from battle data and flies.</summary>
        public static readonly Subject<SceneObject> onEnemySpawn = new();

        public static readonly Subject<WaveSpawner> onWaveStart = new();
        public static readonly Subject<WaveSpawner> onWaveEnd = new();

        /// <summary>Once for each enemy, however it went.</summary>
        public static readonly Subject<EnemyDeadInfo> onEnemyDead = new();

        public static readonly Subject<ShipInstallDroneData> onShipInstallDrone = new();

        public static readonly Subject<BattleReport> onReport = new();
    }
}
