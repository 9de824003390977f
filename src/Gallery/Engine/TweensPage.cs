using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page with all kinds of tweens, each on a card that replays it when tapped.</summary>
public static class TweensPage
{
    [Scene("Gallery/tweens"), Tile("item/coin", GalleryPart.Engine)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Eases, paths, jumps, shakes and sequences. Tap a card to play it again.",
                Steps =
                [
                    new("each ease ends at its target", EachEaseArrives),
                    new("a path ends at its last point", WalkPath),
                ],
            },
        },
        Shelf.Of("space_violet", Eases(), Moves(), Sequences()),
    ]);

    private static SceneObject Eases() => Shelf.Section("Eases",
        Shelf.Grid(1, 150f, EaseCard(Ease.Linear)),
        Shelf.Grid(3, 150f, [.. Enum.GetValues<Ease>().Where(ease => ease != Ease.Linear).Select(EaseCard)]));

    private static SceneObject EaseCard(Ease ease)
    {
        var dot = Kit.Picture("fx/glow", UiRect.Center(52f, 52f), Color.Hex("#ffd257"));
        var core = Kit.Picture("fx/disc", UiRect.Center(18f, 18f));
        dot.Add(core);
        return Card(ease.ToString(), dot, (_, transform) =>
        {
            transform.LocalPosition = EaseCurve.Start;
            return new Sequence()
                .Append(transform.DoLocalMoveX(EaseCurve.End.X, 1.4f).SetEase(Ease.Linear))
                .Join(transform.DoLocalMoveY(EaseCurve.End.Y, 1.4f).SetEase(ease));
        }, Kit.Group("curve", UiRect.Center(0f, 0f), new EaseCurve { Ease = ease }));
    }

    private static readonly Vector2[] PathPoints = [new(-60f, 40f), new(0f, -30f), new(60f, 40f), new(105f, -20f)];
    private static readonly Vector2 PathStart = new(-105f, -20f);

    private static SceneObject Moves() => Shelf.Section("Moves", Shelf.Grid(2, 200f,
        Card("Curved path", Kit.Picture("bullet/player_orb", UiRect.Center(46f, 46f)),
            (_, x) => x.From(PathStart).DoLocalPath(PathPoints, 1.8f).SetEase(Ease.InOutSine), Dots()),
        Card("Straight path", Kit.Picture("bullet/player_orb", UiRect.Center(46f, 46f)),
            (_, x) => x.From(PathStart).DoLocalPath(PathPoints, 1.8f, PathKind.Straight), Dots()),
        Card("Jump", Kit.Picture("item/coin", UiRect.Center(60f, 60f)),
            (_, x) => x.From(new(-100f, -40f)).DoLocalJump(new(100f, -40f), 80f, 3, 1.5f)),
        Card("Fall", Kit.Picture("item/gem", UiRect.Center(60f, 60f)),
            (_, x) => x.From(new(0f, 70f)).DoLocalMoveY(-40f, 1.1f).SetEase(Ease.OutBounce)),
        Card("Punch position", Kit.Picture("enemy/scout", UiRect.Center(100f, 84f)), (_, x) => x.DoPunchPosition(new(0f, 50f), 0.9f, 8, 0.7f)),
        Card("Punch scale", Kit.Picture("item/heart", UiRect.Center(84f, 84f)), (_, x) => x.DoPunchScale(new(0.45f), 0.9f, 6, 0.8f)),
        Card("Punch rotation", Kit.Picture("icon/bell", UiRect.Center(84f, 84f)), (_, x) => x.DoPunchRotation(40f, 1.1f, 9)),
        Card("Shake position", Kit.Picture("enemy/crab", UiRect.Center(110f, 84f)), (_, x) => x.DoShakePosition(0.9f, 16f, 20)),
        Card("Shake scale", Kit.Picture("item/energy", UiRect.Center(84f, 84f)), (_, x) => x.DoShakeScale(0.9f, 0.4f, 12)),
        Card("Shake rotation", Kit.Picture("item/chest_2", UiRect.Center(96f, 96f)), (_, x) => x.DoShakeRotation(0.9f, 16f, 14))));

    private static SceneObject Sequences()
    {
        var ship = UiRect.Center(76f, 90f);
        return Shelf.Section("Loops and sequences", Shelf.Grid(1, 140f,
            Card("Restart", Kit.Picture("drone/drone_1", UiRect.Center(60f, 68f)),
                (_, x) => x.From(new(-230f, 0f)).DoLocalMoveX(230f, 1f).SetLoops(3)),
            Card("Back and forth", Kit.Picture("drone/drone_2", UiRect.Center(60f, 68f)),
                (_, x) => x.From(new(-230f, 0f)).DoLocalMoveX(230f, 1f).SetEase(Ease.InOutSine).SetLoops(4, LoopKind.BackAndForth)),
            Card("Incremental", Kit.Picture("drone/drone_3", UiRect.Center(60f, 68f)),
                (_, x) => x.From(new(-230f, 0f)).DoLocalMoveX(-115f, 0.7f).SetEase(Ease.InOutBack).SetLoops(4, LoopKind.Incremental)),
            Card("Sequence", new SceneObject("ship") { ship, new Image { Sprite = Art.Sprite("ship/ship_1"), BlocksTouches = false } },
                (_, x) => new Sequence()
                .Append(x.From(new(-230f, 0f)).DoLocalMoveX(0f, 0.7f).SetEase(Ease.OutBack))
                .Append(x.DoLocalRotate(360f, 0.6f).SetEase(Ease.InOutQuad))
                .Join(x.DoScale(1.4f, 0.3f).SetLoops(2, LoopKind.BackAndForth))
                .AppendInterval(0.25f)
                .Append(x.DoLocalMoveX(230f, 0.5f).SetEase(Ease.InBack))
                .Join(ship.Object.Require<Image>().DoFade(0f, 0.2f).SetDelay(0.3f)))));
    }

    /// <summary>Marks the points of the path, so that the tween's movement can be compared with them.</summary>
    private static SceneObject Dots()
    {
        var dots = Kit.Group("dots", UiRect.Center(0f, 0f));
        foreach (var point in PathPoints.Prepend(PathStart))
            dots.Add(Kit.Picture("fx/disc", UiRect.Center(10f, 10f, point.X, point.Y), Kit.Soft.WithAlpha(0.5f)));
        return dots;
    }

    private static Transform From(this Transform x, Vector2 position)
    {
        x.LocalPosition = position;
        return x;
    }

    private static SceneObject Card(string name, SceneObject actor, Func<Image, Transform, Tween> play, SceneObject? behind = null)
    {
        var stage = new ReplayCard { Actor = actor, Play = play };
        return Shelf.Card(name, behind, actor).With(new Button { PressedScale = 0.97f, Clicked = { stage.Replay } }, stage);
    }

    private static IEnumerator EachEaseArrives()
    {
        yield return null;
        var cards = Scenes.FindAll<ReplayCard>().Take(Enum.GetValues<Ease>().Length).ToList();
        foreach (var card in cards) card.Replay();
        yield return new WaitSeconds(1.5f);
        foreach (var card in cards) Expect.Equal(EaseCurve.End, card.Actor.Transform.LocalPosition, $"the end of {card.Name}");
    }

    private static IEnumerator WalkPath()
    {
        var card = Scenes.FindAll<ReplayCard>().First(x => x.Name == "Curved path");
        card.Replay();
        yield return new WaitSeconds(1.9f);
        Expect.Equal(PathPoints[^1], card.Actor.Transform.LocalPosition, "the end of the path");
    }

    /// <summary>Repeats a tween with a pause in between. A tap restarts it immediately.</summary>
    private sealed class ReplayCard : Component
    {
        private const float PauseSeconds = 1f;
        private Tween? tween;

        public required SceneObject Actor;
        public required Func<Image, Transform, Tween> Play;

        public void Replay()
        {
            StopAllRoutines();
            StartRoutine(Repeat());
        }

        protected override void OnStart() => Replay();

        private IEnumerator Repeat()
        {
            var image = Actor.Require<Image>();
            var transform = Actor.Transform;
            while (true)
            {
                tween?.Kill();
                (transform.LocalPosition, transform.LocalRotation, transform.LocalScale, image.Alpha) = (Vector2.Zero, 0f, Vector2.One, 1f);
                tween = Play(image, transform);
                yield return tween.WaitForCompletion();
                yield return new WaitSeconds(PauseSeconds);
            }
        }
    }

    /// <summary>Draws an ease as a curve: time on the x-axis, progress on the y-axis.</summary>
    private sealed class EaseCurve : Graphic
    {
        public static readonly Vector2 Start = new(-70f, -30f), End = new(70f, 38f);
        private readonly LineRenderer curve = new() { Width = 5f, Color = new Gradient(Color.Hex("#38e0ff"), Color.Hex("#8a7bff")) };
        private readonly LineRenderer floor = new() { Width = 2f, Color = Kit.Soft.WithAlpha(0.25f) };
        private readonly LineRenderer ceiling = new() { Width = 2f, Color = Kit.Soft.WithAlpha(0.25f) };

        public required Ease Ease
        {
            init
            {
                for (var i = 0; i <= 48; i++)
                    curve.Points.Add(Start + (End - Start) * new Vector2(i / 48f, value.At(i / 48f)));
                floor.SetPoints(Start, new(End.X, Start.Y));
                ceiling.SetPoints(new(Start.X, End.Y), End);
            }
        }

        protected override void Draw(DrawList list, in Matrix3x2 world, float alpha)
        {
            floor.Draw(list, world);
            ceiling.Draw(list, world);
            curve.Draw(list, world);
        }
    }
}
