/*
 * Runs the shooting range: RangeControl places the dummies, applies the chosen gun, bullet and
 * level to the turret, and measures performance. A choice of gun or bullet goes through Mount,
 * which rebuilds the guns and then calls Refill to apply the level; a new level needs only Refill.
 * The dummies list is ordered, and ShowCrowd and FireBack rely on that order. RangeSwitches finds
 * the open page's components and works through the same toggles as the user.
 */
using System.Globalization;
using Vantoria.Content.Effects;

namespace Vantoria.Gallery;

/// <summary>Lets benchmarks and tests control the shooting range, whose page must be open.</summary>
public static class RangeSwitches
{
    /// <summary>
    /// Blizzard.Live already contains Arsenal.LiveBullets, so the two must not be added together.
    /// </summary>
    public static int LiveBullets => Scenes.Find<Blizzard>()?.Live ?? Arsenal.LiveBullets;

    public static void ShowAll(bool on) => Scenes.Find<RangeControl>()!.ShowAll(on);

    public static void FireBack(bool on) => Scenes.Find<RangeControl>()!.EnableReturnFire(on);

    public static void CeaseFire()
    {
        FireBack(false);
        Scenes.Find<Turret>()!.Mount([], "ship_1");
    }
}

/// <summary>Selects guns, bullets and targets, and shows the frame rate and other performance figures.</summary>
internal sealed partial class RangeControl : Component
{
    private static readonly DummyKind[] Kinds =
    [
        new("enemy/scout", 140f), new("enemy/guard", 150f) { Armour = 2f }, new("enemy/orbiter", 100f) { Shield = 120f },
        new("enemy/manta", 140f), new("enemy/beetle", 150f) { Armour = 2f }, new("enemy/watcher", 100f) { Shield = 120f },
    ];

    private static readonly DummyKind Large = new("boss/mini_2", 1400f, 0.85f);
    private static readonly DummyKind Small = new("enemy/gnat", 40f, 0.75f);
    private static readonly string[] Digits = ["One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"];

    /// <summary>
    /// Holds the dummies of Kinds first, then the large one at index Kinds.Length, and after them
    /// the small crowd while it is shown.
    /// </summary>
    private readonly List<Dummy> dummies = [];
    private Turret turret = null!;
    private Blizzard? blizzard;
    private int gun;

    /// <summary>Index in <see cref="Arsenal.Bullets"/>; -1 for the gun's own bullet.</summary>
    private int bullet = -1;

    private float work, garbage, sinceReadOut;
    private long allocatedBefore;
    private int frames;
    private float sinceReturnFire;

    protected override void OnStart()
    {
        turret = Scenes.Find<Turret>()!;
        SetPace(1f);
        // Two rows of three: index 0 stands at (-2.2, 1.2) and index 5 at (2.2, 3.5).
        for (var i = 0; i < Kinds.Length; i++) Add(Kinds[i], new Vector2((i % 3 - 1) * 2.2f, i < 3 ? 1.2f : 3.5f), new Vector2(0.55f, 0.2f));
        Add(Large, new Vector2(0f, 2.25f), new Vector2(1.5f, 0.1f));
        ChooseGun(0);
    }

    protected override void OnUpdate()
    {
        if (Input.IsKeyDown("Right")) ChooseGun(gun + 1);
        if (Input.IsKeyDown("Left")) ChooseGun(gun - 1);
        if (Input.IsKeyDown("Up")) ChooseBullet(bullet + 1);
        if (Input.IsKeyDown("Down")) ChooseBullet(bullet - 1);
        // Integer division spreads the nine keys over levels 1 to 15: they give 1, 2, 4, 6, 8, 9,
        // 11, 13 and 15.
        for (var i = 0; i < Digits.Length; i++)
            if (Input.IsKeyDown(Digits[i])) levelSlider.Value = 1 + i * 14 / 8;
        if (fireBack.IsOn) FireBack();
        Measure();
    }

    public void ShowAll(bool on) => all.IsOn = on;

    public void EnableReturnFire(bool on) => fireBack.IsOn = on;

    private void Add(DummyKind kind, Vector2 home, Vector2 sway)
    {
        var made = Dummy.Build(kind, home, sway);
        Scenes.Current.Add(made);
        var dummy = made.Require<Dummy>();
        dummy.target.Events.OnTakeDamage.Add(_ => hits++);
        dummies.Add(dummy);
    }

    private void ChooseGun(int index)
    {
        // Adding the count first keeps the remainder from being negative, so -1 selects the last
        // gun and the count selects the first.
        gun = (index + Arsenal.Guns.Count) % Arsenal.Guns.Count;
        Mount();
    }

    private void ChooseBullet(int index)
    {
        var count = Arsenal.Bullets.Count;
        // The cycle has one more position than there are bullets: below -1 comes the last bullet,
        // and after the last comes -1.
        bullet = index < -1 ? count - 1 : index >= count ? -1 : index;
        Mount();
    }

    private void Mount()
    {
        var choice = Arsenal.Guns[gun];
        var mounted = choice.Build(turret);
        // Stays false if no mounted gun accepts the bullet, which greys its name. The loop
        // combines results with |=, which doesn't short-circuit, so Load runs for every gun.
        var fires = false;
        if (bullet >= 0)
            foreach (var mountedGun in mounted) fires |= Load(mountedGun, Arsenal.Bullets[bullet].Friendly);
        gunName.Text = choice.Name;
        bulletName.Text = bullet < 0 ? "Its own bullet" : Arsenal.Bullets[bullet].Name;
        bulletName.Color = bullet < 0 || fires ? Color.White : Color.Hex("#7080b0");
        turret.Mount(mounted, choice.Craft);
        // Must follow turret.Mount, because Refill writes the level's data into the guns that the
        // turret now holds.
        Refill();
    }

    /// <summary>Sets the bullet that a gun fires. Returns false if the gun fires no bullets.</summary>
    private bool Load(Gun mounted, Template<Bullet> template)
    {
        if (mounted is not IBulletGun armed) return false;
        (armed.bulletTemplate, armed.bulletTimeOut) = (template, 5f);
        if (mounted is GunOneForAll burst) burst.Events.OnCreateOneBullet.Add(shot => Aim(shot.creationData));
        return true;
    }

    /// <summary>Sets a bullet's target and, for a <see cref="PreparedBullet"/>, the position where it pauses before it attacks.</summary>
    private void Aim(in BulletCreationData shot)
    {
        // Keeps a target that the gun has already set, and otherwise looks for an enemy on the
        // screen.
        shot.bullet!.target ??= ScreenInWorld.Instance.FindOneInScreen(LayerLibrary.EnemyMask);
        if (shot.bullet is PreparedBullet prepared) prepared.preparedPos = shot.firePosition + shot.fireDirection * 1.6f;
    }

    private void Refill()
    {
        // The slider covers the range for ships, but a gun may have fewer levels. The label shows
        // the limited level, not the slider's value.
        var level = Math.Min((int)levelSlider.Value, Arsenal.Guns[gun].MaxLevel);
        levelName.Text = $"Level {level}";
        // The slider can call this while the panel is being built, before OnStart has found the
        // turret.
        if (turret is null) return;
        turret.stats.ListAttribute.SetFillValue(AttributeId.BulletLevel, level);
        // Only a gun with a table of rows, mounted alone, gets its bullet data replaced. For
        // others, the BulletLevel attribute set above is the only change.
        if (Arsenal.Guns[gun].Rows is not { } rows || turret.Guns is not [GunUseBulletData filled]) return;
        filled.listBulletData = rows(level);
        if (filled.listBulletData[0].fireRate > 0f) filled.SetFireRateFrom(filled.listBulletData[0]);
    }

    private void SetPace(float value)
    {
        // The lower limit keeps the game time moving even with the slider at zero.
        Time.Scale = MathF.Max(0.02f, value);
        paceName.Text = $"Speed {value * 100f:0}%";
    }

    private void ShowCrowd(bool on)
    {
        if (on)
        {
            // Continues from the 7 dummies already there, so 53 small ones fill up the 60. Columns
            // are 0.8 apart: index 7 lands at (2.4, -1.9), and index 9 starts the next row at
            // (-3.2, -0.85).
            for (var i = dummies.Count; i < 60; i++)
                Add(Small, new Vector2(i % 9 * 0.8f - 3.2f, i / 9 * 1.05f - 1.9f), new Vector2(0.3f, 0.3f));
            blizzard = new Blizzard { stats = turret.stats, ship = turret.Object, center = dummies[Kinds.Length].Object, targets = dummies };
            Scenes.Current.Add(new SceneObject("blizzard") { blizzard });
            return;
        }
        // The blizzard shares the dummies list and aims at its entries, so it goes before they do.
        blizzard?.Object.Destroy();
        blizzard = null;
        foreach (var dummy in dummies)
            if (dummy.kind == Small) dummy.Object.Destroy();
        // Entries are removed after the loop, because changing a list during foreach throws an
        // exception.
        dummies.RemoveAll(dummy => dummy.kind == Small);
    }

    /// <summary>Makes a random large dummy fire at the ship every half second.</summary>
    private void FireBack()
    {
        sinceReturnFire += Time.Delta;
        if (sinceReturnFire < 0.5f) return;
        // Reset before the check below, so if the chosen dummy is dead, this volley is dropped and
        // the next try comes half a second later.
        sinceReturnFire = 0f;
        var shooter = dummies[Rng.Range(0, Kinds.Length)];
        if (!shooter.CanBeHit) return;
        BattleSounds.EnemyShot.PlayIfNotInFrame();
        // With the gun's own bullet selected, the index is -1, so the first bullet in the list is
        // used instead.
        var pool = PoolManager.Instance.GetOrCreatePool(Arsenal.Bullets[Math.Max(bullet, 0)].Hostile);
        // Fires a fan of five shots, 18 degrees apart, with the middle one aimed at the ship.
        for (var angle = -36f; angle <= 36f; angle += 18f)
        {
            var direction = (turret.Transform.Position - shooter.Transform.Position).Normalized.Rotated(angle);
            var shot = pool.Load(shooter.Transform.Position, shooter.target.objectAttribute, 1f, 3.6f, turret.Object);
            if (shot is PreparedBullet prepared) prepared.preparedPos = shooter.Transform.Position + direction;
            pool.Launch(shot, direction, 15f);
        }
    }

    private void Measure()
    {
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        // Makes the first difference zero; otherwise everything allocated since the thread started
        // would count as one frame's garbage.
        if (allocatedBefore == 0L) allocatedBefore = allocated;
        // Moves the average 5% of the way to the new value, so one frame of 4 ms raises an average
        // of 2 ms to just 2.1.
        work += (Time.LogicSeconds * 1000f - work) * 0.05f;
        garbage += (allocated - allocatedBefore - garbage) * 0.05f;
        allocatedBefore = allocated;
        frames++;
        // Uses unscaled time, so the pace slider changes neither the frame rate shown nor how
        // often it is refreshed.
        sinceReadOut += Time.UnscaledDelta;
        if (sinceReadOut < 0.5f) return;
        var live = RangeSwitches.LiveBullets;
        readOut.Text = string.Create(CultureInfo.InvariantCulture,
            $"{frames / sinceReadOut:0} frames a second · {work:0.00} ms work\n"
            + $"{live:#,0} bullets · {dummies.Count} dummies · {garbage / 1024f:0.0} KB garbage a frame");
        (frames, sinceReadOut) = (0, 0f);
    }
}
