using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Full-screen view with the lucky wheel.</summary>
public static class LuckyWheelLook
{
    private const float WheelY = 92f, FrameSize = 655f, DiscSize = 562f;

    internal static MenuEntry Entry => new("wheel", "item/wheel", () => ViewResources.Instance.OpenViewForce(LuckyWheelViewManager.ViewName))
    {
        Caption = () => LuckyWheelDI.IsHasSpinFree ? (UiText)$"<color=#8dff6a>{new UiText("free")}</color>" : "spin",
        Dot = new(() => LuckyWheelDI.IsHasSpinFree),
    };

    private static readonly Template<LuckyWheelItemUI> Slot = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Center(80f, 80f, y: 146f));
        var amount = Kit.Text("", 41f, UiRect.Center(114f, 50f, y: 217f));
        return Kit.Group("slot", UiRect.Center(), icon, amount,
            new LuckyWheelItemUI { imageIcon = icon.Require<Image>(), textAmount = amount.Label() });
    });

    [Template("View/lucky wheel")]
    public static readonly Template<LuckyWheelViewManager> View = new(() =>
    {
        var slots = Kit.Group("slots", UiRect.Center());
        var disc = new SceneObject("disc") { UiRect.Center(DiscSize, DiscSize, y: WheelY), Kit.Picture("ui/wheel", UiRect.Fill()), slots };
        var pointer = Kit.Picture("ui/wheel_pointer",
            new UiRect { Pivot = new(0.5f, 0.85f), SizeDelta = new(100f, 122f), AnchoredPosition = new(0f, WheelY + 347f) });
        var free = Kit.Button(new UiText("spin free x", ""), at: UiRect.At(Align.Bottom, 0f, 170f, 500f, 136f), size: 48f);
        var gems = Kit.PriceButton(GameItemIdCommon.gem, at: UiRect.At(Align.Bottom, 0f, 170f, 500f, 136f), size: 56f);
        var price = gems.Label();
        var spin = Kit.Text("spin", 56f);
        gems.Find("face")!.Add(spin);
        spin.SiblingIndex = 0;
        var ads = Kit.AdsButton("spin", at: UiRect.At(Align.Bottom, 0f, 56f, 360f, 104f), size: 38f);
        var left = Kit.Text("", 27f, UiRect.Fill(10f, 2f, 10f, 2f));
        var back = Kit.RoundButton("icon/back", at: UiRect.At(Align.TopLeft, 24f, -92f, 76f, 80f));
        var view = Kit.HiddenView(0.2f, 0.15f);
        return Kit.Cover("lucky wheel", CanvasOrder.Screen + 10, view,
            new RegisterViewQueue(),
            Sky.BuildStill("space_violet"),
            Kit.Picture("fx/rays", UiRect.Center(1700f, 1700f, y: WheelY), Color.Hex("#d9b8ff50")).With(new Turn { degreesPerSecond = 4f }),
            Kit.Picture("fx/glow", UiRect.Center(1000f, 1000f, y: WheelY), Color.Hex("#8f5aee90")),
            Kit.Text("lucky wheel", 52f, UiRect.At(Align.Top, 0f, -98f, 460f, 70f)),
            Kit.Picture("ui/wheel_stand", UiRect.Center(420f, 166f, y: WheelY - 315f)),
            disc,
            Kit.Picture("ui/wheel_frame", UiRect.Center(FrameSize, FrameSize, y: WheelY)).With(new ChaseLights()),
            Kit.Picture("ui/wheel_hub", UiRect.Center(164f, 164f, y: WheelY)), Kit.Picture("ui/star_full", UiRect.Center(76f, 76f, y: WheelY)),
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
                textSpinPriceGem = price,
                buttonSpinByGem = gems.Require<Button>(),
                buttonSpinFree = free.Require<Button>(),
                textButtonSpinFree = free.Label().Get<TextLabelLocalization>()!,
                buttonBack = back.Require<Button>(),
                buttonSpinByWatchAds = ads.Require<Button>(),
                textNumberSpinnedByAds = left.Label(),
                greyEffectButtonSpin = ads.Require<GreyEffect>(),
                diaQuay = disc,
                spinDuration = 4f,
                spinCurve = CreateSpinCurve(),
            }).BackTaps(back);
    });

    /// <summary>Returns the progress of a spin over time: a short acceleration, then a long slowdown.</summary>
    private static Curve CreateSpinCurve()
    {
        const int Steps = 256;
        const float AccelerationFraction = 0.07f;
        var distances = new float[Steps + 1];
        for (var i = 1; i <= Steps; i++)
        {
            var t = (i - 0.5f) / Steps;
            distances[i] = distances[i - 1]
                + (t < AccelerationFraction ? t / AccelerationFraction : MathF.Pow((1f - t) / (1f - AccelerationFraction), 1.9f));
        }
        return new Curve([.. distances.Select(x => x / distances[^1])]);
    }
}

/// <summary>Animates the lamps around the wheel: the odd and the even ones light up alternately.</summary>
internal sealed class ChaseLights : Component
{
    private const int LampCount = 20;
    private const float Radius = 285.5f, SwitchesPerSecond = 4f;

    private readonly SceneObject[] halves = [CreateHalf(0), CreateHalf(1)];

    protected override void OnWake() => Object.With(halves);

    protected override void OnUpdate()
    {
        var isFirst = (int)(Time.UnscaledNow * SwitchesPerSecond) % 2 == 0;
        (halves[0].Active, halves[1].Active) = (isFirst, !isFirst);
    }

    private static SceneObject CreateHalf(int lit)
    {
        var half = Kit.Group("lamps", UiRect.Center());
        for (var i = 0; i < LampCount; i++)
        {
            var at = Vector2.UnitY.Rotated(i * 360f / LampCount) * Radius;
            half.Add(i % 2 == lit
                ? Kit.Picture("fx/glow", UiRect.Center(84f, 84f, at.X, at.Y), Color.White)
                : Kit.Picture("ui/circle", UiRect.Center(22f, 22f, at.X, at.Y), Color.Hex("#a8500ab0")));
        }
        return half;
    }
}

/// <summary>Animates the pointer of the wheel: each passing slot pushes it aside, with a ticking sound.</summary>
internal sealed class FlickedPointer(Transform disc) : Component
{
    private const float DegreesPerSlot = 36f, PushedDegrees = 16f, ReturnSpeed = 14f;
    private static readonly SoundData TickSound = new("UI", "Wheel Tick");

    private int lastSlot;

    protected override void OnUpdate()
    {
        var slot = (int)MathF.Floor(disc.LocalRotation / DegreesPerSlot + 0.5f);
        Transform.LocalRotation *= MathF.Max(0f, 1f - ReturnSpeed * Time.UnscaledDelta);
        if (slot == lastSlot) return;
        // Push the pointer only if the wheel has rotated. If it has moved by more than two slots, it was set to a new position.
        if (slot == lastSlot + 1 || slot == lastSlot + 2)
        {
            Transform.LocalRotation = -PushedDegrees;
            TickSound.Play();
        }
        lastSlot = slot;
    }
}
