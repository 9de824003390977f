/*
 * Sets up a range where a turret fires a chosen gun and bullet at moving dummies, by hand or in
 * test steps. Building the scene calls BuildPanel, which makes the controls before OnStart finds
 * the turret, adds the dummies and mounts the first gun. Later choices go through ChooseGun or
 * ChooseBullet to Mount, which builds the guns, loads the bullet and ends in Refill for the level.
 * The dummies count hits in a shared field, which the test steps clear and then wait on, while
 * Measure averages the costs for the read-out.
 */
using System.Collections;
using System.Globalization;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using Vantoria.Content.Views;

namespace Vantoria.Gallery;

/// <summary>Every gun and every bullet, with dummies to shoot at.</summary>
public static class ShootingRange
{
    [Scene("Gallery/shooting range")]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var camera = new Camera();
        var range = new RangeControl();
        // The order counts: the first two are tall and narrow for left and right, the last two
        // wide and flat for top and bottom, and ScreenBorderController takes them by index.
        SceneObject[] borders = [Border(1f, 20f), Border(1f, 20f), Border(20f, 1f), Border(20f, 1f)];
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Move the mouse to fly. Arrow keys choose the gun and the bullet, numbers the gun level.",
                    Steps =
                    [
                        new("every gun fires and hits", range.TryGuns),
                        new("every bullet hits", range.TryBullets),
                        new("5,000 bullets at once", range.TryBlizzard),
                        new("explosions in three sizes", BlowUp),
                    ],
                },
                range,
            },
            new SceneObject("camera") { camera, new ScreenInWorld { camera = camera } },
            new SceneObject("sound") { new SoundManager() },
            new SceneObject("borders")
            {
                new ScreenBorderController { spacing = 1.6f, leftBorder = borders[0], rightBorder = borders[1], topBorder = borders[2], bottomBorder = borders[3] },
                borders[0], borders[1], borders[2], borders[3],
            },
            GalleryList.Sky(),
            Turret.Build(),
            range.BuildPanel(),
        ];
    });

    private static IEnumerator BlowUp()
    {
        (Explosion Kind, Vector2 Place)[] blasts = [(Explosion.Small, new(-2.2f, 0f)), (Explosion.Medium, new(1.2f, -0.4f)), (Explosion.Big, new(0f, 1.5f))];
        foreach (var (kind, place) in blasts)
        {
            kind.SetOff(place);
            yield return new WaitSeconds(1.5f);
        }
    }

    private static SceneObject Border(float width, float height) =>
        new("border", LayerLibrary.ScreenBorder) { new BoxCollider { Size = new Vector2(width, height) } };
}

/// <summary>For measurements: everything at once on the open page.</summary>
public static class RangeAtItsDensest
{
    public static int LiveBullets => Scenes.Find<Blizzard>()?.Live ?? 0;

    public static void Begin() => Scenes.Find<RangeControl>()!.ShowAll(true);
}

/// <summary>Chooses what is fired at what, and shows what it costs.</summary>
internal sealed class RangeControl : Component
{
    /// <summary>
    /// OnStart adds these in order, so they take indices 0 to 5 of dummies, three in the lower row
    /// and three in the upper one. Large follows at dummies[Kinds.Length]. FireBack counts on that
    /// order.
    /// </summary>
    private static readonly DummyKind[] Kinds =
    [
        new("enemy/scout", 140f), new("enemy/guard", 150f) { Armour = 2f }, new("enemy/orbiter", 100f) { Shield = 120f },
        new("enemy/manta", 140f), new("enemy/beetle", 150f) { Armour = 2f }, new("enemy/watcher", 100f) { Shield = 120f },
    ];

    private static readonly DummyKind Large = new("boss/mini_2", 1400f, 0.85f) { Death = Explosion.Medium };
    /// <summary>
    /// ShowCrowd removes the crowd by comparing with this value, so a dummy that is meant to stay
    /// must not use it.
    /// </summary>
    private static readonly DummyKind Small = new("enemy/gnat", 40f, 0.75f);
    private static readonly string[] Digits = ["One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"];

    /// <summary>
    /// Read once, when the class is initialised. Templates must be registered before that, as
    /// Start.Install does, or their bullets are neither counted nor cleared between test steps.
    /// OfType also drops nulls and templates of other types.
    /// </summary>
    private static readonly Template<Bullet>[] AllBullets =
        [.. Templates.Paths.Where(path => path.StartsWith("Bullet/", StringComparison.Ordinal)).Select(Templates.Find).OfType<Template<Bullet>>()];

    private readonly List<Dummy> dummies = [];
    private readonly List<SceneObject> crowd = [];
    /// <summary>
    /// Null from BuildPanel until OnStart, which is why Refill checks it.
    /// </summary>
    private Turret turret = null!;
    private Blizzard? blizzard;
    private SceneObject gunName = null!, bulletName = null!, levelName = null!, paceName = null!, readOut = null!, gunList = null!, bulletList = null!;
    private Slider levelSlider = null!, paceSlider = null!;
    private Toggle all = null!, fireBack = null!;
    private int gun;

    /// <summary>-1 for the gun's own.</summary>
    private int bullet = -1;

    /// <summary>
    /// Raised by a handler that Add puts on each dummy, and cleared in UntilHit.
    /// </summary>
    private int hits;
    private float work, garbage, sinceReadOut;
    private long allocatedBefore;
    private int frames;
    private float sinceReturnFire;

    private int Level => (int)levelSlider.Value;

    /// <summary>
    /// Runs while the scene is being built, ahead of OnStart. The labels come first because the
    /// slider callbacks, Refill and SetPace, write to them.
    /// </summary>
    public SceneObject BuildPanel()
    {
        gunName = Kit.Text("", 27f, UiRect.Fill(62f, 0f, 62f, 0f));
        bulletName = Kit.Text("", 27f, UiRect.Fill(62f, 0f, 62f, 0f));
        levelName = Kit.Text("", 24f, UiRect.At(Align.BottomLeft, 26f, 22f, 130f, 50f), align: Align.Left);
        paceName = Kit.Text("", 24f, UiRect.At(Align.BottomLeft, 372f, 22f, 130f, 50f), align: Align.Left);
        readOut = Kit.Text("", 20f, UiRect.At(Align.TopLeft, 20f, -104f, 500f, 60f), Kit.Soft, Align.TopLeft);
        var level = Kit.Slider(0f, _ => Refill(), UiRect.At(Align.BottomLeft, 150f, 18f, 200f, 64f));
        // This field must be set before the slider's value is, since Refill reads Level from it.
        // The tuple below assigns from left to right, so the range from 1 to HighestLevel is in
        // place when the value becomes 7.
        levelSlider = level.Need<Slider>();
        (levelSlider.Min, levelSlider.Max, levelSlider.WholeNumbers, levelSlider.Value) = (1f, Arsenal.HighestLevel, true, 7f);
        var pace = Kit.Slider(1f, SetPace, UiRect.At(Align.BottomLeft, 498f, 18f, 200f, 64f));
        paceSlider = pace.Need<Slider>();
        var (allSwitch, backSwitch) = (Kit.Switch(false, ShowCrowd), Kit.Switch(false));
        (all, fireBack) = (allSwitch.Need<Toggle>(), backSwitch.Need<Toggle>());
        gunList = Choices(Align.BottomLeft, Arsenal.Guns.Select(x => x.Name), ChooseGun);
        bulletList = Choices(Align.BottomRight, Arsenal.Bullets.Select(x => x.Name), ChooseBullet);
        return new SceneObject("screen")
        {
            new Canvas { Order = 500 },
            readOut,
            Shrunk(allSwitch, -104f), Kit.Text("All at once", 22f, UiRect.At(Align.TopRight, -96f, -104f, 200f, 42f), Kit.Soft, Align.Right),
            Shrunk(backSwitch, -150f), Kit.Text("They fire back", 22f, UiRect.At(Align.TopRight, -96f, -150f, 200f, 42f), Kit.Soft, Align.Right),
            Kit.Panel("panel_dark", UiRect.Along(Align.Bottom, 176f, inset: 6f, margin: 6f),
                Chooser(gunName, UiRect.At(Align.TopLeft, 16f, -14f, 334f, 68f), way => ChooseGun(gun + way), () => Toggle(gunList, bulletList)),
                Chooser(bulletName, UiRect.At(Align.TopRight, -16f, -14f, 334f, 68f), way => ChooseBullet(bullet + way), () => Toggle(bulletList, gunList)),
                levelName, level, paceName, pace),
            gunList, bulletList,
        };
    }

    /// <summary>A list above the panel, to jump to a choice.</summary>
    private static SceneObject Choices(Align corner, IEnumerable<string> names, Action<int> choose)
    {
        var list = Kit.Panel("panel", UiRect.At(corner, corner == Align.BottomLeft ? 8f : -8f, 186f, 346f, 800f),
            Kit.List(UiRect.Fill(14f, 18f, 14f, 18f), new VerticalLayout { Spacing = 6f, Padding = new Padding(4f, 8f), ChildWidth = ChildSize.Expand },
                [.. names.Select((name, i) => Kit.Button(name, () => choose(i), Tone.Blue, UiRect.Center(300f, 66f)))]));
        list.Active = false;
        return list;
    }

    private static void Toggle(SceneObject list, SceneObject other)
    {
        list.Active = !list.Active;
        other.Active = false;
    }

    private static SceneObject Chooser(SceneObject name, UiRect at, Action<int> step, Action open) => Kit.Panel("panel_inner", at,
        new Button { Clicked = { open } },
        name,
        Kit.RoundButton("icon/back", () => step(-1), Tone.Blue, UiRect.At(Align.Left, 4f, 0f, 56f, 60f)),
        Turned(Kit.RoundButton("icon/back", () => step(1), Tone.Blue, UiRect.At(Align.Right, -4f, 0f, 56f, 60f))));

    private static SceneObject Shrunk(SceneObject control, float y)
    {
        var frame = new SceneObject("small") { UiRect.At(Align.TopRight, -14f, y, 112f, 64f), control };
        frame.Transform.LocalScale = new Vector2(0.65f);
        return frame;
    }

    private static SceneObject Turned(SceneObject button)
    {
        button.Find("icon")!.Transform.LocalScale = new Vector2(-1f, 1f);
        return button;
    }

    protected override void OnStart()
    {
        // Comes first, because mounting a gun and refilling it both need the turret.
        turret = Scenes.Find<Turret>()!;
        SetPace(1f);
        for (var i = 0; i < Kinds.Length; i++) Add(Kinds[i], new Vector2((i % 3 - 1) * 2.2f, i < 3 ? 1.4f : 3.8f), new Vector2(0.55f, 0.2f));
        Add(Large, new Vector2(0f, 2.5f), new Vector2(1.5f, 0.1f));
        ChooseGun(0);
    }

    protected override void OnUpdate()
    {
        if (Input.IsKeyDown("Right")) ChooseGun(gun + 1);
        if (Input.IsKeyDown("Left")) ChooseGun(gun - 1);
        if (Input.IsKeyDown("Up")) ChooseBullet(bullet + 1);
        if (Input.IsKeyDown("Down")) ChooseBullet(bullet - 1);
        // Integer division spreads the nine keys over levels 1 to 15: 1, 2, 4, 6, 8, 9, 11, 13,
        // 15. Setting the slider instead of the gun keeps handle, label and gun in step through
        // Refill.
        for (var i = 0; i < Digits.Length; i++)
            if (Input.IsKeyDown(Digits[i])) levelSlider.Value = 1 + i * 14 / 8;
        if (fireBack.IsOn) FireBack();
        Measure();
    }

    public void ShowAll(bool on) => all.IsOn = on;

    private Dummy Add(DummyKind kind, Vector2 home, Vector2 sway)
    {
        var made = Dummy.Build(kind, home, sway);
        Scenes.Current.Add(made);
        var dummy = made.Need<Dummy>();
        dummy.target.Events.OnTakeDamage.Add(_ => hits++);
        dummies.Add(dummy);
        return dummy;
    }

    private void ChooseGun(int index)
    {
        // Adding Count first keeps the remainder from going negative: with 20 guns, -1 becomes 19
        // and 20 becomes 0.
        gun = (index + Arsenal.Guns.Count) % Arsenal.Guns.Count;
        Mount();
    }

    private void ChooseBullet(int index)
    {
        var count = Arsenal.Bullets.Count;
        // -1 is one of the stops on the ring: with 10 bullets, a step up from 9 gives -1, and a
        // step down from -1 arrives as -2 and gives 9.
        bullet = index < -1 ? count - 1 : index >= count ? -1 : index;
        Mount();
    }

    /// <summary>
    /// The bullet is loaded before the guns are mounted, and the refill comes last, since Refill
    /// looks at turret.Guns.
    /// </summary>
    private void Mount()
    {
        var choice = Arsenal.Guns[gun];
        var mounted = choice.Build(turret);
        var fires = false;
        // The |= calls Load for each gun even after one has accepted the bullet, where a || would
        // stop at the first and leave the others as built.
        if (bullet >= 0)
            foreach (var one in mounted) fires |= Load(one, Arsenal.Bullets[bullet].Friendly);
        gunName.Need<Label>().Text = choice.Name;
        bulletName.Need<Label>().Text = bullet < 0 ? "Its own bullet" : Arsenal.Bullets[bullet].Name;
        bulletName.Need<Label>().Color = bullet < 0 || fires ? Color.White : Color.Hex("#7080b0");
        turret.Mount(mounted, choice.Ship);
        Refill();
    }

    /// <summary>False when the gun fires no bullets.</summary>
    private bool Load(Gun mounted, Template<Bullet> template)
    {
        // The first two kinds get a time-out of 5 along with the template. The third gets a
        // handler instead, so that Direct can prepare a bullet when it is created.
        switch (mounted)
        {
            case GunBulletNormal normal: (normal.bulletTemplate, normal.bulletTimeOut) = (template, 5f); break;
            case BarrelGun barrels: (barrels.bulletTemplate, barrels.bulletTimeOut) = (template, 5f); break;
            case GunOneForAll burst:
                burst.bulletTemplate = template;
                burst.Events.OnCreateOneBullet.Add(shot => Direct(shot.creationData));
                break;
            default: return false;
        }
        return true;
    }

    /// <summary>Bullets that take aim first need a place to do it, and something to aim at.</summary>
    private void Direct(in BulletCreationData shot)
    {
        var place = shot.firePosition + shot.fireDirection * 1.6f;
        shot.bullet!.target ??= AnyTarget();
        if (shot.bullet is AimBullet aim) aim.preparedPos = place;
        if (shot.bullet is AimBulletAdvanced advanced) advanced.preparedPos = place;
    }

    private SceneObject? AnyTarget() => ScreenInWorld.Instance.FindOneInScreen(LayerLibrary.EnemyMask);

    /// <summary>
    /// Called by the level slider and by Mount. The label is written first, so that it is right
    /// even before there is a turret.
    /// </summary>
    private void Refill()
    {
        levelName.Need<Label>().Text = $"Level {Level}";
        if (turret is null) return;
        turret.stats.ListAttribute.SetFillValue(AttributeId.BulletLevel, Level);
        // Only a gun with level rows that is mounted alone goes further, as the list pattern
        // matches exactly one gun of type GunUseBulletData. rows(Level) must give at least one
        // row, because the first is read right away.
        if (Arsenal.Guns[gun].Rows is not { } rows || turret.Guns is not [GunUseBulletData filled]) return;
        filled.listBulletData = rows(Level);
        if (filled.listBulletData[0].fireRate > 0f) filled.SetFireRateFrom(filled.listBulletData[0]);
    }

    private void SetPace(float value)
    {
        // A slider value of 0 still gives a scale of 0.02, so game time crawls but does not stop.
        Time.Scale = MathF.Max(0.02f, value);
        paceName.Need<Label>().Text = $"Speed {value * 100f:0} %";
    }

    private void ShowCrowd(bool on)
    {
        if (on)
        {
            // The index is both the count and the place on a grid nine columns wide. After the
            // seven dummies from OnStart, i runs from 7 to 59 and adds 53: the first at x 2.4, y
            // -1.9, the last at x 0.8, y 4.4.
            for (var i = dummies.Count; i < 60; i++)
                crowd.Add(Add(Small, new Vector2(i % 9 * 0.8f - 3.2f, i / 9 * 1.05f - 1.9f), new Vector2(0.3f, 0.3f)).Object);
            blizzard = new Blizzard { stats = turret.stats, ship = turret.Object, center = dummies[Kinds.Length].Object, targets = dummies };
            Scenes.Current.Add(new SceneObject("blizzard") { blizzard });
            return;
        }
        blizzard?.Object.Destroy();
        blizzard = null;
        foreach (var dummy in crowd) dummy.Destroy();
        crowd.Clear();
        // Brings the list back to the seven dummies from OnStart, so that the next ShowCrowd fills
        // up to 60 again and their indices stay the same.
        dummies.RemoveAll(dummy => dummy.kind == Small);
    }

    /// <summary>Each large dummy in turn sends a small fan at the ship.</summary>
    private void FireBack()
    {
        sinceReturnFire += Time.Delta;
        if (sinceReturnFire < 0.5f) return;
        sinceReturnFire = 0f;
        // Drawn at random from the front of the list, where OnStart put Kinds. If its collider is
        // off, this round is dropped and the next try comes half a second later.
        var shooter = dummies[Rng.Range(0, Kinds.Length)];
        if (!shooter.collider.Enabled) return;
        // While the gun's own bullet is chosen, -1 becomes 0 here, so the dummies fire the first
        // kind in the arsenal. The loop sends five shots, at -36, -18, 0, 18 and 36 degrees from
        // the line to the ship.
        var pool = PoolManager.Instance.GetOrCreatePool(Arsenal.Bullets[Math.Max(bullet, 0)].Hostile);
        for (var angle = -36f; angle <= 36f; angle += 18f)
        {
            var direction = (turret.Transform.Position - shooter.Transform.Position).Direction.Turned(angle);
            var shot = pool.GetOut(shooter.Transform.Position);
            DamageMessageCreator.FillWithPowerLevel(shot.damageMessage ??= new DamageMessage(), shooter.target.objectAttribute, 1f);
            (shot.bulletPool, shot.bulletSpeed, shot.target) = (pool, 3.6f, turret.Object);
            if (shot is AimBullet aim) aim.preparedPos = shooter.Transform.Position + direction;
            if (shot is AimBulletAdvanced advanced) advanced.preparedPos = shooter.Transform.Position + direction;
            shot.Fire(direction);
            pool.PutIn(shot, 15f, timeScale: true);
        }
    }

    private void Measure()
    {
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        // The first call only sets the baseline. Without it, all that the thread had allocated so
        // far would count as the garbage of one frame.
        if (allocatedBefore == 0L) allocatedBefore = allocated;
        // Moves 5 % of the way to the new value each frame: starting from 0, a steady 4 ms reads
        // 0.20, then 0.39.
        work += (Time.Work * 1000f - work) * 0.05f;
        garbage += (allocated - allocatedBefore - garbage) * 0.05f;
        allocatedBefore = allocated;
        frames++;
        // Unscaled, so that the speed slider does not distort the frame rate: 30 frames in 0.5
        // seconds read as 60.
        sinceReadOut += Time.UnscaledDelta;
        if (sinceReadOut < 0.5f) return;
        var live = (blizzard?.Live ?? 0) + LiveBullets();
        readOut.Need<Label>().Text = string.Create(CultureInfo.InvariantCulture,
            $"{frames / sinceReadOut:0} frames a second · {work:0.00} ms work\n{live:#,0} bullets · {dummies.Count} dummies · {garbage / 1024f:0.0} KB garbage a frame");
        (frames, sinceReadOut) = (0, 0f);
    }

    private static int LiveBullets()
    {
        var live = 0;
        // GetPool can give null for a kind that has no pool, which counts as 0, so counting does
        // not have to create pools.
        foreach (var bullet in AllBullets) live += PoolManager.Instance.GetPool<Bullet>(bullet)?.CountUsing ?? 0;
        return live;
    }

    public IEnumerator TryGuns()
    {
        ChooseBullet(-1);
        for (var i = 0; i < Arsenal.Guns.Count; i++)
        {
            ChooseGun(i);
            // Guns of these types only have to fire, not to hit. The check must follow ChooseGun,
            // which has just put the new guns on the turret.
            var protects = turret.Guns is [GunCallShield or GunShieldInvulnerable or GunBallShield];
            yield return UntilHit(() => turret.Fires > 0 && (protects || hits > 0));
            Expect.That(turret.Fires > 0, $"the gun \"{Arsenal.Guns[i].Name}\" to fire");
            Expect.That(protects || hits > 0, $"the gun \"{Arsenal.Guns[i].Name}\" to hit something");
        }
        ChooseGun(0);
    }

    public IEnumerator TryBullets()
    {
        ChooseGun(Arsenal.Guns.FindIndex(x => x.Name == "Burst"));
        for (var i = 0; i < Arsenal.Bullets.Count; i++)
        {
            ChooseBullet(i);
            yield return UntilHit(() => hits > 0);
            Expect.That(hits > 0, $"the bullet \"{Arsenal.Bullets[i].Name}\" to hit something");
        }
        ChooseBullet(-1);
        ChooseGun(0);
    }

    /// <summary>Gives what was chosen a few seconds, once the shots before it are gone.</summary>
    private IEnumerator UntilHit(Func<bool> done)
    {
        // The pools are emptied before the counter is cleared, or a shot still in the air from the
        // previous choice could score for the new one.
        foreach (var bullet in AllBullets) PoolManager.Instance.GetPool<Bullet>(bullet)?.PutInAll();
        hits = 0;
        // Ends early once done() holds, otherwise after 6 seconds. It does not report which, so
        // the callers check the condition again.
        for (var end = Time.Now + 6f; Time.Now < end && !done();) yield return null;
        yield return new WaitSeconds(0.3f);
    }

    public IEnumerator TryBlizzard()
    {
        all.IsOn = true;
        // Filling takes many frames: with 10 kinds, each needs 501 bullets at no more than 12 a
        // frame, which is at least 42 frames.
        yield return new WaitSeconds(2f);
        Expect.That(blizzard!.Live >= Blizzard.Bullets, $"{Blizzard.Bullets} live bullets, not {blizzard.Live}");
        all.IsOn = false;
        yield return null;
    }
}
