namespace Vantoria.Content;

/// <summary>The loading screen between two scenes.</summary>
public static class Loading
{
    /// <summary>Minimum duration of a load in seconds, so that the loading screen does not flicker.</summary>
    private const float MinSeconds = 0.25f;

    [Template("Nimbrel/SceneTransitioner")]
    public static readonly Template<SceneTransitioner> View = new(() => Build(isDefault: true));

    /// <summary>Fallback loading screen, used if the settings of <see cref="SceneTransitioner"/> do not name one.</summary>
    [Template("Nimbrel/SceneTransitionerSample")]
    public static readonly Template<SceneTransitioner> Sample = new(() => Build(isDefault: false));

    private static SceneObject Build(bool isDefault)
    {
        var background = new Image { Sprite = Art.Sprite("background/space_indigo"), BlocksTouches = true, IsSky = true };
        var hint = Kit.Text("", 28f, UiRect.Along(Align.Bottom, 90f, inset: 205f, margin: 70f), Kit.Soft);
        var bar = new ProgressBar { Format = "{2}%", Seconds = 0.2f };
        var progress = Kit.Bar(bar, Tone.Amber, UiRect.At(Align.Bottom, 0f, 140f, 520f, 44f));
        var view = Kit.HiddenView(0.25f, 0.35f);
        return Kit.Cover("loading", CanvasOrder.Loading, view,
            new SceneTransitioner
            {
                m_isDefault = isDefault,
                m_minDuration = MinSeconds,
                viewAnimAttached = view,
                m_progressor = bar,
                m_mainBackground = background,
                m_textHint = hint.Require<Label>(),
                m_listDeactiveWhenWaitSceneActivation = [progress],
            },
            new SceneObject("background") { UiRect.Center(720f, 1440f), background },
            new SceneObject("stars") { UiRect.Fill(), new StarFlight() },
            new SceneObject("flight") { UiRect.Fill(), new SwayingShip() },
            Kit.Picture("ui/logo", UiRect.At(Align.Top, 0f, -90f, 560f, 233f)),
            new SceneObject("shade")
            {
                UiRect.Along(Align.Bottom, 420f), new Image { Sprite = Art.Sprite("ui/shade_bottom"), BlocksTouches = false }
            },
            hint,
            progress);
    }

    /// <summary>Animates the ship on the loading screen, in real time like the rest of the screen.</summary>
    private sealed class SwayingShip : Component
    {
        private readonly List<SceneObject> flames = [Flame(-33f), Flame(33f)];
        private readonly SceneObject ship = new("ship") { UiRect.Center(220f, 260f, y: 10f) };

        protected override void OnWake()
        {
            ship.With([.. flames, Kit.Picture("ship/ship_1", UiRect.Fill())]);
            ship.Transform.LocalScale = new Vector2(1.15f);
            Object.Add(ship);
        }

        protected override void OnUpdate()
        {
            var now = Time.UnscaledNow;
            ship.Rect!.AnchoredPosition = new Vector2(MathF.Sin(now * 0.9f) * 16f, 10f + MathF.Sin(now * 1.7f) * 14f);
            ship.Transform.LocalRotation = -MathF.Cos(now * 0.9f) * 3f;
            for (var i = 0; i < flames.Count; i++)
                flames[i].Transform.LocalScale = new Vector2(1f + 0.08f * MathF.Sin(now * 47f + i), 1.05f + 0.16f * MathF.Sin(now * 31f + i * 2f));
        }

        private static SceneObject Flame(float x) => new("flame")
        {
            new UiRect { Pivot = new Vector2(0.5f, 0.96f), AnchoredPosition = new Vector2(x, -106f), Size = new Vector2(36f, 110f) },
            new Image { Sprite = Art.Sprite("fx/flame_cyan"), Material = Material.Additive, BlocksTouches = false },
        };
    }
}
