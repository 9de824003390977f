using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page with game time, real time and a slider for the time scale.</summary>
public static class ClocksPage
{
    [Scene("Gallery/clocks"), Tile("item/clock", GalleryPart.Engine)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var pace = new Pace();
        return
        [
            new SceneObject("page")
            {
                new GalleryPage
                {
                    About = "Game time follows the time scale; real time does not.",
                    Steps =
                    [
                        new("wait a second of game time at half speed", () => HalfSpeed(pace)),
                        new("pause the game for a second", () => PauseGame(pace)),
                    ],
                },
            },
            Shelf.Of("space_teal", Clocks(), Speed(pace), Race(), Counters()),
        ];
    });

    private static SceneObject Clocks() => Shelf.Section("Clocks", Shelf.Grid(3, 236f,
        Face("Game time", Color.Hex("#52e06a"), () => Time.ExactNow, () => $"{Time.Now:0.0} s"),
        Face("Real time", Color.Hex("#38c8ff"), () => Time.ExactUnscaledNow, () => $"{Time.UnscaledNow:0.0} s"),
        Face("Calendar", Color.Hex("#ffb347"), () => Clock.Now.TimeOfDay.TotalSeconds, () => $"{Clock.Now:HH:mm:ss}")));

    /// <summary>Builds a clock whose hand takes ten seconds for a full turn.</summary>
    private static SceneObject Face(string name, Color color, Func<double> seconds, Func<string> reading)
    {
        var ring = new Image { Sprite = Art.Sprite("ui/ring_fill"), FillFrom = FillFrom.Clock, Color = color, BlocksTouches = false };
        var hand = new SceneObject("hand")
        {
            UiRect.Fill(),
            new SceneObject("needle") { UiRect.Center(7f, 48f, y: 22f), new Image { Sprite = Art.Sprite("ui/rounded"), BlocksTouches = false } },
        };
        var text = Kit.Text("", 26f, UiRect.Along(Align.Bottom, 34f, inset: 28f));
        return Kit.Group(name, new UiRect(),
            new EveryFrame(() =>
            {
                var fraction = (float)(seconds() / 10.0 % 1.0);
                ring.FillAmount = fraction;
                hand.Transform.LocalRotation = -360f * fraction;
                text.Require<Label>().Text = reading();
            }),
            Kit.Group("face", UiRect.At(Align.Top, 0f, 0f, 160f, 160f),
                Kit.Picture("ui/ring_back", UiRect.Fill()), new SceneObject("ring") { UiRect.Fill(), ring }, hand,
                Kit.Picture("fx/disc", UiRect.Center(16f, 16f))),
            text,
            Kit.Note($"{name}", 22f, UiRect.Along(Align.Bottom, 28f), Align.Center));
    }

    private static SceneObject Speed(Pace pace)
    {
        var value = Kit.Text("", 32f, UiRect.Center(100f, 50f));
        var slider = Kit.Slider(0.5f, fraction => pace.Set(MathF.Round(fraction * 40f) / 20f), UiRect.Center(440f, 64f));
        pace.Changed = scale =>
        {
            slider.Require<Slider>().Value = scale / 2f;
            value.Require<Label>().Text = $"x {scale:0.00}";
        };
        return Shelf.Section("Time scale", pace, Shelf.Row(slider, value));
    }

    private static SceneObject Race() => Shelf.Section("Routines",
        Lane("WaitSeconds", "ship/ship_1", () => new WaitSeconds(Racer.Beat)),
        Lane("WaitRealSeconds", "ship/ship_4", () => new WaitRealSeconds(Racer.Beat)));

    private static SceneObject Lane(string name, string ship, Func<object> wait)
    {
        var shipRect = UiRect.At(Align.Left, 0f, 0f, 58f, 70f);
        shipRect.Pivot = new Vector2(0.5f);
        var laps = Kit.Text("", 28f, UiRect.At(Align.Right, -22f));
        return Kit.Panel("panel_inner", UiRect.Center(616f, 92f),
            new Racer { Ship = shipRect, Wait = wait, Laps = laps.Require<Label>() },
            Kit.Note($"{name}", 22f, UiRect.At(Align.Left, 22f)),
            laps,
            new SceneObject("ship") { shipRect, new Image { Sprite = Art.Sprite(ship), KeepsAspect = true, BlocksTouches = false } });
    }

    private static SceneObject Counters()
    {
        var steps = new StepCounter();
        return Shelf.Section("The frame", steps, Shelf.Grid(3, 84f,
            Reading("physics steps", () => $"{steps.Count:N0}"),
            Reading("frames", () => $"{Time.FrameCount:N0}"),
            Reading("ms a frame", () => $"{Time.UnscaledDelta * 1000f:0}")));
    }

    private static SceneObject Reading(string name, Func<string> text) =>
        Shelf.Reading(name, out var number).With(new EveryFrame(() => number.Text = text()));

    private static IEnumerator HalfSpeed(Pace pace)
    {
        pace.Set(0.5f);
        var start = Time.UnscaledNow;
        yield return new WaitSeconds(1f);
        pace.Set(1f);
        Expect.That(MathF.Abs(Time.UnscaledNow - start - 2f) < 0.1f, "a second of game time at half speed to take two real seconds");
    }

    private static IEnumerator PauseGame(Pace pace)
    {
        pace.Set(0f);
        yield return null;
        var (steps, now) = (Scenes.Find<StepCounter>()!.Count, Time.Now);
        yield return new WaitRealSeconds(1f);
        Expect.Equal((steps, now), (Scenes.Find<StepCounter>()!.Count, Time.Now), "physics steps and game time while the game is paused");
        pace.Set(1f);
    }

    /// <summary>Sets the time scale, and notifies the slider that shows it.</summary>
    private sealed class Pace : Component
    {
        public Action<float>? Changed;

        public void Set(float scale)
        {
            Time.Scale = scale;
            Changed?.Invoke(scale);
        }

        protected override void OnStart() => Set(1f);
    }

    private sealed class StepCounter : Component
    {
        public int Count { get; private set; }

        protected override void OnPhysicsStep() => Count++;
    }

    /// <summary>Moves a ship one step after each <see cref="Wait"/>, and counts its laps.</summary>
    private sealed class Racer : Component
    {
        public const float Beat = 0.05f;
        private const int StepsInLap = 80;

        public required UiRect Ship;
        public required Func<object> Wait;
        public required Label Laps;

        protected override void OnStart()
        {
            Ship.Transform.LocalRotation = -90f;
            StartRoutine(Run());
        }

        private IEnumerator Run()
        {
            var wait = Wait();
            for (var step = 0; ; step++)
            {
                Ship.AnchoredPosition = new Vector2(230f + 290f * (step % StepsInLap) / StepsInLap, 0f);
                Laps.Text = $"{step / StepsInLap}";
                yield return wait;
            }
        }
    }
}
