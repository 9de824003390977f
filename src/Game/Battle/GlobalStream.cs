namespace Vantoria;

/// <summary>Event data for an enemy that died or left the screen. In the second case, the killer is null.</summary>
public sealed class EnemyDeadInfo
{
    public required SceneObject enemy;
    public SceneObject? killer;

    /// <summary>True if another object killed the enemy. False if the enemy left the screen or destroyed itself.</summary>
    public bool IsKill => killer is not null && killer != enemy;
}

public readonly record struct ShipInstallDroneData(SceneObject ship, SceneObject drone);

/// <summary>Start or end of a battle, for statistics.</summary>
/// <param name="level">Campaign level, boss mode level or endless stage.</param>
/// <param name="status">Statistics such as the number of kills. Null unless the battle was won.</param>
public readonly record struct BattleReport(BattleTurn turn, GameModeType mode, int level, DifficultType difficult, BattleStatus? status = null);

public enum BattleTurn { Start, Win, Lose, Leave }

public static partial class GlobalStream
{
    public static partial class Battle
    {
        /// <summary>Emits each enemy that a wave spawns from its data, but not those that the wave's template already contains.</summary>
        public static readonly Subject<SceneObject> onEnemySpawn = new();

        public static readonly Subject<WaveSpawner> onWaveStart = new();
        public static readonly Subject<WaveSpawner> onWaveEnd = new();

        /// <summary>Emits once for each enemy, when the enemy has died or left the screen.</summary>
        public static readonly Subject<EnemyDeadInfo> onEnemyDead = new();

        public static readonly Subject<ShipInstallDroneData> onShipInstallDrone = new();

        public static readonly Subject<BattleReport> onReport = new();
    }
}
