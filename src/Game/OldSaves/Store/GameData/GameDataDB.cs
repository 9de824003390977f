using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.DBManagerSystem;

public sealed class GameDataDBSetting : IDBSetting<GameDataDBSetting>;

/// <summary>What earlier versions of the game looked up in tables of a database.</summary>
public sealed class GameDataDB : IDBManagerSingleton<GameDataDB, GameDataDBSetting>
{
    protected override string keyPassword => SaveSettings.Current.gameDataKey;
}
