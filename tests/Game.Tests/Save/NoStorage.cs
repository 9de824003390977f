using System.Text.Json;
using Nimbrel.SaveGameSystem;

namespace Game.Tests.Save;

/// <summary>Storage service for save data that exists only in memory.</summary>
internal sealed class NoStorage : StorageService
{
    public override void OpenService(Database database) { }
    public override void CloseService() { }
    public override void SaveAllChangesImmediately() { }
    public override JsonElement? LoadDatabaseDataJson(Database database) => null;
    public override void SetDatabaseChanged(Database database) { }
    public override JsonElement? LoadNodeDataJson(SGNode node) => null;
    public override void SetNodeChanged(SGNode node) { }
}
