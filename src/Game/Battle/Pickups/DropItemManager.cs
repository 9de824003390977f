namespace Vantoria.Battle;

/// <summary>Spawns the pickups of a battle and limits how often they drop.</summary>
public sealed class DropItemManager : Singleton<DropItemManager>
{
    /// <summary>Id of a ship or drone, and the template of its pickup.</summary>
    public readonly record struct ItemInfo(string id, Template template);

    private const float RestTime = 12f, RestTimeBulletLevelUp = 6f;

    private float lastTimeDropSuperPower = -999f;
    private float lastTimeDropBulletLevelUp = -999f;
    private float lastTimeDropShip = -999f;
    private float lastTimeDropDrone = -999f;
    private string? onlyDropShipId;
    private string? onlyDropDroneId;

    /// <summary>The current battle's manager. Null outside battles.</summary>
    public static DropItemManager? Instance => InstanceOrNull;

    public required Template superPowerTemplate;
    public required Template bulletLevelUpTemplate;
    public List<ItemInfo> listSwitchShipTemplate = [];
    public List<ItemInfo> listCallDroneTemplate = [];

    /// <summary>False to disable all drops.</summary>
    public bool canDrop = true;

    /// <summary>Restricts ship pickups to the given ship. An empty id disables all ship pickups.</summary>
    public void OnlyDropShipId(string shipId) => onlyDropShipId = shipId;

    public void RemoveOnlyDropShipId() => onlyDropShipId = null;

    /// <summary>Restricts drone pickups to the given drone. An empty id disables all drone pickups.</summary>
    public void OnlyDropDroneId(string droneId) => onlyDropDroneId = droneId;

    public void RemoveOnlyDropDroneId() => onlyDropDroneId = null;

    public SceneObject? DropSuperPower(Vector2 position) => Drop(superPowerTemplate, position, ref lastTimeDropSuperPower);

    public SceneObject? DropBulletLevelUp(Vector2 position) => Drop(bulletLevelUpTemplate, position, ref lastTimeDropBulletLevelUp);

    public SceneObject? DropSuperPowerWithTimePass(Vector2 position) =>
        IsCooldownOver(lastTimeDropSuperPower, RestTime) ? DropSuperPower(position) : null;

    public SceneObject? DropBulletLevelUpWithTimePass(Vector2 position) =>
        IsCooldownOver(lastTimeDropBulletLevelUp, RestTimeBulletLevelUp) ? DropBulletLevelUp(position) : null;

    public SceneObject? DropShip(string shipId, Vector2 position) =>
        Drop(listSwitchShipTemplate, shipId, onlyDropShipId, "DropItemManager không tìm thấy item ship với id: ", position, ref lastTimeDropShip);

    public SceneObject? DropDrone(string droneId, Vector2 position) =>
        Drop(listCallDroneTemplate, droneId, onlyDropDroneId, "DropItemManager không tìm thấy item drône với id: ", position, ref lastTimeDropDrone);

    /// <summary>Drops a pickup that switches to one of the player's other unlocked ships.</summary>
    public SceneObject? DropShipUnlocked(Vector2 position)
    {
        var ids = ShipDI.GetListShipUnlocked();
        ids.Remove(GlobalVariable.Battle.GetCurrentShipId() ?? "");
        return PickRandom(ids, "Không có ship nào đc unlock") is { } id ? DropShip(id, position) : null;
    }

    public SceneObject? DropDroneUnlocked(Vector2 position) =>
        PickRandom(DroneDI.GetListDroneUnlocked(), "Không có drone nào đc unlock") is { } id ? DropDrone(id, position) : null;

    /// <summary>Drops a pickup for another unlocked ship, if the cooldown is over. The cooldown restarts even if no other ship is unlocked.</summary>
    public SceneObject? DropShipWithTimePass(Vector2 position)
    {
        if (!IsCooldownOver(lastTimeDropShip, RestTime)) return null;
        lastTimeDropShip = Time.Now;
        return DropShipUnlocked(position);
    }

    /// <summary>Drops a pickup for an unlocked drone, if the cooldown is over. The cooldown restarts even if no drone is unlocked.</summary>
    public SceneObject? DropDroneUnlockedWithTimePass(Vector2 position)
    {
        if (!IsCooldownOver(lastTimeDropDrone, RestTime)) return null;
        lastTimeDropDrone = Time.Now;
        return DropDroneUnlocked(position);
    }

    protected override bool IsPersistent => false;

    private static bool IsCooldownOver(float last, float cooldown) => Time.HasReached(Time.Now, last + cooldown);

    private static string? PickRandom(List<string> ids, string emptyMessage)
    {
        if (ids.Count > 0) return ids[Rng.Range(0, ids.Count)];
        Log.Info(emptyMessage);
        return null;
    }

    private SceneObject? Drop(List<ItemInfo> templates, string id, string? onlyId, string errorMessage, Vector2 position, ref float lastTime)
    {
        if (!canDrop || onlyId is not null && onlyId != id) return null;
        if (templates.Find(x => x.id == id).template is { } template) return Drop(template, position, ref lastTime);
        Log.Error(errorMessage + id, this);
        return null;
    }

    private SceneObject? Drop(Template template, Vector2 position, ref float lastTime)
    {
        if (!canDrop) return null;
        lastTime = Time.Now;
        return template.CreateObject(position);
    }
}
