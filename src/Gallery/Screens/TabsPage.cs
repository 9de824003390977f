using System.Collections;
using lightening;
using Nimbrel.GroupButtonSystem;
using Nimbrel.SoundSystem.Examples;
using Nimbrel.SoundSystem.UI;
using Nimbrel.UI;
using Nimbrel.ViewTabSystem;
using Nimbrel.ViewTabSystem.Examples;

namespace Vantoria.Gallery;

/// <summary>Gallery page with nested tabs, selectable buttons, volume settings and scene transitions.</summary>
public static class TabsPage
{
    [Scene("Gallery/tabs"), Tile("item/home", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Change tabs as fast as you can. Volumes are saved. The keys 1 to 5 play, stop, pause and resume music.",
                Steps =
                [
                    new("open tabs by path", OpenByPath),
                    new("raise an event for each tab", CheckTabEvents),
                    new("change tabs at high speed", ClickFast),
                    new("choose ships", ChooseShips),
                ],
            },
        },
        new SceneObject("music") { new MusicPlayer { Sound = "Menu" }, new TestSoundSystem { bgMusic = new("Music", "Boss") } },
        new SceneObject("screen")
        {
            new Canvas(),
            Shelf.Backdrop("space_violet"),
            new SceneObject("paths")
            {
                UiRect.Along(Align.Top, 76f, inset: 112f, margin: 20f), new HorizontalLayout { Spacing = 10f, ChildWidth = ChildSize.Expand },
                PathButton("hangar/ships"), PathButton("hangar/drones"), PathButton("sound"),
            },
            WithEventLog(Kit.ScreenTabs("main", "hangar/ships",
                new TabPage("hangar", $"Hangar", () => Kit.Tabs("hangar", UiRect.Fill(24f, 0f, 24f, 206f), "ships",
                    new TabPage("ships", $"Ships", () => Hangar("ship/ship_"), "item/ships"),
                    new TabPage("drones", $"Drones", () => Hangar("drone/drone_"), "item/drones")), "item/ships", InnerTabsId: "hangar"),
                new TabPage("choices", $"Choices", Choices, "item/mission"),
                new TabPage("sound", $"Sound", Volumes, "icon/sound_on"),
                new TabPage("travel", $"Travel", () => Travel(), "item/map"))),
        },
    ]);

    private static ViewTab Main => Scenes.Current.Find<ViewTab>()!;

    private static SceneObject WithEventLog(SceneObject tabs) => tabs.With(new TestMethodViewTab { viewTab = tabs.Require<ViewTab>() });

    private static SceneObject PathButton(string path) =>
        Kit.Button($"{path}", () => Main.Open(path), Tone.Grey, UiRect.Center(height: 72f), size: 27f);

    /// <summary>Builds a list of sixty ships or drones, as long as the longest lists in the game.</summary>
    private static SceneObject Hangar(string art)
    {
        var grid = new GridLayout
        {
            Columns = 4, CellSize = new(138f, 160f), Spacing = new(10f, 12f), Padding = new Padding(8f, 10f), Align = Align.Top,
        };
        var list = Kit.List(UiRect.Fill(), grid);
        var cells = list.Find("content")!;
        for (var i = 0; i < 60; i++)
        {
            cells.Add(new SceneObject("cell")
            {
                new UiRect(),
                new Image { Sprite = Art.Sprite($"ui/slot_{(i % 7 == 0 ? "violet" : i % 3 == 0 ? "green" : "blue")}") },
                new Button(), new ButtonClickEffect_Scale(),
                Kit.Picture($"{art}{i % 10 + 1}", UiRect.Fill(18f, 34f, 18f, 12f)),
                Kit.Stars(3, i % 10, 30f, UiRect.Along(Align.Bottom, 34f, inset: 8f)),
            });
        }
        return list;
    }

    private static SceneObject Section(string title, params ReadOnlySpan<EngineObject> parts) =>
        Kit.Panel("panel_inner", new UiRect(),
            new VerticalLayout { Spacing = 12f, Padding = new Padding(18f, 20f, 18f, 14f), ChildWidth = ChildSize.Expand },
            Kit.Text($"{title}", 30f, color: Kit.Gold)).With(parts);

    private static SceneObject Page(params ReadOnlySpan<EngineObject?> parts) =>
        Kit.List(UiRect.Fill(12f, 0f, 12f, 206f),
            new VerticalLayout { Spacing = 16f, Padding = new Padding(10f, 12f), ChildWidth = ChildSize.Expand }, parts);

    private static SceneObject Choices()
    {
        var normal = Kit.Choice($"Normal");
        var locked = Kit.Choice($"Locked");
        locked.Require<ElementButton>().Interactable = false;
        return Page(
            Section("Select one", Shelf.Row(Kit.Choice($"Easy"), normal, Kit.Choice($"Hard"))
                .With(new GroupButton { m_selectOnStart = normal.Require<ElementButton>() })),
            Section("Select several", Shelf.Row(Kit.Choice($"Shield", chosen: Tone.Green), Kit.Choice($"Magnet", chosen: Tone.Green), locked)
                .With(new GroupButton { m_selectMode = SelectMode.Multiple, m_clickAgainToUnSelect = true })),
            Section("A ship to fly", Ships()),
            Section("Greyed out", Grey()),
            Section("Counting", Counting()),
            Section("Lightning", Lightning()));
    }

    /// <summary>Builds a list that scrolls the selected ship to the middle.</summary>
    private static SceneObject Ships()
    {
        var list = Kit.List(UiRect.Center(height: 190f),
            new HorizontalLayout { Spacing = 12f, Padding = new Padding(260f, 6f), ChildHeight = ChildSize.Expand });
        list.Name = "fleet";
        SceneObject[] ships = [.. Enumerable.Range(1, 10).Select(i => new SceneObject($"ship {i}")
        {
            UiRect.Center(150f, 178f),
            new Image { Sprite = Art.Sprite("ui/slot_blue") },
            new ElementButton { Sprites = new() { Selected = Art.Sprite("ui/slot_amber") } },
            new ButtonClickEffect_Scale(),
            Kit.Picture($"ship/ship_{i}", UiRect.Fill(20f)),
        })];
        var group = new GroupButton { m_selectOnStart = ships[2].Require<ElementButton>() };
        group.m_event.m_OnSelected.Add(button => list.Require<ScrollView>().ScrollTo(button.Object.Rect!));
        list.Find("content")!.With(group).With([.. ships]);
        return list;
    }

    private static SceneObject Grey()
    {
        var offer = Kit.Button($"Buy <sprite=item/gem> 250", tone: Tone.Green, at: UiRect.Center(320f, 96f), icon: "item/chest_3");
        var grey = new GreyEffect
        {
            m_updateOnStart = true, ButtonAttached = offer.Require<Button>(),
            m_listImage = offer.GetAllInChildren<Image>(includeInactive: true), m_listText = offer.GetAllInChildren<Label>(includeInactive: true),
        };
        return Shelf.Row(offer.With(grey), Kit.Switch(false, isForSale => grey.IsGrey = !isForSale));
    }

    private static SceneObject Counting()
    {
        var row = Kit.Stars(5, 3);
        var stars = row.Require<DisplayStarUseChild>();
        var power = new ProgressBar { Max = 12f, Value = 3f };
        void Count(int by)
        {
            stars.SetStar(Math.Clamp(stars.NumberStarCurrent + by, 0, 15));
            power.MoveTo(Math.Min(12f, stars.NumberStarCurrent));
        }
        return new SceneObject("counting")
        {
            new UiRect(), new VerticalLayout { Spacing = 12f, Align = Align.Top },
            Shelf.Row(Kit.RoundButton("icon/minus", () => Count(-1)), row, Kit.RoundButton("icon/plus", () => Count(1))),
            Kit.Steps(power, 12, UiRect.Center(520f, 30f)),
        };
    }

    private static SceneObject Lightning()
    {
        UiRect At(float side) => new() { Anchor = new(side, 0.5f), Size = new(90f, 90f) };
        var stone = Kit.Picture("item/evolution_stone_2", At(0.85f));
        return new SceneObject("lightning")
        {
            UiRect.Center(height: 120f),
            new SceneObject("bolt")
            {
                At(0.15f),
                new LineRendererUI { lineConfig = { Material = Material.Additive } },
                new LighteningScriptUI
                {
                    target = stone, lineScale = 0.7f, pointsDisplacement = 0.35f, framesPerSecond = 14f,
                    frames = [.. Art.Sprites("fx/lightning_", 4)],
                },
            },
            Kit.Picture("item/evolution_stone_1", At(0.15f)), stone,
        };
    }

    private static SceneObject Volumes()
    {
        var rows = new SceneObject("rows") { new UiRect(), new VerticalLayout { Spacing = 16f, Align = Align.Top } };
        foreach (var (type, name) in new[] { (SoundType.Music, "Music"), (SoundType.SFX, "Battle"), (SoundType.UI, "Buttons") })
        {
            var slider = Kit.Slider(0f, at: UiRect.Center(370f, 64f));
            rows.Add(Shelf.Row(Kit.Text($"{name}", 30f, UiRect.Center(130f, 40f), align: Align.Left),
                slider.With(new VolumeSlider { slider = slider.Require<Slider>(), listSoundType = [type] })));
        }
        var mute = Kit.Switch(true);
        return Page(
            Section("Volume", rows),
            Section("Sound in battle", Shelf.Row(mute.With(new VolumeToggle { toggle = mute.Require<Toggle>(), listSoundType = [SoundType.SFX] }),
                Kit.Button($"Shoot", () => Sounds.Play("Battle", "Player Shot"), Tone.Red, UiRect.Center(220f, 84f)))));
    }

    private static SceneObject Travel() => Page(
        Section("To another scene",
            Kit.Button($"Shooting range", () => Go("Gallery/shooting range"), Tone.Amber, UiRect.Center(height: 100f), "icon/play"),
            Kit.Button($"Wait before entering", () => Go("Gallery/interface", waits: true), Tone.Blue, UiRect.Center(height: 92f), "icon/pause"),
            Kit.Button($"A missing scene", () => Go("Gallery/no such page"), Tone.Grey, UiRect.Center(height: 92f), "icon/close")),
        Kit.Note($"The music crossfades to the battle's while the next scene loads.", align: Align.Center));

    private static void Go(string scene, bool waits = false)
    {
        var transitioner = SceneTransitioner.Default;
        transitioner.LoadSceneAsync(scene, allowSceneActivation: !waits);
        transitioner.SetHint(waits ? "Everything is loaded. The scene starts in a moment."
            : "Collect the stars that fall from your enemies: they make your shots stronger.");
        if (waits) NimbrelRx.RunActionDelayUnscaledTime(transitioner.SetAllowSceneActivation, 4f);
        if (Scenes.Exists(scene)) Scenes.Loaded += PlayBattleMusic;
    }

    private static void PlayBattleMusic(Scene scene)
    {
        Scenes.Loaded -= PlayBattleMusic;
        scene.Add(new SceneObject("music") { new MusicPlayer { Sound = "Battle" } });
    }

    private static IEnumerator OpenByPath()
    {
        Main.Open("hangar/drones");
        yield return new WaitRealSeconds(0.4f);
        Expect.Equal("drones", Main.GetTab("hangar")!.child!.GetCurrentTabId(), "the open page of the hangar");
        Main.Open("choices");
        yield return new WaitRealSeconds(0.4f);
        Main.Open(@"hangar\ships");
        yield return new WaitRealSeconds(0.4f);
        Expect.Equal("hangar", Main.GetCurrentTabId(), "the open tab");
        Expect.Equal("ships", Main.GetTab("hangar")!.child!.GetCurrentTabId(), "the open page of the hangar");
    }

    private static IEnumerator CheckTabEvents()
    {
        Main.OpenInstant("hangar");
        yield return new WaitRealSeconds(0.5f);
        var events = new List<string>();
        Log.Written += OnLogWritten;
        Main.Open("sound");
        yield return new WaitRealSeconds(0.8f);
        Log.Written -= OnLogWritten;
        foreach (var line in new[] { "OnTabClose: hangar", "OnTabOpen: sound", "OnTabClosed: hangar", "OnTabOpened: sound" })
            Expect.That(events.Contains(line), $"\"{line}\" among {string.Join(", ", events)}");

        void OnLogWritten(LogEntry entry) => events.Add(entry.Text);
    }

    private static IEnumerator ClickFast()
    {
        for (var i = 0; i < 100; i++)
        {
            for (var tab = 0; tab < Main.CountTab; tab++) Main.m_listTab[(tab + i) % Main.CountTab].button!.Click();
            Main.GetCurrentTabInfo()!.view!.Close();
            Main.OpenInstant("sound");
            Main.Open(i % 2 == 0 ? "hangar/drones" : "hangar/ships");
            if (i % 10 == 0) yield return null;
        }
        yield return new WaitRealSeconds(0.5f);
        ExpectOnly(Main, "hangar");
        ExpectOnly(Main.GetTab("hangar")!.child!, "ships");
    }

    private static void ExpectOnly(ViewTab tabs, string open)
    {
        foreach (var tab in tabs.m_listTab)
        {
            Expect.Equal(tab.id == open, tab.view!.Object.Active, $"whether tab \"{tab.id}\" is shown");
            Expect.Equal(tab.id == open, tab.button!.m_state == ELState.Selected, $"whether tab \"{tab.id}\" looks selected");
        }
        Expect.That(tabs.GetTab(open)!.view!.IsOpened, $"tab \"{open}\" to have opened");
        Expect.Equal(1f, tabs.GetTab(open)!.view!.Object.Require<UiGroup>().Alpha, $"the alpha of tab \"{open}\"");
    }

    private static IEnumerator ChooseShips()
    {
        Main.Open("choices");
        yield return new WaitRealSeconds(0.4f);
        var fleet = Main.GetTab("choices")!.view!.Object.GetAllInChildren<ScrollView>().Find(list => list.Name == "fleet")!;
        var group = fleet.Object.GetInChildren<GroupButton>()!;
        foreach (var number in new[] { 6, 1, 9 })
        {
            group.Select(number);
            yield return new WaitRealSeconds(0.5f);
            var ship = group.GetButtonAt(number).Object.Rect!;
            Expect.That(MathF.Abs(ship.ScreenPosition.X - fleet.Object.Rect!.ScreenPosition.X) < 1f, $"ship {number + 1} to be centred");
        }
    }
}
