using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.Shop;

/// <summary>UI elements and sizes shared by all offer popups.</summary>
internal static class OfferParts
{
    public const float Width = 648f;

    private static readonly Color Ray = Color.Hex("#ffe9a8");

    /// <summary>Returns a cell template for the items in a pack.</summary>
    public static Template<IconAmountUI> Cell(float width, float height) => new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Fill(12f, 52f, 12f, 10f));
        var amount = Kit.Text("", 30f, UiRect.Along(Align.Bottom, 42f, inset: 10f, margin: 16f));
        return Kit.Panel("slot_blue", UiRect.Center(width, height), new LayoutItem { MinWidth = 100f, MaxWidth = width }, icon, amount,
            new IconAmountUI { imageIcon = icon.Require<Image>(), textAmount = amount.Require<Label>() });
    });

    /// <param name="title">Created with <see cref="Title"/>.</param>
    public static SceneObject Popup(float height, SceneObject title, params ReadOnlySpan<EngineObject?> parts)
    {
        var view = Kit.PopupView();
        var window = new SceneObject("offer")
        {
            UiRect.Center(Width, height, y: -10f),
            Kit.Picture("fx/rays", UiRect.Center(1700f, 1700f), Color.Hex("#b070ff50")).With(new Turn { degreesPerSecond = 4f }),
            Kit.Panel("card_violet", UiRect.Fill()),
        };
        return Kit.Popup(view, window.With(parts).With(
            Kit.Panel("ribbon_violet", UiRect.At(Align.Top, 0f, 46f, 520f, 116f), title),
            Kit.RoundButton("icon/close", view.Close, Tone.Red, UiRect.At(Align.TopRight, 22f, 22f, 76f, 80f)).Named("close")));
    }

    public static SceneObject Title() => Kit.Title(new UiText("starter_pack_1", TextGroup.Name), 50f, UiRect.Fill(84f, 24f, 84f, 6f));

    /// <summary>Returns a brightly lit panel that displays the items on offer.</summary>
    public static SceneObject Stage(UiRect at, string light, params ReadOnlySpan<EngineObject?> parts) => Kit.Panel("panel_inner", at,
        new SceneObject("light")
        {
            UiRect.Fill(5f), new Mask(),
            Kit.Picture("fx/glow", UiRect.Center(1100f, 1000f), Color.Hex(light)),
            Kit.Picture("fx/rays", UiRect.Center(1050f, 1050f), Ray.WithAlpha(0.42f)).With(new Turn { degreesPerSecond = 5f }),
        }).With(parts);

    /// <summary>Returns light rays for the left end of a violet card.</summary>
    /// <param name="center">Distance of the rays' centre from the left edge.</param>
    /// <param name="parts">Lights behind the rays.</param>
    public static SceneObject CardLight(float center, params ReadOnlySpan<EngineObject?> parts) => new SceneObject("light")
    {
        UiRect.Fill(9f, 18f, 9f, 9f), new Mask(),
    }.With(parts).With(Kit.Picture("fx/rays", UiRect.At(Align.Left, center - 260f, 0f, 520f, 520f), Ray.WithAlpha(0.45f)));

    /// <summary>Returns a tag with a pack's discount in percent.</summary>
    public static SceneObject Discount(Func<string> packId, UiRect at, float size)
    {
        var text = Kit.Text("", size, UiRect.Fill(4f));
        return Kit.Picture("ui/tag_sale", at).With(text, new Wobble(),
            new AutoRefresh(() => text.Label().Text = $"-{ShopPackIapTable.GetRowById(packId())?.DiscountPercent}%"));
    }

    /// <summary>Returns the crossed-out old price, and the buy button with the current one.</summary>
    public static (SceneObject Old, SceneObject Buy) Price(float bottom)
    {
        var buy = Kit.Button("", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, bottom, 436f, 138f), size: 72f);
        return (Kit.CrossedOut("", UiRect.At(Align.Bottom, 0f, bottom + 146f, 150f, 52f), 40f), buy);
    }
}

/// <summary>Wobbles briefly every three seconds, to attract attention.</summary>
internal sealed class Wobble : Component
{
    protected override void OnUpdate()
    {
        var now = Time.UnscaledNow % 3f;
        Transform.LocalRotation = 8f + (now < 0.6f ? MathF.Sin(now * 31.4f) * 9f * (1f - now / 0.6f) : 0f);
    }
}
