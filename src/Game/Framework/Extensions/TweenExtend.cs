namespace Nimbrel.Extension.TweenExtension;

/// <summary>A tween that changes nothing itself and only calls.</summary>
public static class TweenExtend
{
    /// <param name="action">Gets the eased time so far, from 0 to the duration, and how much of it is new.</param>
    public static Tween DoUpdate(Action<float, float> action, float duration)
    {
        var before = 0f;
        return Tweens.To(static () => 0f, elapsed =>
        {
            var step = elapsed - before;
            before = elapsed;
            action(elapsed, step);
        }, duration, duration);
    }
}

/// <summary>
/// Turns the up axis of an object, or of each of a list, toward something: in a set time, or by so many degrees for each second of
/// the tween's eased time, for as long as the tween lasts. Who is gone meanwhile is passed over.
/// </summary>
public static class TweenExtension_Transform
{
    extension(Transform transform)
    {
        public Tween DoYRotate(Vector2 endDirection, float duration) =>
            transform.DoTurnTo(Vector2.UnitY.AngleTo(endDirection), duration);

        public Tween DoYRotate(Vector2 endDirection, float rotateSpeed, float duration) =>
            Turn([transform], _ => endDirection, rotateSpeed, duration);

        public Tween DoYLookAtPos(Vector2 worldPosition, float duration) =>
            transform.DoYRotate(worldPosition - transform.Position, duration);

        public Tween DoYLookAtPos(Vector2 worldPosition, float rotateSpeed, float duration) =>
            Turn([transform], x => worldPosition - x.Position, rotateSpeed, duration);

        /// <summary>Follows the target; without one nothing turns.</summary>
        public Tween? DoYLookAtTarget(SceneObject? target, float rotateSpeed, float duration) =>
            LookAt([transform], target, rotateSpeed, duration);

        public Tween DoYLookAtTarget(SceneObject? target, Vector2 lookDirectionIfTargetNull, float rotateSpeed, float duration) =>
            target.IsAlive() ? LookAt([transform], target, rotateSpeed, duration)!
                : transform.DoYRotate(lookDirectionIfTargetNull, rotateSpeed, duration);
    }

    extension<TComp>(IReadOnlyList<TComp> listComponent) where TComp : Component
    {
        public Tween DoYRotate(Vector2 endDirection, float duration) => listComponent.DoYRotate(_ => endDirection, duration);

        /// <param name="endDirection">Asked once for each, now.</param>
        public Tween DoYRotate(Func<Transform, Vector2> endDirection, float duration)
        {
            var turns = Living(listComponent).Select(x => (Transform: x, Start: x.Rotation, Turn: x.Up.AngleTo(endDirection(x)))).ToArray();
            return TweenExtend.DoUpdate((elapsed, _) =>
            {
                var part = duration > 0f ? elapsed / duration : 1f;
                foreach (var x in turns)
                    if (x.Transform.Object.IsAlive()) x.Transform.Rotation = x.Start + x.Turn * part;
            }, duration);
        }

        public Tween DoYRotate(Vector2 endDirection, float rotateSpeed, float duration) =>
            Turn(Living(listComponent), _ => endDirection, rotateSpeed, duration);

        public Tween DoYLookAtPos(Vector2 worldPosition, float rotateSpeed, float duration) =>
            Turn(Living(listComponent), x => worldPosition - x.Position, rotateSpeed, duration);

        /// <summary>Follows the target; without one nothing turns.</summary>
        public Tween? DoYLookAtTarget(SceneObject? target, float rotateSpeed, float duration) =>
            LookAt(Living(listComponent), target, rotateSpeed, duration);

        public Tween DoYLookAtTarget(SceneObject? target, Vector2 lookDirectionIfTargetNull, float rotateSpeed, float duration) =>
            target.IsAlive() ? LookAt(Living(listComponent), target, rotateSpeed, duration)!
                : listComponent.DoYRotate(lookDirectionIfTargetNull, rotateSpeed, duration);
    }

    private static Transform[] Living<TComp>(IReadOnlyList<TComp> components) where TComp : Component =>
        [.. components.Where(x => x.IsAlive()).Select(x => x.Transform)];

    private static Tween? LookAt(Transform[] transforms, SceneObject? target, float rotateSpeed, float duration)
    {
        if (target.IsAlive()) return Turn(transforms, x => target.Transform.Position - x.Position, rotateSpeed, duration);
        Log.Error("Cannot tween because target null");
        return null;
    }

    private static Tween Turn(Transform[] transforms, Func<Transform, Vector2> way, float rotateSpeed, float duration) =>
        TweenExtend.DoUpdate((_, step) =>
        {
            foreach (var x in transforms)
                if (x.Object.IsAlive()) x.RotateToward(way(x), rotateSpeed * step);
        }, duration);
}
