using Vantoria.Content.Effects;

namespace Vantoria.Content.Pickups;

/// <summary>Pickups that float down from destroyed enemies for the ship to collect.</summary>
public static class Pickups
{
    [Template("Pickup/bullet_level_up")]
    public static readonly Template<BulletLevelUpTrigger> BulletLevelUp =
        Of("bullet_level_up", () => new BulletLevelUpTrigger { collectSFX = Sound("Power Up"), collectVfx = SpecialEffects.TakenGreen });

    [Template("Pickup/super_power")]
    public static readonly Template<SuperPowerTrigger> SuperPower =
        Of("super_power", () => new SuperPowerTrigger { collectSFX = Sound("Pickup Super Power"), collectVfx = SpecialEffects.TakenViolet });

    [Template("Pickup/shield_hp")]
    public static readonly Template<ShieldTrigger> Shield =
        Of("shield_hp", () => new ShieldTrigger { collectSFX = Sound("Pickup Shield"), collectVfx = SpecialEffects.TakenCyan });

    [Template("Pickup/slow_time")]
    public static readonly Template<SlowTimeWhenTouchUpTrigger> SlowTime =
        Of("slow_time", () => new SlowTimeWhenTouchUpTrigger { collectSFX = Sound("Pickup Slow Time"), collectVfx = SpecialEffects.TakenViolet });

    [Template("Pickup/boom")]
    public static readonly Template<BoomItem> Bomb =
        Of("boom", () => new BoomItem { collectSFX = Sound("Pickup Bomb"), collectVfx = SpecialEffects.TakenAmber });

    [Template("Pickup/life")]
    public static readonly Template<IncreaseLifeItem> Life =
        Of("life", () => new IncreaseLifeItem { collectVfx = SpecialEffects.TakenAmber });

    /// <summary>One pickup for each ship in the game.</summary>
    public static readonly IReadOnlyList<DropItemManager.ItemInfo> Ships =
    [
        .. ShipTable.Rows.Select(row => new DropItemManager.ItemInfo(row.Id,
            Of(row.Id, () => new SwitchShipItem { shipId = row.Id, collectSFX = Sound("Pickup Ship"), collectVfx = SpecialEffects.TakenCyan }))),
    ];

    /// <summary>One pickup for each drone in the game.</summary>
    public static readonly IReadOnlyList<DropItemManager.ItemInfo> Drones =
    [
        .. DroneTable.Rows.Select(row => new DropItemManager.ItemInfo(row.Id,
            Of(row.Id, () => new CallDroneItem { droneId = row.Id, collectVfx = SpecialEffects.TakenGreen }))),
    ];

    private static SoundData Sound(string name) => new("Battle", name);

    private static Template<T> Of<T>(string art, Func<T> makeItem) where T : PickupItem => new(() => new SceneObject(art, LayerLibrary.Pickup)
    {
        makeItem(),
        new CircleCollider { Radius = 0.35f },
        new PickupMovement(),
        new PopIn(),
        new SceneObject("shine")
        {
            new Pulse { amount = 0.12f, rate = 1.2f },
            new SpriteRenderer { Sprite = Art.Sprite("fx/glow"), Material = Material.Additive, Color = new Color(0.5f, 0.8f, 1f, 0.35f),
                Order = BattleOrder.Effect - 1 },
        },
        new SceneObject("picture") { new Pulse(), new SpriteRenderer { Sprite = Art.Sprite($"pickup/{art}"), Order = BattleOrder.Effect } },
    });

    /// <summary>Makes a pickup grow quickly as it leaves the destroyed enemy.</summary>
    private sealed class PopIn : Component
    {
        // OnStart would be one frame too late if a beam destroys the enemy, so the pickup would flash at full size.
        protected override void OnWake()
        {
            Transform.LocalScale = new Vector2(0.2f);
            Transform.DoScale(1f, 0.35f).SetEase(Ease.OutBack);
        }
    }
}
