using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>The lucky wheel, which covers the whole screen.</summary>
public static class LuckyWheelLook
{
    private const float Y = 92f, Frame = 655f, Disc = 562f;

    internal static MenuEntry Entry => new("wheel", "item/wheel", () => ViewResources.Instance.OpenViewForce(LuckyWheelViewManager.ViewName))
    {
        Caption = () => LuckyWheelDI.IsHasSpinFree ? (UiText)$"<color=#8dff6a>{new UiText("free")}</color>" : "spin",
        Dot = new(() => LuckyWheelDI.IsHasSpinFree),
    };

    private static readonly Template<LuckyWheelItemUI> Slot = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Center(80f, 80f, y: 150f));
        var amount = Kit.Text("", 34f, UiRect.Center(130f, 44f, y: 219f));
        return Kit.Group("slot", UiRect.Center(), icon, amount,
            new LuckyWheelItemUI { imageIcon = icon.Require<Image>(), textAmount = amount.Label() });
    });

    [Template("View/lucky wheel")]
    public static readonly Template<LuckyWheelViewManager> View = new(() =>
    {
        var slots = Kit.Group("slots", UiRect.Center());
        var disc = new SceneObject("disc") { UiRect.Center(Disc, Disc, y: Y), Kit.Picture("ui/wheel", UiRect.Fill()), slots };
        var pointer = Kit.Picture("ui/wheel_pointer",
            new UiRect { Pivot = new(0.5f, 0.85f), SizeDelta = new(100f, 122f), AnchoredPosition = new(0f, Y + 347f) });
        var free = Kit.Button(new UiText("spin free x", ""), at: UiRect.At(Align.Bottom, 0f, 170f, 500f, 136f), size: 48f);
        var gems = Kit.PriceButton(GameItemIdCommon.gem, at: UiRect.At(Align.Bottom, 0f, 170f, 500f, 136f), size: 56f);
        var ads = Kit.AdsButton("spin", at: UiRect.At(Align.Bottom, 0f, 56f, 360f, 104f), size: 38f);
        var left = Kit.Text("", 25f, UiRect.Fill(10f, 2f, 10f, 2f));
        var back = Kit.RoundButton("icon/back", at: UiRect.At(Align.TopLeft, 24f, -92f, 76f, 80f));
        var view = Kit.HiddenView(0.2f, 0.15f);
        return Kit.Cover("lucky wheel", CanvasOrder.Screen + 10, view,
            new RegisterViewQueue(),
            Sky.Behind("space_violet"),
            Kit.Picture("fx/rays", UiRect.Center(1700f, 1700f, y: Y), Color.Hex("#d9b8ff50")).With(new Turn { degreesPerSecond = 4f }),
            Kit.Picture("fx/glow", UiRect.Center(1000f, 1000f, y: Y), Color.Hex("#8f5aee90")),
            Kit.Text("lucky wheel", 52f, UiRect.At(Align.Top, 0f, -98f, 460f, 70f)),
            Kit.Picture("ui/wheel_stand", UiRect.Center(420f, 166f, y: Y - 315f)),
            disc,
            Kit.Picture("ui/wheel_frame", UiRect.Center(Frame, Frame, y: Y)).With(new ChaseLights()),
            Kit.Picture("ui/wheel_hub", UiRect.Center(164f, 164f, y: Y)), Kit.Picture("ui/star_full", UiRect.Center(76f, 76f, y: Y)),
            pointer.With(new FlickedPointer(disc.Transform)),
            free, gems, ads, Kit.Panel("pill", UiRect.At(Align.Bottom, 162f, 136f, 86f, 40f), left),
            Kit.RoundButton("icon/info", () => ViewResources.Instance.OpenViewForce(LuckyWheelInfoViewManager.ViewName),
                at: UiRect.At(Align.TopRight, -24f, -92f, 76f, 80f)),
            back,
            new LuckyWheelViewManager
            {
                viewAnim = view,
                itemUiContainer = slots,
                itemUiTemplate = Slot,
                textSpinPriceGem = gems.Label(),
                buttonSpinByGem = gems.Require<Button>(),
                buttonSpinFree = free.Require<Button>(),
                textButtonSpinFree = free.Label().Get<TextLabelLocalization>()!,
                buttonBack = back.Require<Button>(),
                buttonSpinByWatchAds = ads.Require<Button>(),
                textNumberSpinnedByAds = left.Label(),
                greyEffectButtonSpin = ads.Require<GreyEffect>(),
                diaQuay = disc,
                spinDuration = 4f,
                spinCurve = Push(),
            }).BackTaps(back);
    });

    /// <summary>Returns the progress of a spin over time: a short acceleration, then a long slowdown.</summary>
    private static Curve Push()
    {
        const int Steps = 256;
        const float Pushed = 0.07f;
        var way = new float[Steps + 1];
        for (var i = 1; i <= Steps; i++)
        {
            var t = (i - 0.5f) / Steps;
            way[i] = way[i - 1] + (t < Pushed ? t / Pushed : MathF.Pow((1f - t) / (1f - Pushed), 1.9f));
        }
        return new Curve([.. way.Select(x => x / way[^1])]);
    }
}

/// <summary>Animates the lamps around the wheel: every second one is lit, and the two halves alternate.</summary>
internal sealed class ChaseLights : Component
{
    private const int Lamps = 20;
    private const float Radius = 285.5f, TurnsPerSecond = 4f;

    private readonly SceneObject[] turns = [Half(0), Half(1)];

    protected override void OnWake() => Object.With(turns);

    protected override void OnUpdate()
    {
        var isFirst = (int)(Time.UnscaledNow * TurnsPerSecond) % 2 == 0;
        (turns[0].Active, turns[1].Active) = (isFirst, !isFirst);
    }

    private static SceneObject Half(int lit)
    {
        var half = Kit.Group("lamps", UiRect.Center());
        for (var i = 0; i < Lamps; i++)
        {
            var at = Vector2.UnitY.Rotated(i * 360f / Lamps) * Radius;
            half.Add(i % 2 == lit
                ? Kit.Picture("fx/glow", UiRect.Center(84f, 84f, at.X, at.Y), Color.White)
                : Kit.Picture("ui/circle", UiRect.Center(22f, 22f, at.X, at.Y), Color.Hex("#a8500ab0")));
        }
        return half;
    }
}

/// <summary>Animates the pointer of the wheel: each passing slot pushes it aside with a click.</summary>
internal sealed class FlickedPointer(Transform disc) : Component
{
    private const float Slot = 36f, Bent = 16f, Back = 14f;
    private static readonly SoundData Ticks = new("UI", "Wheel Tick");

    private int slot;

    protected override void OnUpdate()
    {
        var now = (int)MathF.Floor(disc.LocalRotation / Slot + 0.5f);
        Transform.LocalRotation *= MathF.Max(0f, 1f - Back * Time.UnscaledDelta);
        if (now == slot) return;
        // No click if the wheel's angle was set instead of turned.
        if (now == slot + 1 || now == slot + 2)
        {
            Transform.LocalRotation = -Bent;
            Ticks.Play();
        }
        slot = now;
    }
}
