using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Parts shared by the hangar's pages for ships and drones.</summary>
internal static class HangarParts
{
    /// <summary>Height of the panels with upgrades and purchases.</summary>
    public const float PanelHeight = 232f;

    public const float PanelTop = 584f;

    private const float StripHeight = 160f;

    private static readonly SoundData UpgradeSound = new("UI", "Upgrade");

    /// <summary>Returns the icon, the name and the stars of the selected ship or drone.</summary>
    public static SceneObject Title(Image icon, SceneObject name, SceneObject stars)
    {
        const float IconSize = 90f;
        (icon.KeepsAspect, icon.BlocksTouches) = (true, false);
        return Kit.Group("title", UiRect.Fill(),
            new SceneObject("icon") { UiRect.At(Align.TopLeft, 0f, -6f, IconSize, IconSize), icon },
            Kit.Group("words", UiRect.Fill(IconSize + 8f, 0f, 0f, 0f), name, stars));
    }

    /// <summary>Returns an animated ship or drone above a landing pad.</summary>
    /// <param name="icon">Image whose sprite identifies the ship or drone.</param>
    /// <param name="tier">Returns the tier's colour, which tints the light.</param>
    public static SceneObject Stage(Image icon, Func<Color?> tier, LivePicture alive, LightBurst light)
    {
        var spotlight = Spotlight(-176f);
        return new SceneObject("stage")
        {
            UiRect.At(Align.Top, 0f, -104f, 420f, 416f),
            Kit.Picture("fx/pad", UiRect.Center(560f, 160f, y: -176f)),
            spotlight.With(new TierLight(spotlight.Require<Image>(), tier)),
            new SceneObject("living") { UiRect.Center(), alive, new Hovering(icon) },
            new SceneObject("light") { UiRect.Center(), light },
        };
    }

    /// <summary>Returns a cone of light that shines up from a landing pad.</summary>
    /// <param name="padY">Y position of the pad, relative to the centre of the parent.</param>
    public static SceneObject Spotlight(float padY) => new("cone")
    {
        UiRect.Center(560f, 537f, y: padY + 178f),
        new Image { Sprite = Art.Sprite("fx/cone"), Material = Material.Additive, BlocksTouches = false },
    };

    public static SceneObject PreviousButton() => Kit.RoundButton("icon/arrow_left", at: UiRect.At(Align.TopLeft, -8f, -270f, 80f, 84f));

    public static SceneObject NextButton() => Kit.RoundButton("icon/arrow_right", at: UiRect.At(Align.TopRight, 8f, -270f, 80f, 84f));

    public static SceneObject SkinsButton() => Kit.Button("skin", tone: Tone.Blue, at: UiRect.At(Align.TopRight, 8f, -8f, 160f, 64f), size: 27f);

    /// <summary>Returns the button that starts a test flight.</summary>
    public static SceneObject TryButton()
    {
        var button = Kit.Button("try", tone: Tone.Blue, at: UiRect.At(Align.TopRight, 8f, -80f, 160f, 64f), size: 27f);
        button.Active = Scenes.Exists(TryModeManager.SceneName);
        return button;
    }

    /// <summary>Returns the pill-shaped panel that shows how many upgrade items the player owns.</summary>
    public static SceneObject StockPill(params ReadOnlySpan<EngineObject?> parts) =>
        Kit.Panel("pill", UiRect.At(Align.TopLeft, 4f, -110f, 156f, 52f), parts);

    /// <summary>Returns the list of ships or drones along the lower edge of the page.</summary>
    public static (SceneObject Strip, SceneObject Cells, ScrollView Scroll) Strip()
    {
        var list = Kit.List(UiRect.Along(Align.Bottom, StripHeight, margin: -24f),
            new HorizontalLayout { Spacing = 12f, Padding = new Padding(24f, 14f, 24f, 12f), Align = Align.Left });
        var strip = new SceneObject("strip")
        {
            UiRect.Fill(),
            new SceneObject("shade")
            {
                UiRect.Along(Align.Bottom, StripHeight, margin: -24f), new Image { Color = Color.Hex("#060a26a8"), BlocksTouches = false },
            },
            list,
        };
        return (strip, list.Find("content")!, list.Require<ScrollView>());
    }

    /// <summary>Returns the cell of a ship or drone for the <see cref="Strip"/>.</summary>
    /// <param name="addSelection">Adds the components that show the selection.</param>
    public static CraftCell Cell(Action<SceneObject> addSelection)
    {
        var picture = Kit.Picture((Sprite?)null, UiRect.Fill(10f, 12f, 10f, 12f));
        var (tier, tierName) = (Kit.Picture("ui/tier_plate", UiRect.At(Align.TopLeft, -6f, 6f, 38f, 42f)), Kit.Text("", 24f, UiRect.Fill(2f)));
        var overlay = Kit.Mark("slot_grey", color: Color.Hex("#7a86b838"));
        var lockIcon = Kit.Picture("icon/lock", UiRect.At(Align.BottomRight, 5f, -3f, 42f, 42f));
        var cell = Kit.Panel("slot_blue", UiRect.Center(104f, 120f), picture, overlay);
        // Added first, so that the selection is drawn behind the tier and the lock.
        addSelection(cell);
        return new(cell.With(tier.With(tierName), lockIcon),
            picture.Require<Image>(), tierName.Require<Label>(), tier.Require<Image>(), lockIcon, overlay);
    }

    /// <summary>Returns a buy button that shows the item's price, or the level that must be completed first.</summary>
    public static ButtonBuyRequireLevel LevelPrice(string itemId, UiRect at, float size = 38f)
    {
        var button = Kit.PriceButton(itemId, at: at, size: size);
        var (price, face) = (button.Label(), button.Find("face")!);
        var level = Kit.Text(new UiText("clear level x", 0), size * 0.8f, UiRect.Fill(9f, 16f, 9f, 5f), Color.Hex("#ffd0c8"));
        level.Label().Wraps = false;
        level.Active = false;
        var levelButton = new ButtonBuyRequireLevel
        {
            textPrice = price, textRequireLevel = level.Localization(), greyEffect = button.Require<GreyEffect>(), button = button.Require<Button>(),
            listInactiveWhenNotEnoughRequired = [face],
        };
        button.With(level, levelButton);
        return levelButton;
    }

    /// <summary>Returns a button with a price in real money. The required level, if any, is shown above it.</summary>
    public static ButtonBuyRequireLevel StorePrice(UiRect at, float size)
    {
        var button = Kit.Button("", tone: Tone.Green, at: at, size: size).WithGreyEffect();
        var level = Kit.Text(
            new UiText("clear level x", 0), size * 0.55f, UiRect.Along(Align.Top, size * 0.7f, inset: -size * 0.5f), Color.Hex("#ffd0c8"));
        level.Active = false;
        var levelButton = new ButtonBuyRequireLevel
        {
            textPrice = button.Label(), textRequireLevel = level.Localization(),
            greyEffect = button.Require<GreyEffect>(), button = button.Require<Button>(),
        };
        button.With(level, levelButton);
        return levelButton;
    }

    /// <summary>Returns the header of an upgrade panel: an icon, a title, the level and a gauge.</summary>
    public static SceneObject[] UpgradeHead(string icon, UiText what, ProgressBar bar, Tone tone)
    {
        var gauge = Kit.Bar(bar, tone, UiRect.Along(Align.Top, 36f, inset: 74f));
        (gauge.Rect!.OffsetMin, gauge.Rect.OffsetMax) = (gauge.Rect.OffsetMin with { X = 96f }, gauge.Rect.OffsetMax with { X = -20f });
        var level = Kit.Text("", 27f, UiRect.At(Align.TopRight, -22f, -32f, 84f, 36f), Kit.Soft, Align.Right);
        bar.Text!.Object.Active = false;
        bar.Text = level.Require<Label>();
        return
        [
            Kit.Picture(icon, UiRect.At(Align.TopLeft, 14f, -34f, 76f, 76f)), gauge, level,
            Kit.Text(what, 32f, UiRect.At(Align.TopLeft, 98f, -30f, 124f, 40f), align: Align.Left),
        ];
    }

    /// <summary>Returns the header for unlocking a ship or drone. Set the ship's or drone's name through <c>Title</c>.</summary>
    /// <param name="note">Shown below the name while it is active.</param>
    public static (SceneObject Head, TextLabelLocalization Title) UnlockTitle(SceneObject? note = null)
    {
        var title = Kit.Text(new UiText("unlock x", ""), 40f);
        var name = Kit.Group("name", new UiRect(),
            new HorizontalLayout { Align = Align.Center, Spacing = 12f }, Kit.Picture("icon/lock", UiRect.Center(54f, 54f)), title);
        return (Kit.Group("title", UiRect.Along(Align.Top, 116f, inset: 10f, margin: 20f), new VerticalLayout { Align = Align.Center }, name, note),
            title.Localization());
    }

    public static SceneObject MaxLevel() => Kit.Text("max level", 36f, UiRect.Along(Align.Bottom, 82f, inset: 10f, margin: 24f), Kit.Gold);

    /// <summary>Plays an upgrade's sound and a burst of light.</summary>
    public static void Celebrate(LightBurst light)
    {
        UpgradeSound.Play();
        light.Play();
    }

    private sealed class TierLight(Image light, Func<Color?> tier) : Component
    {
        private const float Strength = 0.55f, Paleness = 0.25f;

        protected override void OnUpdate() => light.Color = Color.Lerp(tier() ?? Color.White, Color.White, Paleness).WithAlpha(Strength);
    }
}

/// <summary>A cell for a ship or drone, and the elements in it that are updated later.</summary>
internal sealed record CraftCell(SceneObject Cell, Image Picture, Label TierName, Image Tier, SceneObject Lock, SceneObject Overlay);
