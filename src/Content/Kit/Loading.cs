using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content;

/// <summary>What the player sees between two scenes: a ship on its way through the stars, a hint, and how far the next scene is.</summary>
public static class Loading
{
    [Template("Nimbrel/SceneTransitioner")]
    public static readonly Template<SceneTransitioner> View = new(() => Build(isDefault: true));

    /// <summary>For a game that names no loading view of its own.</summary>
    [Template("Nimbrel/SceneTransitionerSample")]
    public static readonly Template<SceneTransitioner> Sample = new(() => Build(isDefault: false));

    private static SceneObject Build(bool isDefault)
    {
        var background = new Image { Sprite = Art.Sprite("background/space_indigo"), TakesTouches = true };
        var hint = Kit.Text("", 28f, UiRect.Along(Align.Bottom, 90f, inset: 205f, margin: 70f), Kit.Soft);
        var bar = new ProgressBar { Format = "{2}%", Seconds = 0.2f };
        var progress = Kit.Bar(bar, Tone.Amber, UiRect.At(Align.Bottom, 0f, 140f, 520f, 44f));
        var view = new ViewAnimTween
        {
            OpenDuration = 0.25f,
            CloseDuration = 0.35f,
            FirstAction = new() { actionType = FirstAction.ActionType.CloseInstant, fireEvent = false },
        };
        return new SceneObject("loading")
        {
            new Canvas { Order = CanvasOrder.Loading },
            new GroupAlpha { Alpha = 0f },
            new FadeProvider(),
            view,
            new SceneTransitioner
            {
                m_isDefault = isDefault,
                viewAnimAttached = view,
                m_progressor = bar,
                m_mainBackground = background,
                m_textHint = hint.Need<Label>(),
                m_listDeactiveWhenWaitSceneActivation = [progress],
            },
            new SceneObject("background") { UiRect.Center(720f, 1440f), background },
            new Flight(),
            Kit.Picture("ui/logo", UiRect.At(Align.Top, 0f, -90f, 560f, 233f)),
            new SceneObject("shade") { UiRect.Along(Align.Bottom, 420f), new Image { Sprite = Art.Sprite("ui/shade_bottom"), TakesTouches = false } },
            hint,
            progress,
        };
    }

    /// <summary>Lets the stars fly past a ship. It moves in real time, as the whole view does.</summary>
    private sealed class Flight : Component
    {
        private const float FarSpeed = 90f;
        private const float NearSpeed = 260f;
        private const float StreakSpeed = 1700f;

        private readonly SceneObject far = Stars("background/stars_far");
        private readonly SceneObject near = Stars("background/stars_near");
        private readonly List<SceneObject> streaks = [.. Enumerable.Range(0, 7).Select(_ => Streak())];
        private readonly List<SceneObject> flames = [Flame(-33f), Flame(33f)];
        private readonly SceneObject ship = new("ship") { UiRect.Center(220f, 260f, y: 10f) };

        protected override void OnWake()
        {
            ship.With([.. flames, Kit.Picture("ship/ship_1", UiRect.Fill())]);
            ship.Transform.LocalScale = new Vector2(1.15f);
            var sky = new SceneObject("sky") { UiRect.Fill() }.With([far, near, .. streaks, ship]);
            Object.Add(sky);
            sky.SiblingIndex = 1;
        }

        protected override void OnUpdate()
        {
            var now = Time.UnscaledNow;
            Move(far, now * FarSpeed);
            Move(near, now * NearSpeed);
            for (var i = 0; i < streaks.Count; i++)
            {
                // Each at a pace and a place of its own, which changes each time it comes round.
                var way = now * StreakSpeed * (0.7f + i * 0.09f) + i * 531f;
                var round = MathF.Floor(way / 2200f);
                streaks[i].Rect!.AnchoredPosition = new Vector2((round * 197f + i * 131f) % 680f - 340f, 1100f - way % 2200f);
            }
            ship.Rect!.AnchoredPosition = new Vector2(MathF.Sin(now * 0.9f) * 16f, 10f + MathF.Sin(now * 1.7f) * 14f);
            ship.Transform.LocalRotation = -MathF.Cos(now * 0.9f) * 3f;
            for (var i = 0; i < flames.Count; i++)
                flames[i].Transform.LocalScale = new Vector2(1f + 0.08f * MathF.Sin(now * 47f + i), 1.05f + 0.16f * MathF.Sin(now * 31f + i * 2f));
        }

        private static void Move(SceneObject stars, float way) =>
            stars.Rect!.AnchoredPosition = new Vector2(0f, -(way % stars.Need<Image>().Sprite!.PixelSize.Y));

        private static SceneObject Stars(string art)
        {
            var sprite = Art.Sprite(art);
            return new SceneObject(art)
            {
                UiRect.At(Align.Bottom, 0f, 0f, 720f, Picture.ReferenceSize.Y + sprite.PixelSize.Y),
                new Image { Sprite = sprite, Tiled = true, TakesTouches = false },
            };
        }

        private static SceneObject Streak() => new("streak")
        {
            UiRect.Center(10f, 190f, y: 2000f),
            new Image
            {
                Sprite = Art.Sprite("fx/speed_line"), Material = Material.Additive, Color = new Color(0.6f, 0.8f, 1f, 0.5f), TakesTouches = false,
            },
        };

        private static SceneObject Flame(float x) => new("flame")
        {
            new UiRect { Pivot = new Vector2(0.5f, 0.96f), AnchoredPosition = new Vector2(x, -106f), Size = new Vector2(36f, 110f) },
            new Image { Sprite = Art.Sprite("fx/flame_cyan"), Material = Material.Additive, TakesTouches = false },
        };
    }
}
