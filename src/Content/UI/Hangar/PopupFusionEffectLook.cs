namespace Vantoria.Content.UI;

/// <summary>Builds the screen that animates the fusion of stones and shows whether it succeeded.</summary>
public static class PopupFusionEffectLook
{
    /// <summary>Scale of the animation. At full size, the stones' flight path would be wider than the screen.</summary>
    private const float EffectScale = 0.75f;

    private const float CellSize = PopupFusionEvolutionStoneLook.SlotSize / EffectScale;

    private static readonly Vector2 ResultPosition = new(0f, 60f);

    private static readonly Template<Image> FlyingCell = new(() => new SceneObject("material")
    {
        UiRect.Center(CellSize, CellSize), new Image { KeepsAspect = true, BlocksTouches = false },
    });

    private static readonly Template<SimpleLightningUI> Bolt = new(() => new SceneObject("bolt")
    {
        new UiRect { Pivot = new Vector2(0f, 0.5f), Size = new Vector2(100f, 70f) }, new SimpleLightningUI(), new Flicker(),
    });

    [Template("View/popup fusion effect")]
    public static readonly Template<PopupFusionEffect> View = new(() =>
    {
        var (content, bolts, burst) = (UiRect.Fill(), new SceneObject("lightning") { UiRect.Fill() }, new LightBurst { Reach = 380f, Sparks = 40 });
        var (won, wonItem, wonClose) = Outcome("fusion success", "ribbon_amber", "#ffb040");
        var (lost, lostItem, lostClose) = Outcome("fusion failed", "ribbon_red", "#c01840");
        lostItem.Icon().Sprite = Art.Sprite("item/failed");
        var view = Kit.HiddenView(0.25f, 0.2f);
        var flight = Kit.Group("flight", UiRect.Fill(), bolts,
            new SceneObject("materials") { content }, new SceneObject("burst") { UiRect.Center(), burst });
        flight.Transform.LocalScale = new Vector2(EffectScale);
        return Kit.Cover("fusion effect", CanvasOrder.Popup + 10, view,
            new RegisterViewQueue(),
            new PopupFusionEffect
            {
                viewAnim = view,
                content = content,
                cellTemplate = FlyingCell,
                moveToCenterEase = Ease.InQuart,
                explosionVfx = position =>
                {
                    burst.Play(position);
                    RiseFrom(position, wonItem.Parent!);
                    RiseFrom(position, lostItem.Parent!);
                },
                lightningVfxContainer = bolts,
                lightningVfxTemplate = Bolt,
                successPanel = won, itemSuccess = wonItem, imageItemIcon = wonItem.Icon(), buttonClose_Success = wonClose,
                failedPanel = lost, itemFailed = lostItem, buttonClose_Failed = lostClose,
            },
            new SceneObject("shade") { UiRect.Fill(-20f), new Image { Color = Color.Hex("#05081ee8") } },
            flight,
            won, lost);
    });

    /// <summary>Moves the result from the explosion up to its place.</summary>
    private static void RiseFrom(Vector2 explosion, SceneObject result)
    {
        result.Transform.LocalPosition = explosion * EffectScale;
        result.Transform.DoLocalMove(ResultPosition, 0.5f).SetEase(Ease.InOutQuad).SetUnscaled();
    }

    private static (SceneObject Panel, SceneObject Item, Button Close) Outcome(string textKey, string ribbon, string light)
    {
        var item = Kit.Group("item", UiRect.Center(300f, 300f), Kit.Picture((Sprite?)null, UiRect.Fill()));
        var close = Kit.Button("ok", at: UiRect.At(Align.Bottom, 0f, 190f, 300f, 110f), size: 44f);
        var panel = Kit.Group(textKey, UiRect.Fill(),
            Kit.Group("result", UiRect.Center(0f, 0f),
                Kit.Light("glow", UiRect.Center(1300f, 1300f), Color.Hex(light).WithAlpha(0.5f)),
                Kit.Light("rays", UiRect.Center(1600f, 1600f), Color.Hex(light).WithAlpha(0.4f), 9f),
                item),
            Kit.Panel(ribbon, UiRect.Center(540f, 118f, y: 330f), Kit.Title(textKey, 44f, UiRect.Fill(50f, 22f, 50f, 4f))),
            close);
        panel.Active = false;
        return (panel, item, close.Require<Button>());
    }

    /// <summary>A lightning bolt whose sprite changes many times per second.</summary>
    private sealed class Flicker : Component
    {
        private const float StrikesPerSecond = 18f, Thickness = 90f;

        private static readonly Sprite[] Bolts = [.. Enumerable.Range(1, 4).Select(i => Art.Sprite($"fx/lightning_{i}"))];

        private readonly Image picture = new() { Material = Nimbrel.Engine.Material.Additive, Color = Color.Hex("#9fd0ff"), BlocksTouches = false };

        protected override void OnWake()
        {
            var bolt = new SceneObject("strike") { UiRect.Center(Thickness, Thickness), picture };
            Object.Add(bolt);
            // The sprites show vertical bolts, so rotate them to be horizontal.
            bolt.Transform.LocalRotation = -90f;
        }

        // Until its first update, a bolt has no sprite and is in the wrong place.
        protected override void OnEnabled() => picture.Enabled = false;

        protected override void OnUpdate()
        {
            picture.Enabled = true;
            picture.Sprite = Bolts[((int)(Time.Now * StrikesPerSecond) + Object.SiblingIndex) % Bolts.Length];
            picture.Rect.Size = new Vector2(Thickness, Object.Rect!.Width);
        }
    }
}
