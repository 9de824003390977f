using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.DBManagerSystem;

public sealed class GameDataDBSetting : IDBSetting<GameDataDBSetting>;

/// <summary>The database of game data that earlier versions used instead of table files.</summary>
public sealed class GameDataDB : IDBManagerSingleton<GameDataDB, GameDataDBSetting>
{
    protected override string keyPassword => SaveSettings.Current.gameDataKey;
}
