using System.Collections;
using Vantoria.Content.Pickups;
using Vantoria.Content.Ships;

namespace Vantoria.Gallery;

/// <summary>Gallery page with all pickups that appear in battles.</summary>
public static class PickupsPage
{
    private const int Columns = 6;
    private static readonly Vector2 FirstPosition = new(-2.9f, 4.3f), Spacing = new(1.16f, -1.25f);

    private static IReadOnlyList<Template> All => field ??=
    [
        .. Templates.Paths.Where(path => path.StartsWith("Pickup/")).Select(Templates.Require)
            .Where(x => x.PrototypeObject.Get<PickupMovement>() is not null),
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
                new GalleryPage
                {
                    About = "Fly to a pickup to see what it does. It reappears.", Steps = [new("catch them all", () => CatchAll(shelf))],
                },
            },
            .. BattleWorld.Build(),
            new SceneObject("shelf") { shelf },
        ];
    });

    private static IEnumerator CatchAll(PickupShelf shelf)
    {
        for (var i = 0; i < All.Count; i++)
        {
            shelf.Ship.Transform.Position = PositionOf(i);
            yield return new WaitSeconds(0.1f);
            Expect.That(!shelf.IsThere(i), $"the ship to catch pickup {i + 1}, \"{All[i].PrototypeObject.Name}\"");
        }
    }

    private static Vector2 PositionOf(int i) => FirstPosition + new Vector2(i % Columns, i / Columns) * Spacing;

    /// <summary>Replaces each pickup a moment after it is caught.</summary>
    private sealed class PickupShelf : Component
    {
        private const float RespawnSeconds = 1.5f;
        private readonly (SceneObject? Pickup, float Gone)[] slots = new (SceneObject?, float)[All.Count];

        public SceneObject Ship { get; private set; } = null!;

        public bool IsThere(int i) => slots[i].Pickup.IsAlive();

        protected override void OnStart()
        {
            Ship = PlayerShip.Template.CreateObject(new Vector2(0f, -4.6f));
            Ship.Require<ShipManager>().SwitchToShip(GlobalVariable.StarterShip, startCombat: false);
            Array.Fill(slots, (null, -RespawnSeconds));
        }

        protected override void OnUpdate()
        {
            for (var i = 0; i < slots.Length; i++)
            {
                if (IsThere(i)) continue;
                if (slots[i].Pickup is not null) slots[i] = (null, Time.Now);
                if (Time.Now - slots[i].Gone < RespawnSeconds) continue;
                var pickup = All[i].CreateObject(PositionOf(i));
                // Pickups stay in place here instead of falling.
                pickup.Require<PickupMovement>().Enabled = false;
                slots[i] = (pickup, 0f);
            }
        }
    }
}
