using HouseAds;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.UI;

namespace Vantoria.Content;

/// <summary>The ship or product that a house ad advertises.</summary>
/// <param name="Art">Name of the sprite.</param>
/// <param name="Space">Name of the background's sprite.</param>
internal sealed record HouseOffer(string Art, UiText Title, UiText Line, string Space, Tone Tone)
{
    private static readonly string[] Spaces = ["space_blue", "space_violet", "space_teal", "space_indigo", "space_crimson"];
    private static readonly Tone[] Tones = [Tone.Amber, Tone.Violet];

    /// <summary>Advertised products that are always available in the shop.</summary>
    private static readonly HouseOffer[] Goods =
        [new("item/gem_6", "gems", "ad pack", "space_indigo", Tone.Violet), new("item/pass", "campaign pass", "ad pass", "space_blue", Tone.Amber)];

    private static int nextIndex;

    public bool IsShip => Art.StartsWith("ship/", StringComparison.Ordinal);

    /// <summary>Returns the next offer. Skips ships that the player owns, and packs that are not for sale.</summary>
    public static HouseOffer GetNext()
    {
        var isPlayerKnown = SaveGame.IsDefaultLoggedIn;
        List<HouseOffer> all = [.. isPlayerKnown ? GetAvailablePacks() : [], .. Goods];
        for (var i = 2; i <= 10; i++)
            if (!isPlayerKnown || !ShipDI.IsShipUnlocked($"ship_{i}")) all.Insert(Math.Min(all.Count, (i - 2) * 2), ForShip(i));
        // The first offer changes with each start of the game.
        return all[(nextIndex++ + (isPlayerKnown ? OpenGameDI.NumberOfTimeOpenGame : 0)) % all.Count];
    }

    private static IEnumerable<HouseOffer> GetAvailablePacks()
    {
        foreach (var group in (PackGroup[])[PackGroup.Starter, PackGroup.Sale, PackGroup.HotSale])
            if (group.Available is { PackId: var id } && Shop.PackPicture.FindArt(id) is { } art)
                yield return new(art, new UiText(id, TextGroup.Name), "ad pack", "space_violet", Tone.Amber);
    }

    private static HouseOffer ForShip(int i) => new(
        $"ship/ship_{i}", new UiText($"ship_{i}", TextGroup.Name), i % 2 == 0 ? "ad ship" : "ad ship 2",
        Spaces[i % Spaces.Length], Tones[i % Tones.Length]);
}

/// <summary>House ads for the game's own ships and products. A label distinguishes them from third-party ads.</summary>
public static class HouseAdViewsLook
{
    [Template("House Ads/Full Screen")]
    public static readonly Template<HouseAdView> FullScreen = new(() =>
    {
        var offer = HouseOffer.GetNext();
        var veil = new UiGroup();
        var close = Kit.RoundButton("icon/close", tone: Tone.Red, at: UiRect.At(Align.TopRight, -24f, -24f, 84f, 88f));
        var seconds = Kit.Text("", 30f, UiRect.Fill(20f, 4f, 20f, 4f));
        var countdown = Kit.Panel("pill", UiRect.At(Align.TopLeft, 24f, -36f, 290f, 60f), seconds);
        var view = new HouseAdView
        {
            veil = veil, buttonClose = close.Require<Button>(), countdown = countdown, textCountdown = seconds.Require<Label>()
        };
        return new SceneObject("house ad")
        {
            new Canvas { Order = CanvasOrder.Ads }, veil,
            view, new BackableCallMethod { backMethod = { () => view.CloseUnlessRewardPending() } },
            new SceneObject("space") { UiRect.Fill(), new Image { Sprite = Art.Sprite($"background/{offer.Space}") } },
            Stage(offer),
            countdown,
            close,
            SenderLabel(UiRect.At(Align.Bottom, 0f, 40f, 540f, 72f)),
        };
    });

    [Template("House Ads/Banner")]
    public static readonly Template<HouseBannerView> Banner = new(() =>
    {
        var offer = HouseOffer.GetNext();
        var strip = UiRect.At(Align.Bottom, width: 640f, height: 100f);
        var button = new Button();
        var picture = Kit.Picture(offer.Art, UiRect.At(Align.Left, 16f, 0f, 92f, 92f));
        return new SceneObject("house banner")
        {
            new Canvas { Order = CanvasOrder.Banner },
            new HouseBannerView { strip = strip, button = button },
            new SceneObject("strip")
            {
                strip, new Image { Sprite = Art.Sprite("ui/panel") }, button, new ButtonClickEffect_Scale { pointerDownScale = 0.98f },
                picture.With(new Swing { Degrees = 9f }),
                Kit.Text(offer.Title, 36f, UiRect.Fill(120f, 42f, 90f, 8f), Kit.Gold, Align.Left),
                Kit.Text("house ad", 24f, UiRect.Fill(120f, 10f, 90f, 58f), Kit.Soft, Align.Left),
                Kit.Picture("icon/arrow_right", UiRect.At(Align.Right, -24f, 0f, 44f, 44f)),
            },
        };
    });

    private static SceneObject Stage(HouseOffer offer)
    {
        var size = offer.IsShip ? new Vector2(374f, 442f) : new Vector2(440f, 385f);
        var hero = Kit.Group("hero", UiRect.Center(size.X, size.Y), Kit.Picture(offer.Art, UiRect.Fill()));
        if (offer.IsShip) hero.With(Flame(-56f), Flame(56f));
        var rays = Light("fx/rays", 1150f, offer.Tone == Tone.Violet ? new Color(0.75f, 0.5f, 1f, 0.5f) : new Color(1f, 0.8f, 0.4f, 0.45f));
        var title = Kit.Panel(offer.Tone == Tone.Violet ? "ribbon_violet" : "ribbon_amber", UiRect.Center(560f, 130f, y: -245f),
            Kit.Text(offer.Title, 62f, UiRect.Fill(64f, 26f, 64f, 12f)));
        var line = Kit.Text(offer.Line, 40f, UiRect.Center(640f, 60f, y: -360f));
        return Kit.Group("stage", UiRect.Fill(), new HouseAdAnimation(hero, rays, title, line),
            Stars("background/stars_far", 120f), Stars("background/stars_near", 420f),
            rays, Light("fx/glow", 760f, new Color(0.5f, 0.7f, 1f, 0.6f)), hero, title, line);
    }

    /// <summary>Returns the label that marks the view as a house ad.</summary>
    private static SceneObject SenderLabel(UiRect at) => Kit.Panel("pill", at,
        Kit.Picture("ui/app_icon", UiRect.At(Align.Left, 14f, 1f, 52f, 52f)),
        Kit.Text("house ad", 28f, UiRect.Fill(78f, 6f, 24f, 6f), Kit.Soft));

    private static SceneObject Light(string art, float size, Color color) => new(art)
    {
        UiRect.Center(size, size, y: 130f),
        new Image { Sprite = Art.Sprite(art), Material = Material.Additive, Color = color, BlocksTouches = false },
    };

    private static SceneObject Stars(string art, float speed)
    {
        var sprite = Art.Sprite(art);
        return new SceneObject(art)
        {
            UiRect.At(Align.Bottom, 0f, 0f, 720f, FrameRenderer.ReferenceSize.Y + sprite.PixelSize.Y),
            new Image { Sprite = sprite, Tiled = true, BlocksTouches = false }, new Falling(sprite.PixelSize.Y, speed),
        };
    }

    private static SceneObject Flame(float x) => new("flame")
    {
        new UiRect { Pivot = new Vector2(0.5f, 0.96f), AnchoredPosition = new Vector2(x, -182f), Size = new Vector2(60f, 180f) },
        new Image { Sprite = Art.Sprite("fx/flame_cyan"), Material = Material.Additive, BlocksTouches = false }, new Flicker(),
    };
}

/// <summary>Animates the picture, title and text of a house ad.</summary>
internal sealed class HouseAdAnimation(SceneObject hero, SceneObject rays, SceneObject title, SceneObject line) : Component
{
    private const float HoverY = 130f;
    private const float ArrivalSeconds = 0.8f;

    private static readonly SoundData ArrivalSound = new("UI", "Reveal Rare");

    private float startTime;

    protected override void OnStart()
    {
        startTime = Time.UnscaledNow;
        ArrivalSound.PlayIfNotInFrame();
        hero.Rect!.AnchoredPosition = new Vector2(0f, -1000f);
        hero.Rect!.DoAnchorMoveY(HoverY, ArrivalSeconds).SetEase(Ease.OutBack).SetUnscaled();
        PopUp(title, ArrivalSeconds * 0.7f);
        PopUp(line, ArrivalSeconds);
    }

    protected override void OnUpdate()
    {
        var now = Time.UnscaledNow - startTime;
        rays.Transform.LocalRotation = now * 12f;
        if (now < ArrivalSeconds) return;
        now -= ArrivalSeconds;
        hero.Rect!.AnchoredPosition = new Vector2(MathF.Sin(now * 1.1f) * 26f, HoverY + MathF.Sin(now * 1.9f) * 18f);
        hero.Transform.LocalRotation = -MathF.Sin(now * 1.1f) * 5f;
    }

    private static void PopUp(SceneObject part, float delay)
    {
        part.Transform.LocalScale = Vector2.Zero;
        part.Transform.DoScale(1f, 0.35f).SetEase(Ease.OutBack).SetDelay(delay).SetUnscaled();
    }
}

/// <summary>Scrolls a repeating pattern downwards endlessly.</summary>
internal sealed class Falling(float period, float speed) : Component
{
    protected override void OnUpdate() => Object.Rect!.AnchoredPosition = new Vector2(0f, -(Time.UnscaledNow * speed % period));
}

/// <summary>Makes an engine flame flicker.</summary>
internal sealed class Flicker : Component
{
    protected override void OnUpdate() =>
        Transform.LocalScale = new Vector2(1f + 0.08f * MathF.Sin(Time.UnscaledNow * 47f), 1.05f + 0.16f * MathF.Sin(Time.UnscaledNow * 31f));
}

/// <summary>Rotates an object back and forth.</summary>
internal sealed class Swing : Component
{
    public required float Degrees;

    protected override void OnUpdate() => Transform.LocalRotation = MathF.Sin(Time.UnscaledNow * 2.4f) * Degrees;
}
