using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Tweens for an object's position, rotation and scale. Angles are in degrees and may include full turns.</summary>
public static class TransformTweens
{
    extension(Transform transform)
    {
        public Tween DoMove(Vector2 end, float duration) =>
            Tweens.To(transform, static x => x.Position, static (x, v) => x.Position = v, end, duration);

        public Tween DoMoveX(float end, float duration) =>
            Tweens.To(transform, static x => x.Position.X, static (x, v) => x.Position = x.Position with { X = v }, end, duration);

        public Tween DoMoveY(float end, float duration) =>
            Tweens.To(transform, static x => x.Position.Y, static (x, v) => x.Position = x.Position with { Y = v }, end, duration);

        public Tween DoLocalMove(Vector2 end, float duration) =>
            Tweens.To(transform, static x => x.LocalPosition, static (x, v) => x.LocalPosition = v, end, duration);

        public Tween DoLocalMoveX(float end, float duration) =>
            Tweens.To(transform, static x => x.LocalPosition.X, static (x, v) => x.LocalPosition = x.LocalPosition with { X = v }, end, duration);

        public Tween DoLocalMoveY(float end, float duration) =>
            Tweens.To(transform, static x => x.LocalPosition.Y, static (x, v) => x.LocalPosition = x.LocalPosition with { Y = v }, end, duration);

        public Tween DoScale(Vector2 end, float duration) =>
            Tweens.To(transform, static x => x.LocalScale, static (x, v) => x.LocalScale = v, end, duration);

        public Tween DoScale(float end, float duration) => transform.DoScale(new Vector2(end), duration);

        public Tween DoRotate(float end, float duration) =>
            Tweens.To(transform, static x => x.Rotation, static (x, v) => x.Rotation = v, end, duration);

        public Tween DoLocalRotate(float end, float duration) =>
            Tweens.To(transform, static x => x.LocalRotation, static (x, v) => x.LocalRotation = v, end, duration);

        /// <summary>Rotates to an angle in the shorter direction.</summary>
        public Tween DoTurnTo(float angle, float duration) =>
            transform.DoRotate(transform.Rotation + MathF.IEEERemainder(angle - transform.Rotation, 360f), duration);

        public Tween DoPath(IReadOnlyList<Vector2> points, float duration, PathKind kind = PathKind.Curved) =>
            transform.MoveAlong(new PathMotion(points, kind), duration);

        public Tween DoLocalPath(IReadOnlyList<Vector2> points, float duration, PathKind kind = PathKind.Curved) =>
            transform.MoveLocallyAlong(new PathMotion(points, kind), duration);

        public Tween DoJump(Vector2 end, float height, int hops, float duration) =>
            transform.MoveAlong(new JumpMotion(end, height, hops), duration);

        public Tween DoLocalJump(Vector2 end, float height, int hops, float duration) =>
            transform.MoveLocallyAlong(new JumpMotion(end, height, hops), duration);

        public Tween DoPunchPosition(Vector2 punch, float duration, int swings = 10, float elasticity = 1f) =>
            transform.MoveLocallyAlong(new PunchMotion(punch, swings, elasticity), duration);

        public Tween DoPunchScale(Vector2 punch, float duration, int swings = 10, float elasticity = 1f) =>
            transform.ScaleAlong(new PunchMotion(punch, swings, elasticity), duration);

        public Tween DoPunchRotation(float degrees, float duration, int swings = 10, float elasticity = 1f) =>
            transform.RotateAlong(new PunchMotion(new Vector2(degrees, 0f), swings, elasticity), duration);

        /// <summary>Shakes the position by up to <paramref name="strength"/> units. The swings are spread over the whole duration.</summary>
        public Tween DoShakePosition(float duration, float strength = 1f, int swings = 10, float randomness = 90f, bool fadeOut = true) =>
            transform.MoveLocallyAlong(new ShakeMotion(new Vector2(strength), swings, randomness, fadeOut), duration);

        public Tween DoShakeScale(float duration, float strength = 1f, int swings = 10, float randomness = 90f, bool fadeOut = true) =>
            transform.ScaleAlong(new ShakeMotion(new Vector2(strength), swings, randomness, fadeOut), duration);

        public Tween DoShakeRotation(float duration, float degrees = 90f, int swings = 10, float randomness = 90f, bool fadeOut = true) =>
            transform.RotateAlong(new ShakeMotion(new Vector2(degrees, 0f), swings, randomness, fadeOut), duration);

        /// <param name="complete">True to set the end values first.</param>
        public void KillTweens(bool complete = false) => Tweens.Kill(transform, complete);

        private Tween MoveAlong(Motion motion, float duration) =>
            Tweens.Along(transform, static x => x.Position, static (x, v) => x.Position = v, motion, duration);

        private Tween MoveLocallyAlong(Motion motion, float duration) =>
            Tweens.Along(transform, static x => x.LocalPosition, static (x, v) => x.LocalPosition = v, motion, duration);

        private Tween ScaleAlong(Motion motion, float duration) =>
            Tweens.Along(transform, static x => x.LocalScale, static (x, v) => x.LocalScale = v, motion, duration);

        private Tween RotateAlong(Motion motion, float duration) =>
            Tweens.Along(transform, static x => new Vector2(x.LocalRotation, 0f), static (x, v) => x.LocalRotation = v.X, motion, duration);
    }
}
