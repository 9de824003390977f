using Vantoria.Content.Effects;
using Vantoria.Content.Guns;

namespace Vantoria.Content.Ships;

/// <summary>One of the ships that can be flown: its look, its guns, and what it does when it is hit.</summary>
internal static class ShipVariant
{
    private const float Scale = 0.55f;

    /// <summary>Guns that a special calls for; they do not fire by themselves.</summary>
    private static readonly HashSet<string> OfSpecials = ["special", "special_homing", "shadow", "escort", "power_laser", "side_laser", "feather"];

    public static SceneObject Build(string id, ObjectAttribute stats, ObjectDamageable damageable)
    {
        var picture = new SceneObject("picture") { new SpriteRenderer { Sprite = Art.Sprite($"ship/{id}"), Order = BattleOrder.Player } };
        picture.Transform.LocalScale = new Vector2(Scale);
        List<Gun> guns = [.. CraftGuns.All.Where(x => x.Craft == id && !OfSpecials.Contains(x.Id)).Select(x => x.Build(stats))];
        foreach (var gun in guns) gun.autoFire = false;
        var ship = new SceneObject(id)
        {
            new ShipCombat_JustFire { listGun = guns },
            new EvolutionCombatManager { objectAttribute = stats },
            new BlinkOnDead { shipDamageable = damageable, picture = picture },
            picture,
        };
        foreach (var gun in guns) ship.Add(gun.Object);
        ship.Active = false;
        return ship;
    }
}
