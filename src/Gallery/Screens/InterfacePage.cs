using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page with all UI elements, in scrolling lists.</summary>
public static class InterfacePage
{
    [Scene("Gallery/interface"), Tile("item/gift", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Tap, drag and use the mouse wheel.",
                Steps =
                [
                    new("scroll to the end and back", ScrollThrough),
                    new("tap through the tabs", TapTabs),
                    new("open and close the popup", OpenPopup),
                ],
            },
        },
        Shelf.Of("space_indigo", Buttons(), Tabs(), Controls(), Bars(), Words(), Items(), Cards(), Wheel()),
    ]);

    private static SceneObject Buttons()
    {
        var locked = Kit.Button($"Locked", tone: Tone.Blue, at: UiRect.Center(190f, 84f), icon: "icon/lock");
        locked.Require<Button>().Interactable = false;
        return Shelf.Section("Buttons",
            Shelf.Row(Kit.Button($"Open popup", () => ViewResources.Instance.OpenViewForce("gallery popup"), at: UiRect.Center(400f, 104f),
                icon: "item/gift")),
            Shelf.Row(Kit.Button($"Blue", tone: Tone.Blue, at: UiRect.Center(190f, 84f)),
                Kit.Button($"Violet", tone: Tone.Violet, at: UiRect.Center(190f, 84f)), locked),
            Shelf.Row(Kit.RoundButton("icon/play", tone: Tone.Green), Kit.RoundButton("icon/settings"), Kit.RoundButton("icon/close",
                tone: Tone.Red), Kit.RoundButton("icon/plus", tone: Tone.Amber), Kit.RoundButton("icon/info", tone: Tone.Violet)));
    }

    private static SceneObject Tabs()
    {
        var text = Kit.Note($"The first of three pages.", align: Align.Center);
        SceneObject Tab(string name, string words, bool isOn = false) => Shelf.Tab(name, open =>
        {
            if (open) text.Require<Label>().Text = words;
        }, isOn);
        return Shelf.Section("Tabs",
            new SceneObject("tabs")
            {
                new UiRect(), new ToggleGroup(), new HorizontalLayout { Spacing = 8f, ChildWidth = ChildSize.Expand },
                Tab("Ships", "The first of three pages.", isOn: true), Tab("Drones", "They fly beside you."), Tab("Awards", "What you have earned."),
            },
            text);
    }

    private static SceneObject Controls()
    {
        var volume = Kit.Text($"60", 30f, UiRect.Center(70f, 40f));
        var label = new Label { Align = Align.Left, Size = 30f };
        var hint = Kit.Note($"Tap to type your name", at: UiRect.Fill(26f, 0f, 20f, 0f));
        return Shelf.Section("Controls",
            Shelf.Row(Kit.Note($"Music"), Kit.Slider(0.6f, v => volume.Require<Label>().Text = $"{v * 100f:0}"), volume),
            Shelf.Row(Kit.Note($"Sound"), Kit.Switch(true), Kit.Note($"Vibration"), Kit.Switch(false)),
            new SceneObject("name")
            {
                UiRect.Center(560f, 76f),
                new Image { Sprite = Art.Sprite("ui/text_field") },
                new TextField { Label = label, MaxLength = 16, Placeholder = hint },
                new SceneObject("text") { UiRect.Fill(26f, 0f, 20f, 0f), label }, hint,
            });
    }

    private static SceneObject Bars()
    {
        var life = new ProgressBar { Max = 500f, Value = 350f };
        var stage = new ProgressBar { Max = 10f, Value = 4f, Format = "Stage {0} of {1}" };
        var clock = new Image
        {
            Sprite = Art.Sprite("ui/ring_fill"), FillFrom = FillFrom.Clock, FillAmount = 0.7f, Color = Color.Hex("#52e06a"), BlocksTouches = false,
        };
        var count = Kit.Text($"70", 44f);
        void ChangeBars(float steps)
        {
            life.MoveTo(life.Goal + steps * 50f);
            stage.MoveTo(stage.Goal + steps);
            var fraction = Math.Clamp(life.Goal / life.Max, 0f, 1f);
            Tweens.Kill(clock);
            clock.DoFill(fraction, 0.4f);
            count.Require<Label>().Text = $"{fraction * 100f:0}";
        }
        return Shelf.Section("Progress",
            Shelf.Row(
                new SceneObject("clock")
                {
                    UiRect.Center(150f, 150f), new Image { Sprite = Art.Sprite("ui/ring_back"), BlocksTouches = false },
                    new SceneObject("fill") { UiRect.Fill(), clock }, count,
                },
                new SceneObject("bars")
                {
                    new UiRect(), new VerticalLayout { Spacing = 16f }, Kit.Bar(life, Tone.Green), Kit.Bar(stage, Tone.Violet),
                }),
            Shelf.Row(Kit.RoundButton("icon/minus", () => ChangeBars(-1f)), Kit.RoundButton("icon/plus", () => ChangeBars(1f))));
    }

    private static SceneObject Words() => Shelf.Section("Text",
        Kit.Text($"Phần thưởng <color=#ffd257>hằng ngày</color>", 42f),
        Kit.Text($"Costs <sprite=item/coin> <color=green>1,250</color> and <sprite=item/gem> <color=red>40</color>"),
        Kit.Note($"A longer text wraps to the width of its panel. <color=#ffffff><b>Chiến hạm của bạn đã sẵn sàng</b></color> "
            + $"cất cánh; hãy chọn trận đấu và bảo vệ thiên hà. Sizes <size=150%>grow</size> and <size=70%>shrink</size> within a line."),
        Kit.Panel("panel_inner", UiRect.Center(560f, 64f),
            Kit.Text($"A text that is too long for its frame shrinks a little", 40f, UiRect.Fill(20f, 6f, 20f, 6f))));

    private static readonly string[] Goods = ["coin", "gem", "energy", "ticket", "key", "magnet", "shield_hp", "slow_time", "boom", "fragment"];

    private static SceneObject Items()
    {
        var grid = new SceneObject("grid")
        {
            new UiRect(), new ToggleGroup(), new GridLayout { Columns = 5, CellSize = new(112f, 112f), Spacing = new(10f, 10f), Align = Align.Top },
        };
        var tones = Enum.GetValues<Tone>();
        for (var i = 0; i < Goods.Length; i++)
        {
            var frame = Kit.Mark("frame_select", 4f);
            grid.Add(new SceneObject(Goods[i])
            {
                new UiRect(),
                new Image { Sprite = Art.Sprite($"ui/slot_{tones[i % tones.Length].ToString().ToLowerInvariant()}") },
                new Toggle { OnMark = frame, IsOn = i == 0 },
                Kit.Picture($"item/{Goods[i]}", UiRect.Fill(20f, 24f, 20f, 16f)),
                Kit.Text($"x{(i + 1) * 5}", 24f, UiRect.At(Align.BottomRight, -12f, 8f)),
                frame,
            });
        }
        return Shelf.Section("Items", grid);
    }

    private static SceneObject Cards()
    {
        var list = Kit.List(UiRect.Center(616f, 250f), new HorizontalLayout { Spacing = 14f });
        var content = list.Find("content")!;
        for (var i = 1; i <= 10; i++)
            content.Add(Kit.Panel($"card_{(i % 3 == 0 ? "violet" : i % 2 == 0 ? "amber" : "blue")}", UiRect.Center(176f, 246f),
                new Button(),
                Kit.Picture("ship/ship_1", UiRect.Fill(24f, 84f, 24f, 20f)),
                Kit.Text($"Level {i}", 32f, UiRect.At(Align.Bottom, 0f, 30f))));
        return Shelf.Section("Cards", list);
    }

    private static SceneObject Wheel()
    {
        var circle = new RadialLayout { Radius = 150f };
        var ring = new SceneObject("ring")
        {
            UiRect.Center(420f, 420f), circle, new EveryFrame(() => circle.StartAngle = 90f + Time.Now * 20f % 360f),
        };
        foreach (var good in Goods[..8]) ring.Add(Kit.Picture($"item/{good}", UiRect.Center(80f, 80f)));
        return Shelf.Section("Circle", Kit.Group("group", UiRect.Center(420f, 420f), ring, Kit.Picture("item/chest_4", UiRect.Center(170f, 170f))));
    }

    private static IEnumerator ScrollThrough()
    {
        var view = Scenes.Find<ScrollView>()!;
        yield return view.DoVerticalPosition(0f, 0.5f).WaitForCompletion();
        Expect.That(view.Range.Y > 1000f && MathF.Abs(view.Offset.Y - view.Range.Y) < 1f, "the list to be at its end");
        yield return view.DoVerticalPosition(1f, 0.5f).WaitForCompletion();
        Expect.Equal(0f, view.Offset.Y, "the offset at the top");
    }

    private static IEnumerator TapTabs()
    {
        var group = Scenes.Find<ToggleGroup>()!;
        foreach (var toggle in group.Toggles.Reverse().ToArray())
        {
            yield return Tap(toggle);
            Expect.Equal(toggle.Name, group.Selected!.Name, "the open tab");
        }
    }

    private static IEnumerator OpenPopup()
    {
        yield return Tap(Scenes.Find<Button>()!);
        yield return new WaitRealSeconds(0.4f);
        var popup = ViewResources.Instance.GetView("gallery popup")!;
        yield return Tap(popup.Object.GetInChildren<Button>()!);
        yield return new WaitRealSeconds(0.4f);
        Expect.That(!popup.Object.Active, "the popup to be closed again");
    }

    private static IEnumerator Tap(Component button)
    {
        var position = button.Object.Rect!.ScreenPosition;
        Input.FeedTouch(0, TouchPhase.Began, position);
        yield return new WaitRealSeconds(0.1f);
        Input.FeedTouch(0, TouchPhase.Ended, position);
        yield return null;
        yield return null;
    }
}
