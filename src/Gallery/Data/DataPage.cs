/*
 * Builds a page with four tabs that show the game's tables for ships, drones, wheels and VIP
 * levels. Rows of ships and drones are first turned into Craft records, so one CraftPage and one
 * CraftView serve both. Tabs and steps look up the page bodies by name, so the names given to
 * Body, Tab and Open must agree. On a craft page a toggle calls Show and the slider calls Aim,
 * which hands the bullets of the chosen gun level to PatternPreview for drawing. On the wheel page
 * each WheelView creates its bars when it wakes, and Spin fills them later.
 */
using System.Collections;
using System.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.Gallery;

/// <summary>Gallery page with the ships, drones, wheel odds and VIP levels in the game's tables.</summary>
public static class DataPage
{
    [Scene("Gallery/data"), Tile("item/map", GalleryPart.Data)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        // Keeps a language that is already selected. This comes before the bodies are built,
        // because they turn table rows into texts right away.
        if (LocalizationManager.CurrentLanguageId is null) LocalizationManager.SetLanguage("en");
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "The game's data tables. Choose a ship, move the slider, spin the wheel.",
                    Steps =
                    [
                        new("every ship at every gun level", () => FireAll("Ships")),
                        new("every drone at every gun level", () => FireAll("Drones")),
                        new("a thousand spins", Spin),
                        new("the VIP levels", () => Open("VIP")),
                    ],
                },
            },
            new SceneObject("screen")
            {
                new Canvas(),
                Shelf.Backdrop("space_indigo"),
                Body("Ships", CraftPage(Ships())),
                Body("Drones", CraftPage(Drones())),
                Body("Wheel", WheelPage()),
                Body("VIP", VipPage()),
                Kit.Panel("panel_dark", UiRect.Fill(-20f, 1086f, -20f, GalleryFrame.Height),
                    new SceneObject("tabs")
                    {
                        UiRect.Fill(36f, 14f, 36f, 14f), new ToggleGroup(),
                        new HorizontalLayout { Spacing = 8f, ChildWidth = ChildSize.Expand, Align = Align.Center },
                        Tab("Ships", isOn: true), Tab("Drones"), Tab("Wheel"), Tab("VIP"),
                    }),
            },
        ];
    });

    private static SceneObject Body(string name, SceneObject content)
    {
        var body = new SceneObject(name) { UiRect.Fill(0f, 0f, 0f, 194f), content };
        // Must match the tab that is built with isOn: true, or the marked tab and the visible body
        // would differ at the start.
        body.Active = name == "Ships";
        return body;
    }

    /// <summary>
    /// The caption is also the name of the body. The toggle's state is copied to the body both
    /// ways, so a tab that the group switches off hides its body.
    /// </summary>
    private static SceneObject Tab(string body, bool isOn = false) => Shelf.Tab(body, open => Find(body).Active = open, isOn);

    /// <summary>
    /// Searches at the time of the call, so it needs a loaded scene and a name that was given to
    /// Body. It has to find inactive bodies as well, since the tabs switch them on through it.
    /// </summary>
    private static SceneObject Find(string body) => Scenes.Find<Canvas>()!.Object.Find(body)!;

    /// <summary>A ship or drone, with the texts that this page shows for it.</summary>
    private sealed record Craft(string Id, string Name, Sprite? Picture, int Star, string Tier, Color TierColor, string Price, string Upgrade,
        int Levels, Func<int, IEnumerable<BulletData>> Gun);

    /// <summary>
    /// Turns each ship's row into a Craft. Prices take one line each, with the required level added
    /// if it is above zero, and the upgrade text stops after five power levels. The last argument
    /// is a function that reads the bullet table when it is called: it skips "ball_shield" and the
    /// guns whose names start with "special", then joins the bullets of the others. A ship without
    /// bullet rows yields an empty sequence, so its preview stays empty.
    /// </summary>
    private static List<Craft> Ships() => ShipTable.Rows.ConvertAll(ship => new Craft(
        ship.Id, ship.NameEn, ship.Icon, ship.Star, ship.Tier, ship.TierColor,
        string.Join("\n", ship.ListPriceData.Select(x => Price(x.priceData) + (x.requiredLevel > 0 ? $" from level {x.requiredLevel}" : ""))),
        string.Join("\n", ShipUpgradePowerTable.GetListRowById(ship.Id).Take(5).Select(x => $"Power {x.PowerLevel}: {Price(x.PriceDataGameItem)}")),
        ShipBulletTable.maxBulletLevel,
        level => (ShipBulletTable.GetDictRowById(ship.Id)?.Keys ?? Enumerable.Empty<string>()).Where(gun => !gun.StartsWith("special")
            && gun != "ball_shield").SelectMany(gun => ShipBulletTable.GetListBulletData(ship.Id, gun, level))));

    /// <summary>
    /// Builds the same record for drones, with a fixed number of 10 gun levels and without leaving
    /// out any gun. A drone that has no upgrade row gets an empty upgrade text.
    /// </summary>
    private static List<Craft> Drones() => DroneTable.Rows.ConvertAll(drone => new Craft(
        drone.Id, drone.NameEn, drone.Icon, drone.Star, drone.Tier, drone.TierColor,
        $"{Item("coin", drone.Coin)} and {Item("drone_ticket", drone.DroneTicket)}\nor {Item("fragment", drone.Fragment)}",
        DroneUpgradeTable.GetRowById(drone.Id) is { } upgrade
            ? $"Each power level:\n{Item("coin", upgrade.Coin)} and {Item("drone_ticket", upgrade.DroneTicket)}\n"
                + $"or {Item("fragment", upgrade.Fragment)}"
            : "",
        10,
        level => (DroneBulletTable.GetDictRowById(drone.Id)?.Keys ?? Enumerable.Empty<string>())
            .SelectMany(gun => DroneBulletTable.GetListBulletData(drone.Id, gun, level))));

    private static SceneObject CraftPage(List<Craft> all)
    {
        var view = new CraftView();
        var grid = new SceneObject("choice")
        {
            UiRect.Fill(24f, 24f, 24f, 716f), new ToggleGroup(),
            new GridLayout { Columns = 5, CellSize = new(126f, 140f), Spacing = new(9f, 12f), Align = Align.Top },
        };
        foreach (var craft in all)
        {
            var frame = Kit.Mark("frame_select", 4f);
            // The toggle of the first craft starts switched on; all[0] is read inside the loop, so
            // an empty list does no harm. The callback ignores switching off, because the toggle
            // that is switched on at the same time shows its own craft.
            grid.Add(Kit.Panel("slot_blue", new UiRect(),
                new Toggle { IsOn = craft == all[0], OnMark = frame, Changed = { chosen => { if (chosen) view.Show(craft); } } },
                new SceneObject("picture")
                {
                    UiRect.Fill(16f, 38f, 16f, 12f), new Image { Sprite = craft.Picture, KeepsAspect = true, BlocksTouches = false },
                },
                Kit.Text($"{craft.Tier}", 26f, UiRect.At(Align.Bottom, 0f, 10f), craft.TierColor),
                frame));
        }
        // Null for an empty list, in which case the view stays blank.
        view.First = all.FirstOrDefault();
        return new SceneObject("craft")
        {
            UiRect.Fill(), grid,
            Kit.Panel("panel", UiRect.Fill(24f, 400f, 24f, 20f), view, view.Build()),
        };
    }

    /// <summary>Shows a ship or drone with its stats and its gun firing.</summary>
    private sealed class CraftView : Component
    {
        private Craft? craft;
        private Label title = null!, tier = null!, price = null!, level = null!;
        private Image picture = null!;
        private Slider slider = null!;
        private PatternPreview pattern = null!;

        public Craft? First { get; set; }

        /// <summary>
        /// Creates the controls and keeps the references that Show and Aim write to, so it must run
        /// before either of them does any work. CraftPage calls it while it adds the view to the
        /// panel.
        /// </summary>
        public SceneObject Build()
        {
            title = Kit.Text("", 42f, UiRect.At(Align.TopLeft, 0f, 0f, 270f, 60f), align: Align.Left).Require<Label>();
            tier = Kit.Text("", 30f, UiRect.At(Align.TopLeft, 0f, -64f, 270f, 44f), align: Align.Left).Require<Label>();
            price = Kit.Note("", 24f, UiRect.Fill(0f, 120f, 0f, 124f), Align.TopLeft).Require<Label>();
            level = Kit.Text("", 28f, UiRect.At(Align.BottomLeft, 0f, 70f, 270f, 40f), align: Align.Left).Require<Label>();
            picture = new Image { KeepsAspect = true, BlocksTouches = false };
            pattern = new PatternPreview();
            // The slider field is still null while this control is created. A callback at that
            // moment would do no harm, since Aim returns before it reads the field as long as no
            // craft is shown.
            var control = Kit.Slider(0f, _ => Aim(), UiRect.At(Align.BottomLeft, 0f, 0f, 260f, 64f));
            slider = control.Require<Slider>();
            return new SceneObject("view")
            {
                UiRect.Fill(26f, 34f, 26f, 26f),
                Kit.Panel("panel_inner", new UiRect { AnchorMin = new(0f, 0f), AnchorMax = new(0.54f, 1f) },
                    new SceneObject("sky") { UiRect.Fill(6f), new Mask(), new SceneObject("shots") { UiRect.Fill(), pattern },
                        new SceneObject("craft") { UiRect.At(Align.Bottom, 0f, 16f, 74f, 74f), picture } }),
                new SceneObject("numbers")
                {
                    new UiRect { AnchorMin = new(0.57f, 0f), AnchorMax = new(1f, 1f) }, title.Object, tier.Object,
                    price.Object, level.Object, control,
                },
            };
        }

        protected override void OnStart()
        {
            // A toggle may have shown a craft before the start, and that choice must not be
            // replaced.
            if (First is not null && craft is null) Show(First);
        }

        public void Show(Craft shown)
        {
            craft = shown;
            title.Text = shown.Name;
            tier.Text = $"Tier {shown.Tier}  <sprite=ui/star_full> {shown.Star}";
            tier.Color = shown.TierColor;
            price.Text = $"{shown.Price}\n \n{shown.Upgrade}";
            picture.Sprite = shown.Picture;
            // The slider keeps its position when the craft changes, so the level and the bullets
            // have to be worked out again from the new craft's number of levels.
            Aim();
        }

        /// <summary>
        /// Steps through the gun levels of the shown craft, so Show must have run before. The label
        /// is compared after a frame, which tests the whole path from the slider through its
        /// callback to Aim.
        /// </summary>
        public IEnumerator FireAll()
        {
            for (var i = 1; i <= craft!.Levels; i++)
            {
                // Inverse of the formula in Aim. With 10 levels, i = 4 sets the slider to 3/9, and
                // Aim gets 1 + round(3) = 4. There must be at least two levels, since the divisor
                // is their number minus one.
                slider.Value = (i - 1f) / (craft.Levels - 1f);
                yield return null;
                Expect.Equal($"Gun level {i}", level.Text, "the shown level");
            }
        }

        private void Aim()
        {
            if (craft is null) return;
            // Maps the slider's range from 0 to 1 onto whole levels from 1 to Levels. With 10
            // levels, 0.5 gives 4.5, which MathF.Round takes to the even 4, so the gun level is 5.
            var gunLevel = 1 + (int)MathF.Round(slider.Value * (craft.Levels - 1));
            // Copying the sequence into a list runs the table query once per change. Otherwise it
            // would run again in each call of Draw.
            pattern.Bullets = [.. craft.Gun(gunLevel)];
            level.Text = $"Gun level {gunLevel}";
        }
    }

    /// <summary>Looping preview of the bullets that a gun's table rows define.</summary>
    private sealed class PatternPreview : Graphic
    {
        private const float Scale = 0.46f;
        private static readonly Sprite Bolt = Art.Sprite("bullet/player_bolt"), Beam = Art.Sprite("fx/laser_cyan");

        public List<BulletData> Bullets { get; set; } = [];

        /// <summary>
        /// Works out the whole pattern from the current time and the table values, so no state is
        /// kept for single shots and new bullets can be set at any moment.
        /// </summary>
        protected override void Draw(DrawList list, in Matrix3x2 world, float alpha)
        {
            var muzzle = new Vector2(Rect.Middle.X, Rect.Min.Y + 60f);
            foreach (var bullet in Bullets)
            {
                // The rate is the divisor of the remainder and the step of the loop below. With a
                // negative step the loop would never end.
                if (bullet.fireRate <= 0f) continue;
                // Transforms from the bullet's local space, in which it flies upwards, to canvas space.
                var toCanvas = Matrix3x2.CreateRotation(float.DegreesToRadians(bullet.angleZ))
                    * Matrix3x2.CreateTranslation(bullet.GetLocalPosition() * FrameRenderer.PixelsPerUnit)
                    * Matrix3x2.CreateScale(Scale) * Matrix3x2.CreateTranslation(muzzle) * world;
                // Time since the latest shot, as if the gun fired at whole multiples of the rate.
                // At time 10.2 with a rate of 0.5, the age is 0.2.
                var age = Time.Now % bullet.fireRate;
                // Bullets without speed are drawn as beams.
                if (bullet.speed <= 0f)
                {
                    // The size counts as half the width and is capped, so a beam is at most one
                    // unit wide before scaling.
                    var width = MathF.Min(bullet.size, 0.5f) * FrameRenderer.PixelsPerUnit * 2f;
                    // Lightning is visible only for a moment, a laser all the time.
                    if (age < MathF.Max(bullet.fireDuration, 0.12f))
                        list.Sprite(Beam, Material.Default, toCanvas, new Rect(width * -0.5f, 0f, width, 1400f), Color.White.WithAlpha(alpha));
                    continue;
                }
                // Goes from the newest shot back to older ones until they are 14 units away. With
                // speed 10, rate 0.5 and age 0.2, bolts appear at 2, 7 and 12 units, and the next
                // at 17 is left out.
                for (; age * bullet.speed < 14f; age += bullet.fireRate)
                {
                    // The rectangle starts at a corner, so half the sprite's size is subtracted to
                    // centre the bolt on its path.
                    var from = new Vector2(0f, age * bullet.speed * FrameRenderer.PixelsPerUnit) - Bolt.PixelSize * 0.5f;
                    list.Sprite(Bolt, Material.Default, toCanvas, new Rect(from, from + Bolt.PixelSize), Color.White.WithAlpha(alpha));
                }
            }
        }
    }

    private static SceneObject WheelPage()
    {
        var content = Kit.List(UiRect.Fill(0f, 130f, 0f, 0f),
            new VerticalLayout { Spacing = 12f, Padding = new Padding(24f, 28f), ChildWidth = ChildSize.Expand });
        var list = content.Find("content")!;
        // Each wheel gets an object with its own layout, to which its WheelView adds the heading
        // and the rows when it wakes.
        foreach (var (i, wheel) in LuckyWheelTable.DictRow.Keys.Index())
            list.Add(new SceneObject(wheel)
            {
                new UiRect(), new VerticalLayout { Spacing = 8f, ChildWidth = ChildSize.Expand },
                new WheelView { Wheel = wheel, Title = $"Wheel {i + 1}" },
            });
        return new SceneObject("wheels")
        {
            UiRect.Fill(), content,
            Kit.Button($"Spin 1,000 times", () => SpinAll(), at: UiRect.At(Align.Bottom, 0f, 24f, 460f, 96f), icon: "item/wheel"),
        };
    }

    private static void SpinAll()
    {
        // Spin writes to bars that are created in OnWake, so the views must be awake by now. The
        // step opens the wheel page before it calls this.
        foreach (var wheel in Find("Wheel").GetAllInChildren<WheelView>()) wheel.Spin();
    }

    /// <summary>Shows the slots of a wheel, with the expected and the simulated number of wins for each.</summary>
    private sealed class WheelView : Component
    {
        /// <summary>
        /// Bars in the order of the wheel's rows. Spin relies on this order, because it uses the
        /// index of the drawn slot as the index of the bar.
        /// </summary>
        private readonly List<ProgressBar> hits = [];

        public required string Wheel { get; init; }
        public required string Title { get; init; }

        protected override void OnWake()
        {
            Object.Add(new SceneObject("heads")
            {
                UiRect.Center(660f, 48f), new HorizontalLayout { Align = Align.Center, Spacing = 16f },
                Kit.Text($"{Title}", 32f, UiRect.Center(200f, 48f), Kit.Gold, Align.Left), Kit.Note($"Expected", 24f, UiRect.Center(200f, 34f),
                    Align.Center), Kit.Note($"Came up", 24f, UiRect.Center(200f, 34f), Align.Center),
            });
            var rows = LuckyWheelTable.GetListRowByCategory(Wheel);
            // Probabilities are divided by their sum, so they act as weights and need not add up
            // to 1 or 100.
            var total = rows.Sum(x => x.Probability);
            // After 1000 spins, the most likely slot should fill about three quarters of its bar.
            var full = rows.Max(x => x.Probability) / total * 1000f / 0.75f;
            foreach (var row in rows)
            {
                // Both bars of a row, and all rows of the wheel, share one maximum, so their
                // lengths can be compared directly.
                var odds = new ProgressBar { Max = full, Value = row.Probability / total * 1000f, Format = "{0}" };
                var hit = new ProgressBar { Max = full, Format = "{0}" };
                hits.Add(hit);
                Object.Add(Kit.Panel("panel_inner", UiRect.Center(660f, 64f), new HorizontalLayout { Align = Align.Center, Spacing = 16f },
                    Kit.Text($"{Item(row.Item)}", 28f, UiRect.Center(200f, 48f), align: Align.Left),
                        Kit.Bar(odds, Tone.Blue, UiRect.Center(200f, 34f)), Kit.Bar(hit, Tone.Green, UiRect.Center(200f, 34f))));
            }
        }

        public void Spin()
        {
            // Counts start at zero, so another spin replaces the earlier result and does not add
            // to it.
            var counts = new int[hits.Count];
            for (var i = 0; i < 1000; i++) counts[LuckyWheelTable.GetRandomIndexWithProbability(Wheel)]++;
            for (var i = 0; i < counts.Length; i++) hits[i].MoveTo(counts[i]);
        }
    }

    private static SceneObject VipPage()
    {
        var page = Kit.List(UiRect.Fill(), new VerticalLayout { Spacing = 16f, Padding = new Padding(24f, 28f), ChildWidth = ChildSize.Expand });
        var list = page.Find("content")!;
        foreach (var vip in VipTable.Rows)
        {
            // The icon ignores the layout and ends 128 units from the left edge, so the left
            // padding of 150 keeps the texts clear of it.
            var card = Kit.Panel("panel", new UiRect(),
                new VerticalLayout { Spacing = 8f, Padding = new Padding(150f, 26f, 24f, 20f), ChildWidth = ChildSize.Expand },
                new SceneObject("icon")
                {
                    UiRect.At(Align.TopLeft, 24f, -24f, 104f, 104f), new LayoutItem { IgnoresLayout = true },
                    new Image { Sprite = vip.Icon, KeepsAspect = true, BlocksTouches = false },
                },
                Kit.Text($"VIP {vip.Level}: {Number(vip.PointRequired)} points", 34f, color: Kit.Gold, align: Align.Left),
                Kit.Text($"Once: {string.Join("  ", vip.ListReward.Select(Item))}", 26f, align: Align.Left),
                Kit.Text($"Every day: {string.Join("  ", vip.ListDailyReward.Select(Item))}", 26f, align: Align.Left));
            foreach (var line in VipBenefitDescriptionTable.GetListRowById(vip.Level)) card.Add(Kit.Note($"{line.GetTextDescription()}", 24f));
            list.Add(card);
        }
        return page;
    }

    /// <summary>
    /// The invariant culture keeps the separators the same on every system: 12500 becomes "12,500"
    /// and 0.5 stays "0.5". There are at most two decimals.
    /// </summary>
    private static string Number(float amount) => amount.ToString("#,0.##", CultureInfo.InvariantCulture);

    private static string Item(GameItem item) => Item(item.id, item.amount);

    /// <summary>
    /// Puts the icon into the text as a sprite tag. An id without an icon gives a tag with an empty
    /// name instead of an exception.
    /// </summary>
    private static string Item(string id, float amount) => $"<sprite={GameItemTable.GetIcon(id)?.Name}> {Number(amount)}";

    /// <summary>
    /// Chooses the text by the runtime type of the price. Null matches none of the type patterns,
    /// so it ends in the last case too.
    /// </summary>
    private static string Price(PriceData? price) => price switch
    {
        PriceData_GameItem item => Item(item.gameItemId, item.amount),
        PriceData_Ads ads => $"<sprite=item/ads> {ads.amount}",
        PriceData_IAP iap => $"Store: {iap.productId}",
        _ => "no price",
    };

    private static IEnumerator Open(string body)
    {
        // Switches the toggle and not the body, so the check below also covers the callback that
        // links the two.
        Scenes.Find<Canvas>()!.Object.GetAllInChildren<Toggle>().First(x => x.Name == body).IsOn = true;
        yield return null;
        Expect.That(Find(body).Active, $"the page \"{body}\" to be open");
    }

    private static IEnumerator FireAll(string body)
    {
        yield return Open(body);
        var view = Find(body).GetInChildren<CraftView>()!;
        // Going through the grid limits the search to the toggles that choose a craft. Switching
        // one on shows its craft in the shared view, which then runs through the gun levels before
        // the next toggle has its turn.
        foreach (var toggle in Find(body).GetInChildren<GridLayout>()!.Object.GetAllInChildren<Toggle>())
        {
            toggle.IsOn = true;
            yield return view.FireAll();
        }
    }

    private static IEnumerator Spin()
    {
        yield return Open("Wheel");
        SpinAll();
        // Real time keeps this pause the same length when the time scale changes.
        yield return new WaitRealSeconds(0.5f);
    }
}
