using System.Collections;
using Vantoria.Content.Pickups;
using Vantoria.Content.Ships;

namespace Vantoria.Gallery;

/// <summary>All pickups of the battles, side by side.</summary>
public static class PickupsPage
{
    private const int InARow = 6;
    private static readonly Vector2 First = new(-2.9f, 4.3f), Apart = new(1.16f, -1.25f);

    private static IReadOnlyList<Template> All => field ??=
    [
        .. Templates.Paths.Where(path => path.StartsWith("Pickup/")).Select(Templates.Require).Where(x => x.PrototypeObject.Get<PickupMovement>() is not null),
        .. Pickups.Ships.Select(x => x.template), .. Pickups.Drones.Select(x => x.template),
    ];

    [Scene("Gallery/pickups"), Tile("pickup/super_power", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var shelf = new PickupShelf();
        return
        [
            new SceneObject("page")
            {
                new GalleryPage { About = "Fly to a pickup to see what it does. It reappears.", Steps = [new("catch them all", () => CatchAll(shelf))] },
            },
            .. BattleWorld.Build(),
            new SceneObject("shelf") { shelf },
        ];
    });

    private static IEnumerator CatchAll(PickupShelf shelf)
    {
        for (var i = 0; i < All.Count; i++)
        {
            shelf.Ship.Transform.Position = PlaceOf(i);
            yield return new WaitSeconds(0.1f);
            Expect.That(!shelf.IsThere(i), $"the ship to catch pickup {i + 1}, \"{All[i].PrototypeObject.Name}\"");
        }
    }

    private static Vector2 PlaceOf(int i) => First + new Vector2(i % InARow, i / InARow) * Apart;

    /// <summary>Replaces each pickup a moment after it was caught.</summary>
    private sealed class PickupShelf : Component
    {
        private const float Rest = 1.5f;
        private readonly (SceneObject? Pickup, float Gone)[] places = new (SceneObject?, float)[All.Count];

        public SceneObject Ship { get; private set; } = null!;

        public bool IsThere(int i) => places[i].Pickup.IsAlive();

        protected override void OnStart()
        {
            Ship = PlayerShip.Template.CreateObject(new Vector2(0f, -4.6f));
            Ship.Require<ShipManager>().SwitchToShip(GlobalVariable.StarterShip, startCombat: false);
            Array.Fill(places, (null, -Rest));
        }

        protected override void OnUpdate()
        {
            for (var i = 0; i < places.Length; i++)
            {
                if (IsThere(i)) continue;
                if (places[i].Pickup is not null) places[i] = (null, Time.Now);
                if (Time.Now - places[i].Gone < Rest) continue;
                var pickup = All[i].CreateObject(PlaceOf(i));
                // Pickups stay in place here instead of falling.
                pickup.Require<PickupMovement>().Enabled = false;
                places[i] = (pickup, 0f);
            }
        }
    }
}
