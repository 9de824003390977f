using System.Collections;
using Vantoria.Content.Ships;

namespace Vantoria.Gallery;

/// <summary>Gallery page with every ship at every gun and evolution level.</summary>
public static class AllShipsPage
{
    [Scene("Gallery/all ships"), Tile("ship/ship_10", GalleryPart.Battle)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var (ships, drones) = (new ShipChooser(), new DroneChooser());
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Drag to fly. Arrow keys change the ship, number keys its evolution.",
                    Steps =
                    [
                        .. drones.Steps,
                        new("every ship hits at every level", ships.TryLevels),
                        new("the specials of the first five ships hit", () => ships.TrySpecials(0, 5)),
                        new("the specials of the other five hit", () => ships.TrySpecials(5, 5)),
                        new("skins, shield and super power", ships.TryLooks),
                        new("all ten side by side", ships.TryAll),
                    ],
                },
                ships, drones,
            },
            .. BattleWorld.Build("space_blue"),
            ships.BuildPanel(drones.BuildPanel(UiRect.At(Align.TopLeft, 356f, -14f, 330f, 72f))),
        ];
    });
}

/// <summary>Controls for choosing the ship to show, its skin, its gun level and its evolution.</summary>
internal sealed class ShipChooser : Component
{
    private const float MaxGunLevel = 15f, MaxEvolution = 6f;
    private static readonly string[] Skins = ["default", "gold", "jade"];
    private static readonly string[] Digits = ["One", "Two", "Three", "Four", "Five", "Six"];
    private static readonly Vector2 Home = new(0f, -2f);

    private readonly List<SceneObject> allShips = [];
    private Label shipName = null!, gunLevel = null!, evolution = null!;
    private Slider guns = null!, evolutions = null!;
    private Toggle all = null!;
    private SceneObject ship = null!;
    private int chosen, skin, hits;
    private float sway;

    private static IReadOnlyList<ShipRow> Ships => ShipTable.Rows;

    private ListAttribute Stats => ship.Require<ObjectAttribute>().ListAttribute;

    private SceneObject Variant => ship.Require<ShipManager>().GetCurrentShipActive()!;

    /// <param name="drones">Drone selector, placed at the right end of the first row.</param>
    public SceneObject BuildPanel(SceneObject drones)
    {
        shipName = Kit.Text("", 30f, UiRect.Fill(66f, 0f, 66f, 0f)).Require<Label>();
        gunLevel = Kit.Text("", 24f, UiRect.At(Align.BottomLeft, 26f, 22f, 130f, 50f), align: Align.Left).Require<Label>();
        evolution = Kit.Text("", 24f, UiRect.At(Align.BottomLeft, 352f, 22f, 140f, 50f), align: Align.Left).Require<Label>();
        var gunSlider = Kit.Slider(0f, _ => ApplyLevels(), UiRect.At(Align.BottomLeft, 138f, 18f, 196f, 64f));
        var evolutionSlider = Kit.Slider(0f, _ => ApplyLevels(), UiRect.At(Align.BottomLeft, 492f, 18f, 190f, 64f));
        (guns, evolutions) = (gunSlider.Require<Slider>(), evolutionSlider.Require<Slider>());
        (guns.Min, guns.Max, guns.WholeNumbers, guns.Value) = (1f, MaxGunLevel, true, 8f);
        (evolutions.Min, evolutions.Max, evolutions.WholeNumbers, evolutions.Value) = (1f, MaxEvolution, true, 3f);
        var allSwitch = Kit.Switch(false, ShowAll, UiRect.At(Align.TopRight, -14f, -104f, 112f, 64f));
        all = allSwitch.Require<Toggle>();
        return new SceneObject("screen")
        {
            new Canvas(),
            allSwitch, Kit.Text($"All ten", 24f, UiRect.At(Align.TopRight, -136f, -112f, 160f, 46f), Kit.Soft, Align.Right),
            Kit.Panel("panel_dark", UiRect.Along(Align.Bottom, 250f, inset: 6f, margin: 6f),
                Kit.Panel("panel_inner", UiRect.At(Align.TopLeft, 16f, -14f, 330f, 72f),
                    shipName.Object,
                    Kit.RoundButton("icon/arrow_left", () => Choose(chosen - 1), Tone.Blue, UiRect.At(Align.Left, 4f, 0f, 60f, 64f)),
                    Kit.RoundButton("icon/arrow_right", () => Choose(chosen + 1), Tone.Blue, UiRect.At(Align.Right, -4f, 0f, 60f, 64f))),
                drones,
                Kit.Button($"Skin", () => WearSkin(skin + 1), Tone.Violet, UiRect.At(Align.TopLeft, 16f, -94f, 160f, 70f)),
                Kit.Button($"Shield", () => Boost<ShieldWithHP>(), Tone.Blue, UiRect.At(Align.TopLeft, 186f, -94f, 160f, 70f)),
                Kit.Button($"Safe", () => Boost<ShieldInvulnerable>(), Tone.Blue, UiRect.At(Align.TopLeft, 356f, -94f, 160f, 70f)),
                Kit.Button($"Power", () => Boost<SuperPower>(), Tone.Amber, UiRect.At(Align.TopLeft, 526f, -94f, 160f, 70f)),
                gunLevel.Object, gunSlider, evolution.Object, evolutionSlider),
        };
    }

    public IEnumerator TryLevels()
    {
        evolutions.Value = 1f;
        for (var i = 0; i < Ships.Count; i++)
        {
            Choose(i);
            foreach (var level in (float[])[1f, 8f, MaxGunLevel])
            {
                guns.Value = level;
                hits = 0;
                yield return new WaitSeconds(1.6f);
                Expect.That(hits > 0, $"{Ships[i].Id} to hit something at gun level {level}");
            }
        }
    }

    public IEnumerator TrySpecials(int first, int count)
    {
        evolutions.Value = 5f;
        guns.Value = MaxGunLevel;
        // Move the ship closer to the targets, because some special attacks have a short range.
        ship.Transform.Position = new Vector2(0f, 1.8f);
        for (var i = first; i < first + count; i++)
        {
            Choose(i);
            // Stop the main guns, so that only the special attack can hit.
            var (main, evolved) = (Variant.Require<ShipCombat>(), Variant.Require<EvolutionCombatManager>());
            main.EndCombat(true);
            var start = Time.Now;
            while (!evolved.AnyNeedShowRunningEffect() && Time.Now - start < 7f) yield return null;
            hits = 0;
            while (hits == 0 && Time.Now - start < 11f) yield return null;
            Expect.That(hits > 0, $"the special of {Ships[i].Id} to hit something");
        }
        ship.Transform.Position = Home;
    }

    public IEnumerator TryLooks()
    {
        for (var i = 0; i < Skins.Length; i++)
        {
            WearSkin(i);
            yield return new WaitSeconds(0.3f);
            var skins = Variant.GetAllInChildren<ShipSkin>().Select(x => x.Name);
            Expect.Equal(Skins[i], string.Join(", ", skins), "the ship's skin");
        }
        Boost<ShieldWithHP>();
        Boost<SuperPower>();
        yield return new WaitSeconds(1f);
        Expect.Equal(2, ship.Find("booster looks")!.Children.Count(x => x.Active), "the number of visible boosters");
        WearSkin(0);
    }

    public IEnumerator TryAll()
    {
        all.IsOn = true;
        yield return new WaitSeconds(9f);
        Expect.Equal(Ships.Count, allShips.Count, "the number of ships");
        all.IsOn = false;
    }

    protected override void OnStart()
    {
        string[] kinds = ["enemy/scout", "enemy/guard", "enemy/manta", "enemy/beetle", "enemy/watcher"];
        for (var i = 0; i < kinds.Length; i++)
            AddTarget(new DummyKind(kinds[i], 900f) { Id = "scout" }, new Vector2((i - 2) * 1.4f, 3.1f + i % 2 * 0.5f));
        AddTarget(new DummyKind("boss/mini_2", 9000f, 0.7f), new Vector2(0f, 4.9f));
        ship = PlayerShip.Template.CreateObject(Home);
        Choose(0);
    }

    protected override void OnUpdate()
    {
        if (Input.IsKeyDown("Right")) Choose(chosen + 1);
        if (Input.IsKeyDown("Left")) Choose(chosen - 1);
        for (var i = 0; i < Digits.Length; i++)
            if (Input.IsKeyDown(Digits[i])) evolutions.Value = i + 1;
        if (Input.TouchCount > 0) return;
        // Without input the ship weaves a little, to show how it banks.
        var before = MathF.Sin(sway);
        sway += Time.Delta * 1.1f;
        ship.Transform.Position += new Vector2((MathF.Sin(sway) - before) * 1.5f, 0f);
    }

    private void AddTarget(DummyKind kind, Vector2 home)
    {
        var made = Dummy.Build(kind, home, new Vector2(0.2f, 0.1f));
        Scenes.Current.Add(made);
        made.Require<Dummy>().target.Events.OnTakeDamage.Add(_ => hits++);
    }

    private void Choose(int index)
    {
        all.IsOn = false;
        chosen = (index + Ships.Count) % Ships.Count;
        ApplyLevels();
        ship.Require<ShipManager>().SwitchToShip(Ships[chosen].Id, startCombat: true);
        shipName.Text = Ships[chosen].NameEn;
    }

    private void ApplyLevels()
    {
        gunLevel.Text = $"Guns {guns.Value}";
        evolution.Text = $"Evolution {evolutions.Value}";
        if (ship is null) return;
        SetLevels(Stats);
        foreach (var other in allShips) SetLevels(other.Require<ObjectAttribute>().ListAttribute);
    }

    private void SetLevels(ListAttribute stats)
    {
        stats.SetBaseValueRootForce(AttributeId.BulletLevel, MaxGunLevel);
        stats.SetFillValue(AttributeId.BulletLevel, guns.Value);
        stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, evolutions.Value);
    }

    private void WearSkin(int index)
    {
        skin = index % Skins.Length;
        Variant.Require<SkinManager>().InstallSkin(Skins[skin]);
    }

    private void Boost<T>() where T : Booster
    {
        if (ship.GetComponentManaged<T>() is { IsRunning: false } booster) booster.StartBoost();
    }

    private void ShowAll(bool on)
    {
        ship.Active = !on;
        foreach (var other in allShips) other.Destroy();
        allShips.Clear();
        if (!on) return;
        for (var i = 0; i < Ships.Count; i++)
        {
            var other = PlayerShip.Template.CreateObject(new Vector2((i % 5 - 2) * 1.42f, i < 5 ? 0.6f : -2.6f));
            other.Require<PlayerShipInput>().Enabled = false;
            SetLevels(other.Require<ObjectAttribute>().ListAttribute);
            other.Require<ShipManager>().SwitchToShip(Ships[i].Id, startCombat: false);
            // Start only the main attacks, because the special attacks of all ships would hide each other.
            other.GetInChildren<ShipCombat>()!.StartCombat(useDelayStart: false);
            allShips.Add(other);
        }
    }
}
